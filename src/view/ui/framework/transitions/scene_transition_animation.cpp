#include "view/ui/framework/transitions/scene_transition_animation.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/camera/camera_holder.h"

SceneTransitionAnimation& SceneTransitionAnimation::Create(Scope& scope) {
    Object& cover =
        *scope.Need<Templates>().Instantiate("scene_transition_animation_cloud", scope.Need<Scenes>().KeptRoot());
    return *cover.Get<SceneTransitionAnimation>();
}

void SceneTransitionAnimation::Init(float bornDuration, float dieDuration, std::function<void()> onBornComplete,
                                    std::function<void()> onDestroy) {
    _dieDuration = dieDuration;
    _onDestroy = std::move(onDestroy);
    if (dieDuration > 0) _change.Begin(GetScope());
    RootCanvasGroup->alpha = 0;
    DrawViewBack(bornDuration);
    UiTweens::Fade(*RootCanvasGroup, 1, bornDuration).OnComplete(std::move(onBornComplete));
}

void SceneTransitionAnimation::DrawViewBack(float seconds) {
    Scope& scene = GetScope().Need<Scenes>().Root().GetScope();
    auto* camera = scene.Find<CameraHolder>();
    if (!camera) return;
    const float farthest = camera->GetCameraDistanceRange().max;
    GetScope()
        .Need<Tweens>()
        .Run(*camera, camera->CameraDistance(), farthest, seconds,
             [camera](float distance) { camera->SetCameraDistance(distance); })
        .Eased(EaseKind::OutCubic)
        .Unscaled();
}

void SceneTransitionAnimation::Updated() {
    _change.HasHappened(GetScope());
    if (_change.HasSettled(GetScope())) Open();
}

void SceneTransitionAnimation::Open() {
    UiTweens::Fade(*RootCanvasGroup, 0, _dieDuration).OnComplete([this] {
        if (_onDestroy) _onDestroy();
        GetObject().Destroy();
    });
}
