#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "sim/core/resource_pair.h"
#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

// The parts of ManuallySaveData.

struct MapPredefine {
    // One tile of a large tree that replaces several small ones.
    struct TreeReplacementTile {
        TileIndex Index;
        float YAngle = 0;       // Degrees.
        int ReplacementId = 0;  // Shared by the tiles of one tree.
        int ConfigId = 0;
        RECORD(TreeReplacementTile, Index, YAngle, ReplacementId, ConfigId)
    };

    // One value for each tile, row by row.
    std::vector<TileType> TerrainList;
    std::vector<int> ProductivityList;

    std::vector<int> EnemyBornDelimiters;  // The end of each group in EnemyBornPosList.
    std::vector<TileIndex> EnemyBornPosList;
    std::vector<TileIndex> HeadquarterIndices;  // If empty, the middle of the map.
    std::vector<float> HeightList;              // The heights of the hills. One value for each tile, row by row.
    std::vector<TreeReplacementTile> TreeReplacementTileList;
    bool EightDir = false;
    int MapWidth = 0;
    int ExtendWidth = 0;  // The width of the margin on each side, included in MapWidth.
    RECORD(MapPredefine, TerrainList, ProductivityList, EnemyBornDelimiters, EnemyBornPosList, HeadquarterIndices,
           HeightList, TreeReplacementTileList, EightDir, MapWidth, ExtendWidth)
};

struct MapUnlockPredefine {
    std::vector<int> TileUnlockList;  // Indexes into TerrainList.
    RECORD(MapUnlockPredefine, TileUnlockList)
};

struct BuildingPredefine {
    struct BuildingPredefineInfo {
        int Id = 0;  // The id of the building's row.
        TileIndex Index;
        bool Damaged = false;
        RECORD(BuildingPredefineInfo, Id, Index, Damaged)
    };
    int HeadQuarterLevel = 0;  // The number of upgrades.
    std::vector<BuildingPredefineInfo> BuildingList;
    RECORD(BuildingPredefine, HeadQuarterLevel, BuildingList)
};

struct LabPredefine {
    std::vector<int> UnlockLabIds;
    RECORD(LabPredefine, UnlockLabIds)
};

struct SoldierPredefine {
    std::vector<int> SoldierGroupList;  // Ids of SoldierGroupConfig rows.
    std::vector<int> SoldierGroupLevelList;
    std::vector<std::string> DefenceTowerList;  // Building keys.
    std::vector<int> DefenceTowerLevelList;     // The number of upgrades of each tower.
    RECORD(SoldierPredefine, SoldierGroupList, SoldierGroupLevelList, DefenceTowerList, DefenceTowerLevelList)
};

struct TimerPredefine {
    Fix Ticks;
    float RealTicks = 0;
    RECORD(TimerPredefine, Ticks, RealTicks)
};

struct ResourcePredefine {
    std::vector<ResourcePair> ResourceCountList;
    OrderedMap<std::string, int> ProductionModifyDic;
    RECORD(ResourcePredefine, ResourceCountList, ProductionModifyDic)
};

// A prepared town in which a match can begin. If a part is null, the match begins with the usual one.
struct ManuallySaveData {
    std::optional<MapPredefine> MapPredefineData;
    std::optional<MapUnlockPredefine> MapUnlockPredefineData;  // Without it, MapPredefineData is ignored.
    std::optional<BuildingPredefine> BuildingPredefineData;
    std::optional<LabPredefine> LabPredefineData;
    std::optional<SoldierPredefine> SoldierPredefineData;
    std::optional<TimerPredefine> TimerPredefineData;
    std::optional<ResourcePredefine> ResourcePredefineData;
    RECORD(ManuallySaveData, MapPredefineData, MapUnlockPredefineData, BuildingPredefineData, LabPredefineData,
           SoldierPredefineData, TimerPredefineData, ResourcePredefineData)
};
