#include "sim/map/map_controller.h"

#include <utility>

#include "engine/base/log.h"
#include "sim/commands/commands.h"
#include "sim/core/data_util.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_events.h"

using MapAlgorithms::NeighborOffsetList4;

MapController::MapController(Scope& match)
    : ControllerBasic(match),
      _grid(match.Need<MapGrid>()),
      _land(match.Need<MapModel>()),
      _items(match, _land),
      _navigation(match.Make<Navigation>(_grid)),
      _cues(match.Need<Cues>()),
      _times(match.Need<DataUtil>()),
      _autoUnlockInterval(match.Need<Configurator>().GetParameters().AUTO_UNLOCK_TILE_INTERVAL),
      _obstacleCount(_grid.Width()) {
    match.Make<FlowFields>(_grid, _land.GetHeadquarterIndices(), _land.GetEnemyBornIndices(), _land.Data().seed);
    match.Need<Commands>().Handle<UnlockTileList>([this](const auto& command) { OnInputUnlockTileList(command); });
    ListenEvent<ON_FIXED_UPDATE>([this](const FixedUpdateArg& update) {
        if (_items.Data().search_tile_packs.empty()) return;
        std::erase_if(_items.Change().search_tile_packs,
                      [&](const PackSearchPoints& pack) { return !Explore(pack, update.deltaTime); });
    });
}

TileIndex MapController::GetMapCenter(int64_t playerId) const {
    const std::vector<TileIndex>& headquarters = _land.GetHeadquarterIndices();
    return headquarters[size_t(_setup.PlayerIndex(playerId)) % headquarters.size()];
}

void MapController::UnlockTileByIndex(TileIndex tile, float delayRenderTime) {
    if (!_grid.CanUnlock(tile) || _grid.IsTileUnlocked(tile)) return;
    MapItemsDao& items = _items.Change();
    _grid.state[tile] = TileState::Unlocked;
    ++items.tile_unlock_count;
    for (const TileIndex offset : NeighborOffsetList4) {
        const TileIndex next = tile + offset;
        if (!_grid.IsTileUnlocked(next) && !_grid.IsTileWillUnlock(next))
            items.wait_unlock_tiles.push_back(MapAlgorithms::GetTileIdByIndex(next));
    }
    _cues.Tell<TILE_UNLOCKED>({tile, delayRenderTime});
}

void MapController::TestUnlockAll() {
    if (_setup.mode != GameMode::Alone) return LogWarning("Only a match without other players can open its whole map.");
    _unlockAllAsked = true;
}

void MapController::UnlockAll() {
    MapItemsDao& items = _items.Change();
    ForEachTile(_grid.Width(), [&](TileIndex tile) {
        if (!_grid.CanUnlock(tile) || _grid.IsTileUnlocked(tile)) return;
        _grid.state[tile] = TileState::Unlocked;
        ++items.tile_unlock_count;
    });
    items.wait_unlock_tiles.clear();
    _events.Dispatch<ASYNC_WRITE_SAVE>();
    LogInfo("重启后生效！！！");
}

void MapController::OnFixedUpdate(Fix currentTime, Fix) {
    if (_times.TakeTurn("LAST_CHECK_AUTO_UNLOCK_TIME", _autoUnlockInterval, currentTime)) UpdateAutoUnlockTile();
}

void MapController::UpdateAutoUnlockTile() {
    int count = _events.Ask<GRAB_AUTO_UNLOCK_TILE_COUNT>().Value;
    while (count > 0 && !_items.Data().wait_unlock_tiles.empty()) {
        std::deque<int>& waiting = _items.Change().wait_unlock_tiles;
        const TileIndex tile = MapAlgorithms::GetTileIndexById(waiting.front());
        waiting.pop_front();
        if (_grid.IsTileUnlocked(tile) || _grid.IsTileWillUnlock(tile)) continue;
        UnlockTileByIndex(tile);
        --count;
    }
}

void MapController::UnlockTileByBuilding(TileIndex building, const BuildingConfig& config) {
    if (config.id == 0) {
        for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(building, config.width))
            UnlockTileByIndex(tile);
    }
    _items.Change().visions.push_back({building, config.vision_radius});
}

void MapController::OnUnscaledFixedUpdate(Fix, Fix) {
    if (std::exchange(_unlockAllAsked, false)) UnlockAll();
    if (_items.Data().visions.empty()) return;
    std::erase_if(_items.Change().visions, [this](const BuildingVision& vision) { return !OpenVision(vision); });
}

// Unlocks tiles in the building's sight. Returns false if it has unlocked none.
bool MapController::OpenVision(const BuildingVision& vision) {
    bool opened = false;
    for (const TileIndex offset : TilesWithin(vision.radius)) {
        const TileIndex tile = vision.index + offset;
        if (!_grid.CanUnlock(tile) || _grid.IsTileUnlocked(tile) || _grid.IsTileWillUnlock(tile)) continue;
        const auto leads = [&](TileIndex toNext) { return LeadsTo(tile + toNext, tile); };
        if (std::ranges::none_of(NeighborOffsetList4, leads)) continue;
        UnlockTileByIndex(tile);
        opened = true;
    }
    return opened;
}

