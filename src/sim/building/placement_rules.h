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
    };
};

struct PlacementConflicts {
    OrderedSet<BuildingFailedError::ReasonType> reasons;  // The first reason becomes the headline.
    OrderedSet<TileIndex> closeBuildings;                 // The middle tiles of buildings to highlight.

    std::string Headline(const Localization& texts) const;  // Empty if there is no conflict.
};

// Whether a building can be placed, and what its production would gain from the land.
struct PlacementReport {
    struct CoveredTile {
        TileIndex index;
        int caught = 0;  // The tile's productivity level, or 1 if it has the natural resource that the building needs.
        bool taken = false;
    };

    PlacementConflicts conflicts;
    std::vector<TileIndex> blockedTiles;  // The tiles of the building's own ground that are in conflict.
    std::vector<CoveredTile> covered;     // The tiles in the production area. Empty if the production uses no land.

    bool CanBuild() const { return conflicts.reasons.Empty(); }
};

// Decides where buildings can be placed. Buildings of different types need a gap of one tile, except walls.
class PlacementRules {
public:
    explicit PlacementRules(Scope& match);

    bool IsTileCanBuild(TileIndex tile, BuildingTypeType type, PlacementConflicts* conflicts = nullptr) const;

    // `index` is the building's middle tile.
    bool CanBuildingBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId) const;

    // Lists the obstacles to a building of the local player. Stricter than CanBuildingBuildAt.
    PlacementReport Examine(TileIndex index, const BuildingConfig& config) const;

    // Suggests a place for the next building after the one at `last`. The place may be invalid. `direction` is an entry
    // of NeighborOffsetList4.
    TileIndex RecommendBuildingIndex(const BuildingConfig& config, TileIndex last,
                                     std::optional<TileIndex> direction) const;

    // The place from RecommendBuildingIndex or, if it is invalid, the nearest valid place. Null if there is no
    // such place near `last`.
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
    bool IsTooClose(TileIndex index, int width, BuildingTypeType type, PlacementConflicts* conflicts) const;
    bool CanBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId, const Buildings& sameType) const;
    bool Catches(TileIndex index, const BuildingConfig& config, int64_t playerId, const Buildings& sameType) const;
    PlacementReport::CoveredTile Cover(TileIndex tile, const std::string& wanted, const Buildings& rivals) const;
    void ExamineEntrances(TileIndex index, const BuildingConfig& config, PlacementReport& report) const;
    void ExamineCover(TileIndex index, const BuildingConfig& config, PlacementReport& report) const;

    // Both treat `_ordered`, a building that was just ordered, as built.
    const BuildingDao* BuildingAt(TileIndex tile) const;
    Buildings BuildingsOfType(BuildingTypeType type) const;

    const MatchSetup& _setup;
    const Table<BuildingPosRecommendConfig>& _policies;
    const MapGrid& _grid;
    const MapModel& _land;
    const BuildingModel& _buildings;
    std::optional<BuildingDao> _ordered;  // A building that was just ordered. It counts as built.
};
