#include "view/building/farmland.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/model/models.h"
#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"

namespace {

constexpr int Stages = 4;
constexpr float LatestStart = 0.15f;  // When the last field is sown, as a part of a day.

}  // namespace

Farmland::Farmland(Scope& scene, const BuildingDao& farm)
    : _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _tile(scene.Need<Models>().Get("farmland")) {
    for (int stage = 0; stage < Stages; ++stage)
        _crops.push_back(&scene.Need<Models>().Get(fmt::format("crop_{}", stage)));
    _tiles = MapAlgorithms::GetItemCoveredIndexByIndex(farm.index, farm.config->production_config.cover_width);
    std::erase_if(_tiles, [this](TileIndex tile) { return !IsTerrainForBuilding(_grid.GetTerrainByIndex(tile)); });
}

void Farmland::Draw(ObjectCrowd& crowd, const ObjectLook& look) const {
    const auto days = float(_timer.CurrentTime() / Consts::GameUpdateDuration);
    const float day = days - std::floor(days);
    for (const TileIndex tile : _tiles) {
        if (_grid.building.Get(tile, -1) >= 0) continue;  // For example, a wall was built across the field.
        const Matrix4 place = Matrix4::Placed(MapAlgorithms::GetTilePositionByTileIndex(tile));
        const float start = LatestStart * float((tile.x * 5 + tile.y * 3) % 7) / 6;
        const int stage = int((day - start) / (1 - start) * Stages);
        crowd.Add(_tile, place, look);
        crowd.Add(*_crops[size_t(std::clamp(stage, 0, Stages - 1))], place, look);
    }
}
