/*
 * Lets the title shrink into place from a larger size while the panel plays its usual birth
 * animation.
 */
#pragma once

#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/animation/simple_panel_animation.h"

class TipsViewBigAnimation : public SimplePanelAnimation {
public:
    Ref<RectTransform> TitleTransf;

    Tween DoBornAnimation() override {
        constexpr float StartScale = 2;
        const Tween panel = SimplePanelAnimation::DoBornAnimation();
        TitleTransf->GetObject().SetLocalScale(Vector3{1, 1, 1} * StartScale);
        /* Inserting at 0 runs the scaling alongside the panel's tween; appending it would make the
           title wait. */
        return NewSequence().Append(panel).Insert(
            0, UiTweens::Scale(*TitleTransf, 1, bornBasicModule.duration).Eased(EaseKind::OutCubic));
    }

    RECORD_OF_BASE(TipsViewBigAnimation, SimplePanelAnimation, TitleTransf)
};
