#include "view/building/crazy_mode.h"

#include <fmt/format.h>

#include "sim/core/game_timer.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"

CrazyMode::CrazyMode(MatchView& match, TileIndex building)
    : _timer(match.Read<GameTimer>()), _notes(match.Notes()), _building(building) {}

void CrazyMode::Enter() {
    _isOn = true;
    _notes.SetIntegerByKey(fmt::format("{}CRAZY_MODE_START_TIME", MapAlgorithms::GetTileIdByIndex(_building)),
                           Mathd::CeilToInt(_timer.CurrentTime()));
}
