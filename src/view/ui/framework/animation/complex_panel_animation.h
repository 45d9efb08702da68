#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// A panel whose elements each have steps of their own. A born step says where its element comes from, a death step
// where it goes.
class ComplexPanelAnimation : public UIAnimation {
public:
    Ref<CanvasGroup> rootCanvasGroup;
    bool interactableWhenBorn = false;
    std::vector<CanvasGroupModule> bornCanvasGroupModules, deathCanvasGroupModules;
    std::vector<RectTransformModule> bornRectTransformModules, deathRectTransformModules;
    std::vector<ImageModule> bornImageModules, deathImageModules;

    void PlayBornAnimation() override;
    void PlayDeathAnimation() override;

    virtual bool IsReferenceValid() const;
    virtual float GetBornAnimDuration() const;

    RECORD_OF_BASE(ComplexPanelAnimation, UIAnimation, rootCanvasGroup, interactableWhenBorn, bornCanvasGroupModules,
                   bornRectTransformModules, bornImageModules, deathCanvasGroupModules, deathRectTransformModules,
                   deathImageModules)

protected:
    bool CheckReferences() const;  // With a warning.

private:
    Tween _waking;
};
