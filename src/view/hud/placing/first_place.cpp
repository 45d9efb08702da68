#include "view/hud/placing/first_place.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/match/match_view.h"
#include "view/map/tiles_around.h"

namespace {

constexpr int Reach = 8;

struct FirstPlace {
    TileIndex tile;
    int yield = 0, exp = 0;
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

}  // namespace

std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle) {
    const auto& rules = match.Read<PlacementRules>();
    const int64_t player = match.Read<MatchSetup>().localPlayerId;
    std::vector<FirstPlace> places;
    for (const TileIndex tile : TilesAround(middle, Reach)) {
        if (!rules.CanBuildingBuildAt(tile, config, player)) continue;
        places.push_back({.tile = tile,
                          .yield = YieldAt(match, config, tile),
                          .exp = match.Read<BuildingWorth>().GetNeighbourExp(config, tile).total});
    }
    std::ranges::stable_sort(places, std::ranges::greater(),  // Of equal ones the nearest stays first.
                             [](const FirstPlace& place) { return std::pair(place.yield, place.exp); });
    const auto best = std::ranges::find_if(places, [&](const FirstPlace& place) {
        return rules.Examine(place.tile, config).CanBuild() && !DoesHarm(match, config, place.tile);
    });
    return best == places.end() ? std::nullopt : std::optional(best->tile);
}
