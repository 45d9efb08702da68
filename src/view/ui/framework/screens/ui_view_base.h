#pragma once

#include "view/ui/framework/screens/screen_base.h"

// What a request for a view does when one of its class is open: it takes its place, or gets the open one.
enum class ViewConflictOption { Cover, Ignore };

// A light screen of a match, which UIViewSystem opens: a tip, an alert, the buttons over a building. Its template says
// what closes it.
class UIViewBase : public ScreenBase {
public:
    bool clickClose = false;      // At a tap beside it.
    bool PassClickEvent = false;  // That tap also reaches the control that lies there.
    bool cameraMoveClose = false;
    bool panelMutex = false;     // When a panel opens.
    bool viewMutexClose = true;  // When a view with viewMutex opens.
    bool viewMutex = true;
    ViewConflictOption conflictOption = ViewConflictOption::Cover;

    RECORD_OF_BASE(UIViewBase, ScreenBase, clickClose, PassClickEvent, cameraMoveClose, panelMutex, viewMutex,
                   viewMutexClose, conflictOption)

protected:
    // Once, when it no longer counts as open.
    virtual void OnClose() { DieAndDestroy(); }

private:
    void Created() final;
    void Started() final;
    void FinishClosing() final { OnClose(); }

    Owner _triggers;  // Apart from the view, which may listen to the same events.
};
