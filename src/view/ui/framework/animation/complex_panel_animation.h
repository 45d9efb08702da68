#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// Animates elements while a screen opens and closes. Born modules hold the values from which the opening starts, death
// modules those at which the closing ends.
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
    bool CheckReferences() const;  // Logs a warning if a reference is missing.

private:
    Tween _waking;
};
