#pragma once

#include "engine/containers/ordered_set.h"
#include "sim/building/building_model.h"

class Localization;

// Why a building can't be placed. The key of the text is "building_failed_error_" and the number.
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

struct PlacementConflicts {
    OrderedSet<BuildingFailedError::ReasonType> reasons;  // The first reason becomes the headline.
    OrderedSet<TileIndex> closeBuildings;                 // The buildings in the way, by their middle tiles.
    BuildingFailedError::ReasonType tileConflict = BuildingFailedError::TILE_CONFLICT;  // Why the tile is not free.

    // Returns `reasons`, but with `tileConflict` in place of TILE_CONFLICT.
    OrderedSet<BuildingFailedError::ReasonType> ExactReasons() const;
    std::string Headline(const Localization& texts) const;  // Empty if there is no conflict.
};

// The details of a place, for the player who chooses one.
struct PlacementReport {
    struct CoveredTile {
        TileIndex index;
        int caught = 0;  // The productivity, or 1 for a natural resource. 0 if the tile is useless.
        bool taken = false;
    };

    PlacementConflicts conflicts;         // Includes neighbours that would lose their entrance.
    std::vector<TileIndex> blockedTiles;  // The tiles of the building's own ground that are in conflict.
    std::vector<CoveredTile> covered;     // The tiles in reach of its production. Empty if it needs none.

    bool CanBuild() const { return conflicts.reasons.Empty(); }
};

// Decides where buildings can be placed. Buildings of the same type may touch. Others keep a distance of one tile,
// except walls.
class PlacementRules {
public:
    explicit PlacementRules(Scope& match);

    bool IsTileCanBuild(TileIndex tile, BuildingTypeType type, PlacementConflicts* conflicts = nullptr) const;

    // Whether the building can be placed with its middle at `index`. If the table demands an entrance, each neighbour
    // of the same type must keep a free side. The land used for production must yield something, and must not be in
    // use.
    bool CanBuildingBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId) const;

    // Like CanBuildingBuildAt for the local player, but lists all obstacles. If the table demands an entrance, the new
    // building must also keep a free side.
    PlacementReport Examine(TileIndex index, const BuildingConfig& config) const;

    // Suggests a place for the next building, as if the building ordered at `last` already existed. `direction` is an
    // entry of NeighborOffsetList4: the way in which the player's row of buildings grows. The place may be invalid.
    TileIndex RecommendBuildingIndex(const BuildingConfig& config, TileIndex last,
                                     std::optional<TileIndex> direction) const;

    // The suggested place if it is valid, or else the valid place nearest to `last`. Null if it would be far away.
    std::optional<TileIndex> FindNextPlace(const BuildingConfig& config, TileIndex last,
                                           std::optional<TileIndex> direction) const;

    // The nearest valid place for the local player. Only searches unlocked land. Null if there is none.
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

    // These also find the building in _ordered.
    const BuildingDao* BuildingAt(TileIndex tile) const;
    Buildings BuildingsOfType(BuildingTypeType type) const;

    const MatchSetup& _setup;
    const Table<BuildingPosRecommendConfig>& _policies;
    const MapGrid& _grid;
    const MapModel& _land;
    const BuildingModel& _buildings;
    std::optional<BuildingDao> _ordered;  // Counts as built, although its command has not come back yet.
};
