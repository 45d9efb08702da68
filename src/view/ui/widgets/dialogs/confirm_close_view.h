#pragma once

#include "engine/ui/controls/button.h"
#include "view/ui/framework/screens/screen_base.h"

// A screen with a button that closes it. It belongs to no ScreenStack.
class ConfirmCloseView : public ScreenBase {
public:
    Ref<Button> ConfirmBtn;

    RECORD_OF_BASE(ConfirmCloseView, ScreenBase, ConfirmBtn)

private:
    void Created() override {
        PlayBirth();
        ConfirmBtn->onClick.Listen(*this, [this] { Close(); });
    }
    void FinishClosing() override { DieAndDestroy(); }
};
