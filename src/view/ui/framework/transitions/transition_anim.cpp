#include "view/ui/framework/transitions/transition_anim.h"

#include "engine/draw/camera.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

const Camera& CurrentCamera(const Scope& scope) { return scope.Need<Scenes>().Root().GetScope().Get<Camera>(); }

}  // namespace

void TransitionAnim::Started() {
    _change.Begin(GetScope());
    GetObject().SetParent(GetScope().Need<Scenes>().KeptRoot());
}

void TransitionAnim::Updated() {
    if (_change.HasHappened(GetScope())) TransitionComplete();
    if (_change.HasSettled(GetScope())) LoadComplete();
}

void TransitionAnim::LoadComplete() { GetObject().Destroy(lifetime_after_transition); }

void UITransitionAnim::LoadComplete() {
    TransitionAnim::LoadComplete();
    GetScope().Need<Tweens>().Kill(*canvas);
    UiTweens::Fade(*canvas, 0, fade_duration).Delay(delay_time);
}

void SceneObjectTransitionAnim::Started() {
    const Camera& camera = CurrentCamera(GetScope());
    _relativePosition = camera.rotation.Inverse() * (GetObject().Position() - camera.position);
    _relativeRotation = camera.rotation.Inverse() * GetObject().Rotation();
    TransitionAnim::Started();
}

void SceneObjectTransitionAnim::TransitionComplete() {
    if (!need_restore_transform_after) return;
    const Camera& camera = CurrentCamera(GetScope());
    GetObject().SetPosition(camera.position + camera.rotation * _relativePosition);
    GetObject().SetRotation(camera.rotation * _relativeRotation);
}
