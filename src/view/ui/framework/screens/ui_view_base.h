#pragma once

#include "view/ui/framework/screens/screen_base.h"

// What happens if a view of the same class is open: the new view replaces it, or the open one stays.
enum class ViewConflictOption { Cover, Ignore };

// A light screen of a match, which UIViewSystem opens, such as a tip or an alert.
class UIViewBase : public ScreenBase {
public:
    bool clickClose = false;      // Closes at a tap beside it.
    bool PassClickEvent = false;  // That tap also reaches the control behind.
    bool cameraMoveClose = false;
    bool panelMutex = false;     // Closes when a panel opens.
    bool viewMutexClose = true;  // Closes when a view with viewMutex opens.
    bool viewMutex = true;
    ViewConflictOption conflictOption = ViewConflictOption::Cover;

    RECORD_OF_BASE(UIViewBase, ScreenBase, clickClose, PassClickEvent, cameraMoveClose, panelMutex, viewMutex,
                   viewMutexClose, conflictOption)

protected:
    // Called once, when the view no longer counts as open.
    virtual void OnClose() { DieAndDestroy(); }

private:
    void Created() final;
    void Started() final;
    void FinishClosing() final { OnClose(); }

    // Owns the listeners that close the view. The view can still listen to the same events itself.
    Owner _triggers;
};
