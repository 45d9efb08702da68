#pragma once

#include "sim/core/controller_basic.h"
#include "sim/data/building_rows.h"
#include "sim/map/map_model.h"

// Changes the land while the match runs: tiles come out of the fog, buildings stand in the way.
class MapController : public ControllerBasic {
public:
    explicit MapController(Scope& match);

    // The tile of a player's headquarters; 0 stands for the local player.
    TileIndex GetMapCenter(int64_t playerId = 0) const;

    // Opens a hidden tile at once; the screen may show it later.
    void UnlockTileByIndex(TileIndex tile, float delayRenderTime = 0);

    // Opens the land that a finished building sees, a ring each tick, as far as open ground leads there.
    void UnlockTileByBuilding(TileIndex building, const BuildingConfig& config);

    int GetCurrentUnlockTileCount() const;

    // What the player pays for each tile that he explores, at the rate that his buffs give him.
    Fix GetUnlockTileCost(Fix exploreCostRate) const;

    // A building takes the ways under its footprint, or gives them back. After a load every building does it again.
    void AddObstacleToMapByIndex(TileIndex index, int width);
    void RemoveObstacleFromMapByIndex(TileIndex index, int width);
};
