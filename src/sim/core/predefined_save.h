#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "sim/core/resource_pair.h"
#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

// The parts of a town that is there when a match begins; ManuallySaveData holds them together.

struct MapPredefine {
    // One tile of a large tree that stands in the place of several small ones.
    struct TreeReplacementTile {
        TileIndex Index;
        float YAngle = 0;       // Degrees.
        int ReplacementId = 0;  // Shared by the tiles of one tree.
        int ConfigId = 0;
        RECORD(TreeReplacementTile, Index, YAngle, ReplacementId, ConfigId)
    };

    // By tile, row by row.
    std::vector<TileType> TerrainList;
    std::vector<int> ProductivityList;

    std::vector<int> EnemyBornDelimiters;  // Where each group of the next list ends.
    std::vector<TileIndex> EnemyBornPosList;
    std::vector<TileIndex> HeadquarterIndices;  // Empty: the middle of the map.
    std::vector<float> HeightList;              // By tile.
    std::vector<TreeReplacementTile> TreeReplacementTileList;
    bool EightDir = false;
    int MapWidth = 0;
    int ExtendWidth = 0;  // Of the border around it.
    RECORD(MapPredefine, TerrainList, ProductivityList, EnemyBornDelimiters, EnemyBornPosList, HeadquarterIndices,
           HeightList, TreeReplacementTileList, EightDir, MapWidth, ExtendWidth)
};

struct MapUnlockPredefine {
    std::vector<int> TileUnlockList;  // Places in the lists of tiles.
    RECORD(MapUnlockPredefine, TileUnlockList)
};

struct BuildingPredefine {
    struct BuildingPredefineInfo {
        int Id = 0;  // The building's row.
        TileIndex Index;
        bool Damaged = false;
        RECORD(BuildingPredefineInfo, Id, Index, Damaged)
    };
    int HeadQuarterLevel = 0;  // How often it is upgraded.
    std::vector<BuildingPredefineInfo> BuildingList;
    RECORD(BuildingPredefine, HeadQuarterLevel, BuildingList)
};

struct LabPredefine {
    std::vector<int> UnlockLabIds;
    RECORD(LabPredefine, UnlockLabIds)
};

struct SoldierPredefine {
    std::vector<int> SoldierGroupList;  // Rows.
    std::vector<int> SoldierGroupLevelList;
    std::vector<std::string> DefenceTowerList;  // Keys of buildings.
    std::vector<int> DefenceTowerLevelList;     // Here and above: how often each is upgraded.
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

// The town of a map, as people write it. What is missing begins as in any match.
struct ManuallySaveData {
    std::optional<MapPredefine> MapPredefineData;
    std::optional<MapUnlockPredefine> MapUnlockPredefineData;  // Only counts together with the map.
    std::optional<BuildingPredefine> BuildingPredefineData;
    std::optional<LabPredefine> LabPredefineData;
    std::optional<SoldierPredefine> SoldierPredefineData;
    std::optional<TimerPredefine> TimerPredefineData;
    std::optional<ResourcePredefine> ResourcePredefineData;
    RECORD(ManuallySaveData, MapPredefineData, MapUnlockPredefineData, BuildingPredefineData, LabPredefineData,
           SoldierPredefineData, TimerPredefineData, ResourcePredefineData)
};
