#include "view/hud/placing/first_place.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <vector>

#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/match/match_view.h"
#include "view/map/tiles_around.h"

namespace {

constexpr int Reach = 8, LongReach = 14;

struct FirstPlace {
    TileIndex tile;
    int yield = 0, exp = 0;
    bool isInside = true;  // The walls, if the player looks inside them.
};

// In a day, or once and for all.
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

// The hall sees it over no wall.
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
                                         TileIndex middle) {
    const auto& rules = match.Read<PlacementRules>();
    const int64_t player = match.Read<MatchSetup>().localPlayerId;
    const auto& town = match.Read<BuildingModel>();
    const bool looksOutside = !IsInsideWalls(town, middle);
    std::vector<FirstPlace> places;
    for (const TileIndex tile : TilesAround(middle, reach)) {
        if (!rules.CanBuildingBuildAt(tile, config, player)) continue;
        places.push_back({.tile = tile,
                          .yield = YieldAt(match, config, tile),
                          .exp = match.Read<BuildingWorth>().GetNeighbourExp(config, tile).total,
                          .isInside = looksOutside || IsInsideWalls(town, tile)});
    }
    std::ranges::stable_sort(
        places, std::ranges::greater(),  // Of equal ones the nearest stays first.
        [](const FirstPlace& place) { return std::tuple(place.yield, place.isInside, place.exp); });
    const auto best = std::ranges::find_if(places, [&](const FirstPlace& place) {
        return rules.Examine(place.tile, config).CanBuild() && !DoesHarm(match, config, place.tile);
    });
    return best == places.end() ? std::nullopt : std::optional(*best);
}

// At the rim of the reach the land may go on getting better.
std::optional<FirstPlace> GoOnWhileBetter(std::optional<FirstPlace> best, const MatchView& match,
                                          const BuildingConfig& config) {
    constexpr int Step = 2;
    while (best) {
        const std::optional<FirstPlace> beside = FindBestWithin(Step, match, config, best->tile);
        if (!beside || beside->yield <= best->yield) break;
        best = beside;
    }
    return best;
}

}  // namespace

std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle) {
    std::optional<FirstPlace> best = FindBestWithin(Reach, match, config, middle);
    if (config.production_config.nr_catch != "none") {
        const std::optional<FirstPlace> far = FindBestWithin(LongReach, match, config, middle);
        if (far && (!best || far->yield >= 2 * best->yield)) best = far;
    }
    best = GoOnWhileBetter(best, match, config);
    return best ? std::optional(best->tile) : std::nullopt;
}

bool IsPoorPlace(const MatchView& match, const BuildingConfig& config, TileIndex place) {
    return config.production_config.nr_catch != "none" && YieldAt(match, config, place) <= 1;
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
