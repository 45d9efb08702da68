#include "view/hud/alerts/enemy_health_bars.h"

#include "engine/time/frame_clock.h"

EnemyHealthBars::EnemyHealthBars(Scope& scene) : _clock(scene.Need<FrameClock>()), _crowds(scene.Need<Crowds>()) {}

void EnemyHealthBars::Updated() {
    constexpr double Seconds = 3;  // Scaled seconds from the first hit. Further hits do not extend them.
    auto& icons = GetScope().Get<SceneIconSystem>();
    for (const Crowds::HurtElite& elite : _crowds.HurtElites()) {
        EnemyProgressBarInfo& info = _bars[elite.entity];
        if (!info.bar.view) info = {icons.ShowEnemyHealthBar(elite.position, {0, elite.height, 0}), _clock.Time()};
        info.bar.view->SetProgress(elite.health);
    }
    std::erase_if(_bars, [&](const auto& entry) {
        const auto& [entity, info] = entry;
        const FigureMotion* motion = _crowds.Find(entity);
        const bool isOver = !motion || _clock.Time() - info.shownAt >= Seconds;
        if (isOver) {
            icons.RemoveSceneFollowerByTag(info.bar.tag);
        } else if (const Ref<UISceneFollower> follower = icons.Find(info.bar.tag)) {
            follower->constantPos = motion->position;
        }
        return isOver;
    });
}
