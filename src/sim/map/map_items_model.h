#pragma once

#include <deque>

#include "sim/map/map_model.h"

struct PackSearchPoints {
    std::vector<TileIndex> points;  // In the order in which they are uncovered.
    RECORD(PackSearchPoints, points)
};

// A finished building whose vision still unlocks land.
struct BuildingVision {
    TileIndex index;
    Fix radius;
    RECORD(BuildingVision, index, radius)
};

struct MapItemsDao {
    TileMap<int16_t> labor_nav_weight_list, soldier_nav_weight_list;
    TileMap<TileState> tile_unlock_list;
    int tile_unlock_count = 0;
    std::vector<PackSearchPoints> search_tile_packs;
    std::deque<int> wait_unlock_tiles;  // The queue for automatic unlocking: ids of tiles beside unlocked ones.
    std::vector<BuildingVision> visions;
    RECORD(MapItemsDao, labor_nav_weight_list, soldier_nav_weight_list, tile_unlock_list, tile_unlock_count,
           search_tile_packs, wait_unlock_tiles, visions)
};

// The walking weights and the unlocked tiles. The TileMaps are only filled for a save: read the MapGrid instead.
class MapItemsModel : public ModelBasic<MapItemsDao> {
public:
    MapItemsModel(Scope& match, const MapModel& land);

    // Marks the record as changed, and returns it. Also call this when you change MapGrid's `state` or `weights`.
    MapItemsDao& Change() {
        MarkDirtyData();
        return _dao;
    }

private:
    void OnSyncSave() override;

    MapGrid& _grid;
};
