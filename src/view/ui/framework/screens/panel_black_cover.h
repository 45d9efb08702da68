#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvas_group.h"

// Dims the town and the HUD behind the panels of a match.
class PanelBlackCover : public Component {
public:
    Ref<Button> blackCoverBtn, closeBtn;
    Ref<Object> closeBtnHolder;
    Ref<CanvasGroup> canvasGroup;
    float fadeInTime = 0.15f, fadeOutTime = 0.05f;

    // Sets what a tap on the cover or its close button does. An empty `call` hides the button.
    void RefreshClickListener(std::function<void()> call);

    void Show();
    void Hide();

    RECORD(PanelBlackCover, blackCoverBtn, closeBtn, closeBtnHolder, canvasGroup, fadeInTime, fadeOutTime)

private:
    void Created() override;
    Tween Fade(bool shown, float seconds) const;
};
