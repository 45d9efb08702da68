/*
 * Picks tiles and spawn groups for script words from the match's present state, and builds nothing
 * itself. Searches for building sites and walls return an empty result if nothing fits, and the
 * caller decides what that means. ThreatenedFronts names the groups to face, and OnFront turns
 * such a group into a tile on its path.
 */
#include "sim/script/script_places.h"

#include <set>
#include <utility>

#include "engine/ecs/query.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/map/flow_fields.h"
#include "sim/match/match.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/units/enemies/enemy_model.h"

namespace ScriptPlaces {

// Compared in squares to avoid a root: an enemy counts if its squared distance is below 2025.
constexpr int NearTheTown = 45;  // In tiles.

std::optional<TileIndex> ForBuilding(const Match& match, const BuildingConfig& config, TileIndex wanted, int reach) {
    const auto& rules = match.Need<PlacementRules>();
    const auto& worth = match.Need<BuildingWorth>();
    std::optional<TileIndex> best;
    std::pair<Fix, Fix> bestValue;
    ForEachTile(2 * reach + 1, [&](TileIndex offset) {
        // Shifting by `reach` centres the square on `wanted`: a reach of 5 searches 11 by 11
        // tiles.
        const TileIndex tile = wanted + offset - TileIndex{reach, reach};
        if (!rules.CanBuildingBuildAt(tile, config, match.Need<MatchSetup>().localPlayerId)) return;
        // Pairs compare their first members first, so productivity decides and distance only
        // breaks ties. The distance is negated to make nearer greater: -4 beats -9. On a full tie,
        // the tile found first stays.
        const std::pair value = {worth.CalculateProductivityFactorByIndex(config, tile),
                                 -Vector2d::DistanceSqr(tile, wanted)};
        if (best && value <= bestValue) return;
        best = tile;
        bestValue = value;
    });
    return best;
}

std::vector<TileIndex> ForWall(const Match& match, const BuildingConfig& config, TileIndex from, TileIndex to) {
    const auto& rules = match.Need<PlacementRules>();
    std::vector<TileIndex> tiles;
    // Each step moves by at most one tile on both axes, so the line runs diagonally first and then
    // straight: from (0,0) to (3,1) it takes (0,0), (1,1), (2,1), (3,1). Both ends are included,
    // and blocked tiles are left out, which can leave gaps.
    for (TileIndex at = from;;) {
        if (rules.IsTileCanBuild(at, config.building_type)) tiles.push_back(at);
        if (at == to) return tiles;
        at = at + TileIndex{(to.x > at.x) - (to.x < at.x), (to.y > at.y) - (to.y < at.y)};
    }
}

std::vector<int> ThreatenedFronts(Match& match) {
    const TileIndex headquarter = match.Need<MapController>().GetMapCenter();
    // The set drops duplicates and puts the groups in ascending order.
    std::set<int> fronts;
    Query<const Agent>(match.Need<World>()).ForEach([&](const Agent& enemy) {
        if (enemy.MapIndex >= 0 && Vector2d::DistanceSqr(enemy.Position, headquarter) < NearTheTown * NearTheTown)
            fronts.insert(enemy.MapIndex);
    });
    const auto& waves = match.Need<EnemyModel>();
    const EnemyGenerateConfig* coming = waves.GetEnemyGenerateConfigById(waves.GetCurrentActiveEnemyWave());
    if (!coming) coming = waves.GetNextEnemyGenerateConfig();
    // The wave matters only if no enemy is near. With no wave either, the result is empty.
    if (coming && fronts.empty()) {
        for (const int day : coming->day_list) fronts.insert(match.Need<MapModel>().GetEnemyBornIndexByDayCount(day));
    }
    return {fronts.begin(), fronts.end()};
}

// Walks along the flow field. The number of steps is limited, because the field can end or lead in a circle.
TileIndex OnFront(const Match& match, int front, int distance) {
    const TileIndex headquarter = match.Need<MapController>().GetMapCenter();
    const auto& flow = match.Need<FlowFields>();
    const int width = match.Need<MapGrid>().Width();
    // A group without a spawn tile starts at the headquarters, which is returned at once.
    TileIndex tile = match.Need<MapModel>().GetFirstEnemyBornIndex(front).value_or(headquarter);
    for (int steps = 0; steps < width * width; ++steps) {
        if (Vector2d::DistanceSqr(tile, headquarter) <= distance * distance) return tile;
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(flow.GetTargetDirection(tile, front));
    }
    return headquarter;
}

}  // namespace ScriptPlaces
