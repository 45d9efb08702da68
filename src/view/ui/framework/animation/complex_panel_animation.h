#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// Animates each element of a panel by its own steps. A born step contains the state in which the element begins, a
// death step the state in which it ends.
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
