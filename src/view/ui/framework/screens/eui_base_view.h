#pragma once

#include <string>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/screens/screen_base.h"

// The base of the menu's pages and dialogs.
class EUIBaseView : public ScreenBase {
public:
    // Either of these puts a blocker behind the screen's content.
    bool ShowBlackCover = true, ClickOtherClose = true;
    bool BlockerVisible = true;  // An invisible blocker also lets taps through.
    bool LockOpenTreasureBox = false;
    // Closes the screen, unless the template gives the button another handler. By default, the button named "close".
    Ref<Button> close;

    std::string Key;        // The name of a panel's template.
    Event<> OnCloseAction;  // Raised after OnClose.

    virtual bool IsPanel() const { return false; }

    RECORD_OF_BASE(EUIBaseView, ScreenBase, ShowBlackCover, ClickOtherClose, BlockerVisible, LockOpenTreasureBox, close)

protected:
    // Called once, when the screen no longer counts as open.
    virtual void OnClose() { DieAndDestroy(); }

private:
    void Created() final;
    void Destroyed() final;
    void FinishClosing() final;
};

// Only one EUIBasePanel is open at a time.
class EUIBasePanel : public EUIBaseView {
public:
    bool IsPanel() const override { return true; }
};
