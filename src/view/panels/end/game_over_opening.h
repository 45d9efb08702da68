#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/widgets/canvas_particles.h"

class GameOverOpeningAnimation;
class ScreenBase;

class GameOverOpeningView : public Component {
public:
    Ref<Label> TitleText;

    // Shows the panel after the banner made from the template `key`, or at once if there is no such template.
    static void ShowBefore(ScreenBase& panel, const std::string& key, std::string_view title);

    // Calls `callback` just before the banner fades.
    void Init(std::function<void()> callback, std::string_view title);

    RECORD(GameOverOpeningView, TitleText)

private:
    void Leave();
};

class GameOverOpeningAnimation : public UIAnimation {
public:
    float DieDuration = 0.3f;
    Ref<Image> blackCover;
    std::vector<Ref<Image>> edgeCover;
    Ref<CanvasGroup> rootCanvas;
    Ref<Image> IconOutline, IconInner, IconMain;
    Ref<RectTransform> bannerImageRect;
    Ref<Label> bannerText;
    std::string SFXKey = "sfx_game_win";
    Ref<CanvasParticles> uips;

    Tween DoBornAnimation() override;
    Tween DoDieAnimation() override;

    RECORD_OF_BASE(GameOverOpeningAnimation, UIAnimation, DieDuration, blackCover, edgeCover, rootCanvas, IconOutline,
                   IconInner, IconMain, bannerImageRect, bannerText, SFXKey, uips)

private:
    void DrawViewBack() const;
    void BurstInto(const TweenSequence& sequence) const;
};
