#pragma once

#include <map>

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"
#include "sim/map/map_items_model.h"
#include "sim/map/navigation.h"

// Changes the land while the match runs: tiles come out of the fog, and buildings stand in the way.
class MapController : public ControllerBasic {
public:
    explicit MapController(Scope& match);

    // The tile of a player's headquarters.
    TileIndex GetMapCenter(int64_t playerId = LocalPlayer) const;

    // At once; the screen shows it after so many seconds.
    void UnlockTileByIndex(TileIndex tile, float delayRenderTime = 0);

    // Opens the land that a finished building sees: tick by tick, as far as open ground leads.
    void UnlockTileByBuilding(TileIndex building, const BuildingConfig& config);

    int GetCurrentUnlockTileCount() const { return _items.Data().tile_unlock_count; }

    // The price of each tile that a player explores, with the rate that his buffs give him.
    Fix GetUnlockTileCost(Fix exploreCostRate) const;

    // The explorations under way, of all players.
    const std::vector<PackSearchPoints>& GetSearchPacks() const { return _items.Data().search_tile_packs; }

    // A building makes the ground under it hard to pass, and gives it back. After a load all buildings are added again.
    void AddObstacleToMapByIndex(TileIndex index, int width) { CountObstacle(index, width, 1); }
    void RemoveObstacleFromMapByIndex(TileIndex index, int width) { CountObstacle(index, width, -1); }
    void RemoveAbandonedObstacles();  // Those of a save that no building was added for.

    // For developers: the next tick opens the whole map and saves the run, which shows it when it is continued. It is
    // no command, so a recording does not have it, and a match with others refuses it.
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
    Fix _autoUnlockInterval;
    TileMap<uint8_t> _obstacleCount;
    std::map<Fix, std::vector<TileIndex>> _tilesWithin;
    bool _unlockAllAsked = false;
};
