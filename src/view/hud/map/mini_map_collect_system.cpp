#include "view/hud/map/mini_map_collect_system.h"

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/map/map_controller.h"

namespace {

// In tiles.
constexpr int HeadquarterMarkWidth = 6;

MiniMapCellType TypeOfLand(TileType terrain) {
    if (terrain == TileType::TREE || terrain == TileType::WATER) return MiniMapCellType::OBSTACLE;
    return terrain == TileType::AURA ? MiniMapCellType::AURA : MiniMapCellType::INNER;
}

}  // namespace

MiniMapCollectSystem::MiniMapCollectSystem(const MatchView& match)
    : _land(match.Read<MapGrid>()),
      _town(match.Read<BuildingModel>()),
      _headquarterTiles(
          MapAlgorithms::GetItemCoveredIndexByIndex(match.Read<MapController>().GetMapCenter(), HeadquarterMarkWidth)),
      _soldiers(match),
      _enemies(match),
      _largeEnemies(match),
      _cells(size_t(_land.Width()) * size_t(_land.Width())) {}

int MiniMapCollectSystem::MapWidth() const { return _land.Width(); }

void MiniMapCollectSystem::Refresh() {
    ShowLand();
    ShowTown();
    ShowArmies();
}

void MiniMapCollectSystem::ShowLand() {
    size_t cell = 0;
    for (TileIndex tile; tile.y < _land.Width(); ++tile.y) {
        for (tile.x = 0; tile.x < _land.Width(); ++tile.x, ++cell) {
            const auto isOpen = [&](TileIndex way) { return _land.IsTileUnlocked(tile + way); };
            if (!isOpen({})) {
                _cells[cell] = MiniMapCellType::OUTER;
            } else if (!std::ranges::all_of(MapAlgorithms::NeighborOffsetList4, isOpen)) {
                _cells[cell] = MiniMapCellType::EDGE;
            } else {
                _cells[cell] = TypeOfLand(_land.terrain[tile]);
            }
        }
    }
}

void MiniMapCollectSystem::ShowTown() {
    for (const TileIndex tile : _headquarterTiles) Raise(tile, MiniMapCellType::HEADQUARTER);
    for (const BuildingDao* building : _town.GetBuildingList()) {
        if (building->config->building_type != BuildingTypeType::WALL ||
            building->building_state <= BuildingStateType::BUILDING)
            continue;
        const int reach = building->config->width / 2, back = reach - (building->config->width % 2 == 0);
        for (int x = -back; x <= reach; ++x) {
            for (int y = -back; y <= reach; ++y) Raise(building->index + TileIndex{x, y}, MiniMapCellType::WALL);
        }
    }
}

void MiniMapCollectSystem::ShowArmies() {
    _soldiers.ForEach([this](const SoldierComponentData&, const WalkComponentData& walker, const FixedPosition& place) {
        const TileIndex tile = MapAlgorithms::GetEnemyIndexByPosition(place.Position);
        const int reach = walker.Width == 1 ? 0 : 1;
        for (int x = -reach; x <= reach; ++x) {
            for (int y = -reach; y <= reach; ++y) Raise(tile + TileIndex{x, y}, MiniMapCellType::SOLDIER);
        }
    });
    _enemies.ForEach([this](const EnemyAttackComponent& enemy, const FixedPosition& place) {
        const TileIndex tile = MapAlgorithms::GetEnemyIndexByPosition(Vector2d{place.Position.x, place.Position.z});
        const bool isElite = enemy.Config && enemy.Config->elite_enemy;
        Raise(tile, isElite ? MiniMapCellType::ELITE_ENEMY : MiniMapCellType::ENEMY);
    });
    _bosses.clear();
    _largeEnemies.ForEach([this](const MonoEnemyComponent& enemy, const FixedPosition& place) {
        if (enemy.IsBoss) _bosses.push_back({float(place.Position.x), float(place.Position.z)});
    });
}

void MiniMapCollectSystem::Raise(TileIndex tile, MiniMapCellType type) {
    const int width = _land.Width();
    if (tile.x < 0 || tile.y < 0 || tile.x >= width || tile.y >= width) return;
    MiniMapCellType& cell = _cells[size_t(tile.y) * size_t(width) + size_t(tile.x)];
    cell = std::max(cell, type);
}
