#include "view/settings/ui_show_game_status.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/app/app.h"
#include "engine/draw/camera.h"
#include "engine/text/rich_text.h"

namespace {

constexpr int RoundTripWithoutARoom = 10;

// One for each 100 ms.
constexpr Color RoundTripColors[] = {{0.5f, 0.7f, 0.01f}, {0.8f, 0.8f, 0.01f}, {1, 0.4f, 0.01f}, {1, 0.1f, 0.01f}};

}  // namespace

void UIShowGameStatus::OnNearChange(float near) { GetScope().Need<Camera>().near = near; }

void UIShowGameStatus::Created() {
    _clock = &GetScope().Need<FrameClock>();
    _appEvents = &GetScope().Need<App>().Need<EventBus>();
    FPSText->SetText("");
}

void UIShowGameStatus::Updated() {
    if (!_meter.Count(_clock->RealTime())) return;
    const int measured = _appEvents->Ask<GRAB_ROOM_ROUND_TRIP_TIME>({}).milliseconds;
    const int time = measured < 0 ? RoundTripWithoutARoom : measured;
    if (time == _shown) return;
    _shown = time;
    const Color color = RoundTripColors[std::min(size_t(time / 100), std::size(RoundTripColors) - 1)];
    FPSText->SetText(Miscs::SetColor(fmt::format("{}ms", time), color));
}
