#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

class DivisionInfoChangedPanelAnimation : public SimplePanelAnimation {
public:
    Ref<Button> ContinueButton;
    Ref<RectTransform> MaskContainer;
    Ref<CanvasGroup> BeginCanvasGroup, ResultCanvasGroup, ShineCanvasGroup;
    Ref<Image> DivisionIconImage;
    Ref<Label> DivisionNameText, ScoreText, ScoreTitle;
    Ref<CanvasParticles> UiPsBurst;  // May be null.

    void PlayShowAnimation() override;

    RECORD_OF_BASE(DivisionInfoChangedPanelAnimation, SimplePanelAnimation, ContinueButton, MaskContainer,
                   BeginCanvasGroup, ResultCanvasGroup, ShineCanvasGroup, DivisionIconImage, DivisionNameText,
                   ScoreText, ScoreTitle, UiPsBurst)

private:
    void PutAtStart() const;
    void AddBeginning(const TweenSequence& show) const;
    void AddScore(const TweenSequence& show) const;
    void AddDivision(const TweenSequence& show) const;
};
