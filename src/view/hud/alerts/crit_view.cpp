#include "view/hud/alerts/crit_view.h"

#include "engine/random/random.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/ecs/enemies/kill_rewards.h"
#include "sim/match/match_view.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

void CritView::ShowCrits(Scope& scene) {
    scene.Need<EventBus>().Listen<SHOW_CRIT>(scene, [&scene](const WeaponCritInfo& crit) {
        constexpr float Scatter = 0.1f, Height = 1.1f;
        if (scene.Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) return;
        auto& random = scene.Need<Random>();
        const Vector3 offset = {random.Float(-Scatter, Scatter), 0, random.Float(-Scatter, Scatter)};
        const Ref<Object> view =
            scene.Need<Templates>().Instantiate("crit_view", scene.Get<SceneIconSystem>().IconHolder());
        view->Get<CritView>()->Init(crit.Atk, {float(crit.Position.x), Height, float(crit.Position.y)}, offset, 0);
    });
}

void CritView::Init(int value, Vector3 position, Vector3 offset, float delay) {
    UISceneFollower& follower = *GetObject().Get<UISceneFollower>();
    follower.HangOver(position, offset);
    follower.UseUnscaledTime = true;
    follower.auto_destroy_after += delay;
    _delay = delay;
    Text->SetText(Miscs::ToSpriteName(value, "", "crit"));
}

void CritView::Started() {
    const float wait = GetScope().Need<Random>().Float(0, ShowingDelayMax);
    MovingHolder->GetObject().SetLocalScale({1, 0, 1});
    UiTweens::Scale(*MovingHolder, 1, 0.3f).Delay(wait).Eased(EaseKind::OutBack);
    const float rise = wait + _delay + MovingDelay;
    const Vector3 top = MovingHolder->GetObject().LocalPosition() + Vector3{0, MovingDistance, 0};
    UiTweens::MoveLocal(*MovingHolder, top, MovingDuration).Delay(rise).Eased(AnimationEase);
    UiTweens::Fade(*canvasGroup, 0, MovingDuration).Delay(rise).Eased(AnimationEase);
}
