/*
 * Plays the lists of modules that open and close a panel, each with its own delay and duration.
 * Opening treats the elements' present values as the goal and the modules' values as the start;
 * closing runs from the present values to the modules'. Both first check the references, and both
 * control the root group's input, partly through the _waking timer.
 */
#include "view/ui/framework/animation/complex_panel_animation.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/core/ui_tweens.h"

void ComplexPanelAnimation::PlayBornAnimation() {
    if (!CheckReferences()) return;
    Tweens& tweens = GetTweens();
    for (const auto& [note, group, alpha, delay, duration] : bornCanvasGroupModules) {
        // Completing puts a running tween at its end, so the alpha read next as the goal isn't one
        // from midway.
        tweens.Complete(*group);
        FadeInCanvasGroup(*group, duration, delay, alpha, group->alpha);
    }
    for (const auto& [note, element, scale, delay, duration, ease] : bornRectTransformModules) {
        tweens.Complete(*element);
        FadeInWithScale(*element, duration, delay, scale, element->GetObject().LocalScale(), ease);
    }
    for (const auto& [note, image, alpha, fillAmount, delay, duration] : bornImageModules) {
        tweens.Complete(*image);
        FadeInImage(*image, duration, delay, alpha, image->Alpha());
        // Reads the present fill amount as the goal before the next line sets the start. An image
        // at 0.8 with a fillAmount of 0 fills from 0 to 0.8.
        UiTweens::Fill(*image, image->FillAmount(), duration).Delay(delay);
        image->SetFillAmount(fillAmount);
    }
    // Blocks raycasts from the start, even while the panel isn't interactable yet, so clicks don't
    // reach what lies behind it.
    rootCanvasGroup->blocksRaycasts = true;
    rootCanvasGroup->interactable = interactableWhenBorn;
    // Otherwise the timer of an earlier opening could enable input too soon.
    _waking.Kill();
    if (!interactableWhenBorn)
        _waking =
            tweens.After(*this, GetBornAnimDuration(), [this] { rootCanvasGroup->interactable = true; }).Unscaled();
}

void ComplexPanelAnimation::PlayDeathAnimation() {
    if (!CheckReferences()) return;
    Tweens& tweens = GetTweens();
    for (const auto& [note, group, alpha, delay, duration] : deathCanvasGroupModules) {
        // Killing, unlike completing, leaves the value where it is, so the closing continues from
        // there without a jump.
        tweens.Kill(*group);
        UiTweens::Fade(*group, alpha, duration).Delay(delay);
    }
    for (const auto& [note, element, scale, delay, duration, ease] : deathRectTransformModules) {
        tweens.Kill(*element);
        UiTweens::Scale(*element, scale, duration).Eased(ease).Delay(delay);
    }
    // Only the alpha is animated here: a death module's fillAmount has no effect.
    for (const ImageModule& module : deathImageModules) {
        tweens.Kill(*module.image);
        UiTweens::Fade(*module.image, module.alpha, module.duration).Delay(module.delay);
    }
    // A timer still running would make the closing panel interactable again.
    _waking.Kill();
    rootCanvasGroup->interactable = rootCanvasGroup->blocksRaycasts = false;
}

bool ComplexPanelAnimation::IsReferenceValid() const {
    // Checks one reference member, given by `target`, in both lists. Empty lists pass, so a panel
    // without modules needs only its root group.
    const auto allSet = [](const auto& born, const auto& death, auto target) {
        const auto isSet = [&](const auto& module) { return bool(module.*target); };
        return std::ranges::all_of(born, isSet) && std::ranges::all_of(death, isSet);
    };
    return rootCanvasGroup &&
           allSet(bornCanvasGroupModules, deathCanvasGroupModules, &CanvasGroupModule::canvasGroup) &&
           allSet(bornRectTransformModules, deathRectTransformModules, &RectTransformModule::rectTransform) &&
           allSet(bornImageModules, deathImageModules, &ImageModule::image);
}

bool ComplexPanelAnimation::CheckReferences() const {
    if (IsReferenceValid()) return true;
    LogWarning("动画脚本存在空引用，请检查 {}", GetObject().name);
    return false;
}

// Modules run side by side, so the latest end counts: 0.1 + 0.3 and 0.25 + 0.2 seconds give 0.45.
// Without modules it is 0.
float ComplexPanelAnimation::GetBornAnimDuration() const {
    const auto longest = [](const auto& modules) {
        float seconds = 0;
        for (const auto& module : modules) seconds = std::max(seconds, module.delay + module.duration);
        return seconds;
    };
    return std::max({longest(bornCanvasGroupModules), longest(bornRectTransformModules), longest(bornImageModules)});
}
