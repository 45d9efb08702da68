#pragma once

#include <string>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/screens/screen_base.h"

// A screen of the menu or a dialog, which EUIViewManager opens. Its object fills the canvas.
class EUIBaseView : public ScreenBase {
public:
    // Either puts a blocker behind it. One that is not visible lets taps through as well.
    bool ShowBlackCover = true, ClickOtherClose = true;
    bool BlockerVisible = true;
    bool LockOpenTreasureBox = false;
    Ref<Button> close;  // Closes it, unless its template names a handler. A child of that name need not be linked.

    std::string Key;        // Of a panel's template.
    Event<> OnCloseAction;  // After OnClose.

    virtual bool IsPanel() const { return false; }

    RECORD_OF_BASE(EUIBaseView, ScreenBase, ShowBlackCover, ClickOtherClose, BlockerVisible, LockOpenTreasureBox, close)

protected:
    // Once, when it no longer counts as open.
    virtual void OnClose() { DieAndDestroy(); }

private:
    void Created() final;
    void Destroyed() final;
    void FinishClosing() final;
};

// A page of the menu. Only one is open at a time.
class EUIBasePanel : public EUIBaseView {
public:
    bool IsPanel() const override { return true; }
};
