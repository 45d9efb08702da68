#include "view/ui/framework/animation/simple_panel_animation.h"

#include "engine/base/log.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

bool DiffersFromNeutral(Vector2 value, float neutral) {
    const Vector2 difference = value - Vector2{neutral, neutral};
    return Dot(difference, difference) >= 1e-10f;
}

}  // namespace

bool SimplePanelAnimation::IsReferenceValid() const {
    if (animContainer && canvasGroup) return true;
    LogWarning("动画脚本没有正确引用组件，请检查 {}", GetObject().name);
    return false;
}

Tween SimplePanelAnimation::DoBornAnimation() {
    _bornSequence.Complete();
    const BasicModule& module = bornBasicModule;
    if (!IsReferenceValid() || module.duration <= 0) return _bornSequence = NewSequence();

    _bornSequence = Towards(CurrentPose(), 1, module);
    const Pose start = Away(module);
    animContainer->SetSizeDelta(start.sizeDelta);
    animContainer->SetAnchoredPosition(start.position);
    animContainer->GetObject().SetLocalScale(start.scale);
    canvasGroup->alpha = 0;
    for (const Ref<Image>& edge : blackedges) {
        if (edge) edge->SetFillAmount(0);
    }
    if (!interactableWhenBorn) {
        canvasGroup->blocksRaycasts = false;
        _bornSequence.Call([this] {
            if (canvasGroup) canvasGroup->blocksRaycasts = true;
        });
    }
    return _bornSequence;
}

void SimplePanelAnimation::PlayDeathAnimation() {
    if (!IsReferenceValid() || deathBasicModule.duration <= 0) return;
    _bornSequence.Complete();
    _dieSequence.Kill();
    _dieSequence = Towards(Away(deathBasicModule), 0, deathBasicModule);
    canvasGroup->blocksRaycasts = false;
}

SimplePanelAnimation::Pose SimplePanelAnimation::CurrentPose() const {
    return {animContainer->SizeDelta(), animContainer->AnchoredPosition(), animContainer->GetObject().LocalScale()};
}

SimplePanelAnimation::Pose SimplePanelAnimation::Away(const BasicModule& module) const {
    Pose pose = CurrentPose();
    const Vector2 size = animContainer->Size(), growth = module.sizeDeltaScale - Vector2{1, 1};
    if (DiffersFromNeutral(module.sizeDeltaScale, 1)) pose.sizeDelta = {size.x * growth.x, size.y * growth.y};
    pose.position += module.offset;
    pose.scale.x *= module.transformScale.x;
    pose.scale.y *= module.transformScale.y;
    return pose;
}

// Makes no tween for properties that the module leaves alone.
TweenSequence SimplePanelAnimation::Towards(const Pose& pose, float shown, const BasicModule& module) const {
    const float seconds = module.duration;
    const TweenSequence sequence =
        NewSequence().Interval(module.delay).Append(UiTweens::Fade(*canvasGroup, shown, seconds));
    const auto join = [&](const Tween& step) { sequence.Join(step.Eased(module.ease)); };
    if (DiffersFromNeutral(module.sizeDeltaScale, 1)) join(UiTweens::Resize(*animContainer, pose.sizeDelta, seconds));
    if (DiffersFromNeutral(module.transformScale, 1)) join(UiTweens::Scale(*animContainer, pose.scale, seconds));
    if (DiffersFromNeutral(module.offset, 0)) join(UiTweens::MoveAnchored(*animContainer, pose.position, seconds));
    for (const Ref<Image>& edge : blackedges) {
        if (edge) join(UiTweens::Fill(*edge, shown, seconds));
    }
    return sequence;
}
