#include "view/hud/time/day_count_text_util.h"

#include "sim/building/building_events.h"
#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"

void DayCountTextUtil::Started() {
    const auto& timer = GetScope().Need<MatchView>().Read<GameTimer>();
    const auto days = [&timer] { return timer.CurrentTime() / Consts::GameUpdateDuration; };
    Show(Mathd::FloorToInt(days()));
    GetScope().Need<EventBus>().Listen<ON_DAY_COUNT_CHANGED>(*this, [=, this] { Show(Mathd::RoundToInt(days())); });
}

void DayCountTextUtil::Show(int day) const { text->SetKey("第{0}天", {std::to_string(day + 1)}); }
