#pragma once

#include <map>

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"
#include "sim/map/map_items_model.h"
#include "sim/map/navigation.h"

class DataUtil;

// Uncovers tiles, and makes buildings obstacles for walkers.
class MapController : public ControllerBasic {
public:
    explicit MapController(Scope& match);

    TileIndex GetMapCenter(int64_t playerId = LocalPlayer) const;

    // Unlocks the tile at once. The screen shows it after `delayRenderTime` seconds.
    void UnlockTileByIndex(TileIndex tile, float delayRenderTime = 0);

    // Unlocks the land within a finished building's vision radius, over several ticks.
    void UnlockTileByBuilding(TileIndex building, const BuildingConfig& config);

    int GetCurrentUnlockTileCount() const { return _items.Data().tile_unlock_count; }

    Fix GetUnlockTileCost(Fix exploreCostRate) const;

    const std::vector<PackSearchPoints>& GetSearchPacks() const { return _items.Data().search_tile_packs; }

    // Add makes the tile corners inside a building hard to pass, and Remove undoes this. After a load, call Add again
    // for each building.
    void AddObstacleToMapByIndex(TileIndex index, int width) { CountObstacle(index, width, 1); }
    void RemoveObstacleFromMapByIndex(TileIndex index, int width) { CountObstacle(index, width, -1); }
    void RemoveAbandonedObstacles();  // Obstacles of the loaded save that belong to no building.

    // For developers: unlocks the whole map and saves the run. The fog stays until the next load.
    void TestUnlockAll();

    void OnUnscaledFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void UnlockAll();
    void UpdateAutoUnlockTile();
    bool OpenVision(const BuildingVision& vision);
    const std::vector<TileIndex>& TilesWithin(Fix radius);
    bool LeadsTo(TileIndex open, TileIndex tile) const;

    void OnInputUnlockTileList(const UnlockTileList& command);
    bool Explore(const PackSearchPoints& pack, Fix deltaTime);

    void CountObstacle(TileIndex index, int width, int change);
    void WeighByObstacles(TileIndex tile);
    void SetWeight(TileIndex tile, NavMap map, int weight);

    MapGrid& _grid;
    const MapModel& _land;
    MapItemsModel _items;
    Navigation& _navigation;
    Cues& _cues;
    DataUtil& _times;
    Fix _autoUnlockInterval;
    TileMap<uint8_t> _obstacleCount;
    std::map<Fix, std::vector<TileIndex>> _tilesWithin;
    bool _unlockAllAsked = false;
};
