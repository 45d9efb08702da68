#pragma once

#include "engine/containers/ordered_set.h"
#include "sim/building/building_model.h"

class Localization;

// Why a building cannot stand somewhere. The text of each: "building_failed_error_" and its number.
struct BuildingFailedError {
    enum ReasonType : int {
        TILE_CONFLICT,
        TILE_HAS_BUILDING,
        TOO_CLOSE,
        NO_PRODUCTIVITY,
        NO_NR,
        OUT_MAP,
        COVERED_CONFLICT,
        HAS_ENEMY_BUILDING,
        BLOCK_OTHER_BUILDING,
        BUILD_POSITION_LIMIT,
        FOG,
    };
};

// What stands against a building.
struct PlacementConflicts {
    OrderedSet<BuildingFailedError::ReasonType> reasons;  // The first one is the headline.
    OrderedSet<TileIndex> closeBuildings;                 // The middles of those that are too close.
    BuildingFailedError::ReasonType tileConflict = BuildingFailedError::TILE_CONFLICT;  // What the first one lies in.

    // For the player: a tile that isn't free lies in the fog, below a building, or off the map.
    OrderedSet<BuildingFailedError::ReasonType> ExactReasons() const;
    std::string Headline(const Localization& texts) const;  // Empty if nothing stands against it.
};

// A place tile by tile, to show it to the player who is choosing one.
struct PlacementReport {
    struct CoveredTile {
        TileIndex index;
        int caught = 0;      // Its productivity, or 1 for a natural resource; 0 when it gives nothing.
        bool taken = false;  // Another building has it.
    };

    PlacementConflicts conflicts;         // Also with the neighbours that would lose their entrance.
    std::vector<TileIndex> blockedTiles;  // Of the building's own ground.
    std::vector<CoveredTile> covered;     // What it would live off; empty for one that needs nothing.

    bool CanBuild() const { return conflicts.reasons.Empty(); }
};

// Where buildings may stand: match.Need<PlacementRules>(). Those of one type may touch; others keep a lane of one tile
// between them, but for walls, which stand anywhere.
class PlacementRules {
public:
    explicit PlacementRules(Scope& match);

    // Whether a building of that type may cover the tile.
    bool IsTileCanBuild(TileIndex tile, BuildingTypeType type, PlacementConflicts* conflicts = nullptr) const;

    // Whether one may stand with its middle there. It also has to leave its neighbours an entrance, and to cover some
    // of what it catches, but nothing that another one has.
    bool CanBuildingBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId) const;

    // As CanBuildingBuildAt for the local player, with all reasons. It also refuses a place without a free side for the
    // building itself.
    PlacementReport Examine(TileIndex index, const BuildingConfig& config) const;

    // Where the local player may want the next building when he has just ordered one at `last`, which counts as
    // standing. `direction` is the way he goes, if any: an entry of NeighborOffsetList4. It may be refused there.
    TileIndex RecommendBuildingIndex(const BuildingConfig& config, TileIndex last,
                                     std::optional<TileIndex> direction) const;

    // The recommended place, or else the nearest one where it can stand. Nullopt if that is not near `last`: the player
    // would lose sight of what he has just built.
    std::optional<TileIndex> FindNextPlace(const BuildingConfig& config, TileIndex last,
                                           std::optional<TileIndex> direction) const;

    // The nearest place over unlocked land where the local player may build it. Nullopt if there is none.
    std::optional<TileIndex> FindNearestPlace(const BuildingConfig& config, TileIndex start) const;

private:
    using Buildings = std::vector<const BuildingDao*>;

    PlacementRules AfterOrder(const BuildingConfig& config, TileIndex index) const;
    template <typename Test>
    std::optional<TileIndex> FindNearest(TileIndex start, int mostTiles, Test&& canBuild) const;
    bool IsFree(TileIndex tile) const;
    BuildingFailedError::ReasonType WhyNotFree(TileIndex tile) const;
    bool IsTooClose(TileIndex index, int width, BuildingTypeType type, PlacementConflicts* conflicts) const;
    bool CanBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId, const Buildings& sameType) const;
    bool Catches(TileIndex index, const BuildingConfig& config, int64_t playerId, const Buildings& sameType) const;
    PlacementReport::CoveredTile Cover(TileIndex tile, const std::string& wanted, const Buildings& rivals) const;
    void ExamineEntrances(TileIndex index, const BuildingConfig& config, PlacementReport& report) const;
    void ExamineCover(TileIndex index, const BuildingConfig& config, PlacementReport& report) const;

    // With the ordered one.
    const BuildingDao* BuildingAt(TileIndex tile) const;
    Buildings BuildingsOfType(BuildingTypeType type) const;

    const MatchSetup& _setup;
    const Table<BuildingPosRecommendConfig>& _policies;
    const MapGrid& _grid;
    const MapModel& _land;
    const BuildingModel& _buildings;
    std::optional<BuildingDao> _ordered;  // Its command is still on its way.
};
