#pragma once

#include <deque>

#include "sim/map/map_model.h"

// An exploration under way.
struct PackSearchPoints {
    std::vector<TileIndex> points;  // In the order in which they come out of the fog.
    RECORD(PackSearchPoints, points)
};

// A finished building, as long as the land that it sees still opens.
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
    std::deque<int> wait_unlock_tiles;  // The ids of tiles beside unlocked ones, which will open by themselves.
    std::vector<BuildingVision> visions;
    RECORD(MapItemsDao, labor_nav_weight_list, soldier_nav_weight_list, tile_unlock_list, tile_unlock_count,
           search_tile_packs, wait_unlock_tiles, visions)
};

// What play changes on the land. While the match runs, the three maps of the record are those of the MapGrid.
class MapItemsModel : public ModelBasic<MapItemsDao> {
public:
    MapItemsModel(Scope& match, const MapModel& land);

    // The record, and the MapGrid with it, are about to change.
    MapItemsDao& Change() {
        MarkDirtyData();
        return _dao;
    }

private:
    void OnSyncSave() override;

    MapGrid& _grid;
};