bool MapController::LeadsTo(TileIndex open, TileIndex tile) const {
    if (!_grid.IsTileUnlocked(open) && !_grid.IsTileWillUnlock(open)) return false;
    return _grid.IsWalkable(open, NavMap::Soldier) || _grid.terrain[open] == _grid.terrain[tile];
}

const std::vector<TileIndex>& MapController::TilesWithin(Fix radius) {
    const auto [found, isNew] = _tilesWithin.try_emplace(radius);
    std::vector<TileIndex>& tiles = found->second;
    if (!isNew) return tiles;
    const int reach = Mathd::CeilToInt(radius);
    for (int y = reach; y >= -reach; --y) {
        for (int x = reach; x >= -reach; --x) {
            if (Vector2d::Distance(TileIndex{x, y}, TileIndex()) <= radius) tiles.push_back({x, y});
        }
    }
    return tiles;
}

Fix MapController::GetUnlockTileCost(Fix exploreCostRate) const {
    const int steps = std::max(0, GetCurrentUnlockTileCount() - 800) / 200;
    return (Fix(0.2) + Fix(steps) * Fix(0.15)) * exploreCostRate;
}

void MapController::OnInputUnlockTileList(const UnlockTileList& command) {
    if (command.cost > 0) return;
    PackSearchPoints pack;
    for (const TileIndex tile : command.indexList) {
        if (!_grid.CanUnlock(tile) || _grid.IsTileUnlocked(tile) || _grid.IsTileWillUnlock(tile)) continue;
        _grid.willUnlock[tile] = true;
        pack.points.push_back(tile);
    }
    if (pack.points.empty()) return;
    ExplorationArg exploration = {command.playerId, command.cost, pack.points};
    _items.Change().search_tile_packs.push_back(std::move(pack));
    _events.Dispatch<ON_EXPLORATION>(exploration);
}

// Returns false when all tiles of the exploration are unlocked.
bool MapController::Explore(const PackSearchPoints& pack, Fix deltaTime) {
    constexpr int Speed = 3;  // Tiles per tick.
    const auto isHidden = [&](TileIndex tile) { return !_grid.IsTileUnlocked(tile); };
    for (int step = 0; step < Speed; ++step) {
        const auto next = std::ranges::find_if(pack.points, isHidden);
        if (next == pack.points.end()) {
            for (const TileIndex tile : pack.points) _grid.willUnlock[tile] = false;
            return false;
        }
        UnlockTileByIndex(*next, float(deltaTime) / Speed * float(step));
    }
    return true;
}

void MapController::CountObstacle(TileIndex index, int width, int change) {
    // Walkers move from one tile corner to the next, so only the corners inside the building become obstacles.
    ForEachTile(std::max(0, width - 1), [&](TileIndex inside) {
        const int back = (width - 1) / 2 - 1;
        const TileIndex tile = index + inside - TileIndex{back, back};
        if (!_obstacleCount.Contains(tile)) return;
        _obstacleCount[tile] = uint8_t(std::max(0, _obstacleCount[tile] + change));
        WeighByObstacles(tile);
    });
}

void MapController::RemoveAbandonedObstacles() {
    ForEachTile(_grid.Width(), [this](TileIndex tile) {
        if (_grid.weights[size_t(NavMap::Soldier)][tile] == ObstacleWeight) WeighByObstacles(tile);
    });
}

void MapController::WeighByObstacles(TileIndex tile) {
    const bool hasObstacle = _obstacleCount[tile] > 0;
    const TerrainConfig& terrain = _land.GetTerrainInfo(_grid.terrain[tile]);
    SetWeight(tile, NavMap::Labor, hasObstacle ? ObstacleWeight : terrain.labor_weight);
    SetWeight(tile, NavMap::Soldier, hasObstacle ? ObstacleWeight : terrain.soldier_weight);
}

void MapController::SetWeight(TileIndex tile, NavMap map, int weight) {
    int16_t& present = _grid.weights[size_t(map)][tile];
    if (present == weight) return;
    if (present == BlockedWeight || weight == BlockedWeight) _navigation.ForgetRegions(map);
    present = int16_t(weight);
    _items.Change();
}

void MapController::AddToHash(StateHash& hash) const {
    const MapItemsDao& items = _items.Data();
    hash.Shared("terrain", _grid.terrain.Values());
    hash.Shared("state", _grid.state.Values());
    // The workers' weights are left out: they change together with the soldiers' weights.
    hash.Shared("weights", _grid.weights[size_t(NavMap::Soldier)].Values());
    hash.Shared("search_tile_packs", items.search_tile_packs);
    hash.Shared("wait_unlock_tiles", items.wait_unlock_tiles);
    hash.Shared("visions", items.visions);
}
