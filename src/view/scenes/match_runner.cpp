#include "view/scenes/match_runner.h"

#include "engine/time/frame_clock.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/match/match.h"

namespace {

constexpr float PausedScale = 0.1f;  // Also while the player builds, when the match itself runs a little faster.

}  // namespace

void MatchRunner::Updated() {
    auto& match = GetScope().Need<Match>();
    auto& clock = GetScope().Need<FrameClock>();
    match.Update(clock.UnscaledDeltaTime());

    const auto& timer = match.Need<GameTimer>();
    clock.SetScale(timer.IsPause() ? PausedScale : float(timer.TimeScale()));
    match.Need<Cues>().RaiseOn(GetScope().Need<EventBus>());
}

void MatchRunner::Destroyed() { GetScope().Need<FrameClock>().SetScale(1); }
