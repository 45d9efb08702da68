/*
 * Collects waves and weather changes into one sorted list at the start, then slides their icons
 * along a bar as match time passes. A node gets its icon once it is within the shown length, and
 * the node and its icon go when its time is past. Started has to set the timer and the length
 * before the list is built.
 */
#include "view/hud/time/timeline_panel.h"

#include <algorithm>

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/weather/environment_controller.h"
#include "view/guide/guide_system.h"

void TimelinePanel::Started() {
    const auto& match = GetScope().Need<MatchView>();
    _timer = &match.Read<GameTimer>();
    // The lower limit of 1 keeps Updated from dividing by zero.
    _timelineShowLength = std::max(match.Read<Configurator>().GetParameters().TIMELINE_SHOW_LENGTH, 1);
    ConstructTimeline();
}

void TimelinePanel::ConstructTimeline() {
    const auto& match = GetScope().Need<MatchView>();
    int lastWave = 0;
    if (!GetScope().Get<GuideSystem>().IsInGuideScene()) {
        for (const EnemyGenerateConfig& wave : match.Read<EnemyModel>().GetEnemyGenerateConfigList()) {
            // Ends as the time of the last wave in the list. Weather that starts later is left out
            // below. In a guide scene this stays 0.
            lastWave = wave.time;
            _timelineNodeDataList.push_back(
                {wave.time, wave.boss_count >= 1 ? "timeline_node_boss" : "timeline_node_enemy"});
        }
    }
    for (const WeatherConfig& weather : match.Read<EnvironmentController>().GetWeatherConfigList()) {
        if (weather.start_time <= lastWave)
            _timelineNodeDataList.push_back({weather.start_time, "timeline_node_weather"});
    }
    std::erase_if(_timelineNodeDataList,
                  [now = _timer->CurrentTime()](const Node& node) { return node.StartTime <= now; });
    // Updated needs this order for its early break and for finding the last event at the back.
    // Events with equal times stay as they were added, waves before weather.
    std::ranges::stable_sort(_timelineNodeDataList, {}, &Node::StartTime);
}

void TimelinePanel::Updated() {
    constexpr double UpdateInterval = 0.5;
    if (!_updates.IsDue(GetScope().Need<FrameClock>().Time(), UpdateInterval)) return;

    const float now = float(_timer->CurrentTime());
    // 0 is the present and 1 the far end. With a length of 60, an event at 90 has the place 0.5
    // when the time is 60.
    const auto place = [&](const Node& node) { return (float(node.StartTime) - now) / float(_timelineShowLength); };
    std::erase_if(_timelineNodeDataList, [&](const Node& node) {
        if (place(node) >= 0) return false;
        if (node.icon) PopOut(*node.icon);
        return true;
    });
    FillBar->SetFillAmount(_timelineNodeDataList.empty() ? 0 : place(_timelineNodeDataList.back()));
    for (Node& node : _timelineNodeDataList) {
        // The list is sorted, so the nodes after this one are too far ahead as well.
        if (place(node) >= 1) break;
        if (!node.icon) node.icon = PopIn(node.prefab);
        node.icon->SetAnchoredPosition({ContentRoot->Size().x * place(node), 0});
    }
}

Ref<RectTransform> TimelinePanel::PopIn(const char* prefab) const {
    Object& icon = *GetScope().Need<Templates>().Instantiate(prefab, ContentRoot->GetObject());
    icon.SetLocalScale({3, 3, 3});
    RectTransform& element = RectTransform::Of(icon);
    UiTweens::Scale(element, 1, 0.5f).Eased(EaseKind::InOutBack);
    return element;
}

void TimelinePanel::PopOut(RectTransform& icon) const {
    auto& tweens = GetScope().Need<Tweens>();
    // Ends a pop-in that is still running, as two tweens would otherwise set the same scale.
    tweens.Complete(icon);
    tweens.Sequence(icon)
        .Append(UiTweens::Scale(icon, 3, 0.2f).Eased(EaseKind::OutCubic))
        .Append(UiTweens::Scale(icon, 0, 0.2f).Eased(EaseKind::InCubic))
        .Call([&object = icon.GetObject()] { object.Destroy(); })
        .Unscaled();
}
