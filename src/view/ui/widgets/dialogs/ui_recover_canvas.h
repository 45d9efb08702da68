#pragma once

#include "engine/ui/controls/button.h"

// The button that brings the interface back after CanvasUtil::DoHideGameCanvas.
class UIRecoverCanvas : public Component {
public:
    Ref<Button> RecoverButton;

    RECORD(UIRecoverCanvas, RecoverButton)

private:
    void Created() override;
    void Recover();
};
