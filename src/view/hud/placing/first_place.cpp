#include "view/hud/placing/first_place.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <vector>

#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/match/match_view.h"
#include "view/hud/placing/enemy_ways.h"
#include "view/map/tiles_around.h"

namespace {

constexpr int Reach = 8, LongReach = 14;

struct FirstPlace {
    TileIndex tile;
    int yield = 0, exp = 0;
    bool isInside = true;  // The place is inside the walls, or the search began outside them.
    bool isPoor = false;   // The building uses the land, and would yield next to nothing here.
    bool isSafe = true;    // No enemies are expected near the place.
};

bool LivesOffLand(const BuildingConfig& config) { return config.production_config.nr_catch != "none"; }

bool BelongsInTown(const BuildingConfig& config) {
    return !LivesOffLand(config) && config.building_type != BuildingTypeType::ATTACK &&
           config.building_type != BuildingTypeType::WALL;
}

bool IsPoor(const BuildingConfig& config, int yield) { return LivesOffLand(config) && yield <= 1; }

// Counts the goods that the building would produce in a day, and those that it would bring once.
int YieldAt(const MatchView& match, const BuildingConfig& config, TileIndex tile) {
    const Fix productivity = match.Read<BuildingWorth>().CalculateProductivityFactorByIndex(config, tile);
    int yield = 0;
    for (const ResourceKeyPairBuff& made :
         match.Read<ResourceController>().CalculateProductionIfBuilt(config, tile, productivity))
        yield += made.ToResourceKeyPair().count;
    for (const ResourceKeyPair& gift : config.res_config.resource_add_list)
        yield += Mathd::CeilToInt(productivity * gift.count);
    return yield;
}

bool DoesHarm(const MatchView& match, const BuildingConfig& config, TileIndex tile) {
    const auto& economy = match.Read<ResourceController>();
    const auto isHarm = [](const ProductionInfluence& influence) { return influence.ratio < Fix::One; };
    return std::ranges::any_of(economy.CalculateInfluencesOnIfBuilt(config, tile), isHarm) ||
           std::ranges::any_of(economy.CalculateInfluencesOfIfBuilt(config, tile), isHarm);
}

bool IsInsideWalls(const BuildingModel& town, TileIndex place) {
    const BuildingDao* hall = town.GetHeadquarter(LocalPlayer);
    if (!hall) return true;
    const TileIndex way = place - hall->index;
    const int steps = std::max(std::abs(way.x), std::abs(way.y));
    for (int step = 1; step < steps; ++step) {
        const float part = float(step) / float(steps);
        const TileIndex tile = {int(std::lrint(float(way.x) * part)), int(std::lrint(float(way.y) * part))};
        const BuildingDao* building = town.GetBuildingDaoByIndex(hall->index + tile);
        if (building && building->config->building_type == BuildingTypeType::WALL) return false;
    }
    return true;
}

std::optional<FirstPlace> FindBestWithin(int reach, const MatchView& match, const BuildingConfig& config,
                                         const EnemyWays& enemies, TileIndex middle) {
    const auto& rules = match.Read<PlacementRules>();
    const int64_t player = match.Read<MatchSetup>().localPlayerId;
    const auto& town = match.Read<BuildingModel>();
    const bool looksOutside = !IsInsideWalls(town, middle);
    std::vector<FirstPlace> places;
    for (const TileIndex tile : TilesAround(middle, reach)) {
        if (!rules.CanBuildingBuildAt(tile, config, player)) continue;
        const int yield = YieldAt(match, config, tile);
        places.push_back({.tile = tile,
                          .yield = yield,
                          .exp = match.Read<BuildingWorth>().GetNeighbourExp(config, tile).total,
                          .isInside = looksOutside || IsInsideWalls(town, tile),
                          .isPoor = IsPoor(config, yield),
                          .isSafe = !enemies.AreNear(tile)});
    }
    std::ranges::stable_sort(places, std::ranges::greater(),  // Among equal places the nearest stays first.
                             [](const FirstPlace& place) {
                                 return std::tuple(!place.isPoor, place.isSafe, place.yield, place.isInside, place.exp);
                             });
    const auto best = std::ranges::find_if(places, [&](const FirstPlace& place) {
        return rules.Examine(place.tile, config).CanBuild() && !DoesHarm(match, config, place.tile);
    });
    return best == places.end() ? std::nullopt : std::optional(*best);
}

// Moves the place step by step to a better one beside it, however far that leads.
std::optional<FirstPlace> GoOnWhileBetter(std::optional<FirstPlace> best, const MatchView& match,
                                          const BuildingConfig& config, const EnemyWays& enemies) {
    constexpr int Step = 2;
    while (best) {
        const std::optional<FirstPlace> beside = FindBestWithin(Step, match, config, enemies, best->tile);
        if (!beside || beside->yield <= best->yield || beside->isSafe < best->isSafe) break;
        best = beside;
    }
    return best;
}

}  // namespace

std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle) {
    const EnemyWays enemies(match);
    const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    if (hall && enemies.ComeOutNear(middle) && BelongsInTown(config)) {
        for (const int reach : {Reach, LongReach}) {
            const std::optional<FirstPlace> home = FindBestWithin(reach, match, config, enemies, hall->index);
            if (home && home->isSafe) return home->tile;
        }
    }
    std::optional<FirstPlace> best = FindBestWithin(Reach, match, config, enemies, middle);
    const bool isInDanger = best && !best->isSafe, livesOffLand = LivesOffLand(config);
    if (livesOffLand || isInDanger) {
        const std::optional<FirstPlace> far = FindBestWithin(LongReach, match, config, enemies, middle);
        if (far && (!best || (isInDanger && far->isSafe) || (livesOffLand && far->yield >= 2 * best->yield)))
            best = far;
    }
    if (best && livesOffLand && hall) {  // Also looks near the hall, where the land may yield more.
        const std::optional<FirstPlace> home = FindBestWithin(LongReach, match, config, enemies, hall->index);
        if (home && home->isSafe >= best->isSafe && home->yield >= 2 * best->yield) best = home;
    }
    best = GoOnWhileBetter(best, match, config, enemies);
    return best ? std::optional(best->tile) : std::nullopt;
}

bool IsPoorNextPlace(const MatchView& match, const BuildingConfig& config, TileIndex last, TileIndex next) {
    const int yield = YieldAt(match, config, next);
    return IsPoor(config, yield) || (LivesOffLand(config) && 2 * yield < YieldAt(match, config, last));
}

std::optional<TileIndex> FindHiddenGround(const MatchView& match, const BuildingConfig& config) {
    const auto& grid = match.Read<MapGrid>();
    const TileIndex hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
    const std::vector<TileIndex> tiles = TilesAround(hall, grid.Width());
    const auto ground = std::ranges::find_if(tiles, [&](TileIndex tile) {
        if (!grid.IsInside(tile) || grid.IsTileUnlocked(tile)) return false;
        const NrResourceConfig* resource = match.Read<MapModel>().GetNrConfigByIndex(tile);
        return resource && resource->key == config.production_config.nr_catch;
    });
    return ground == tiles.end() ? std::nullopt : std::optional(*ground);
}
