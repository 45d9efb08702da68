#include "sim/building/building_worth.h"

namespace {

ResourceKeyPairDelta& LineOf(std::vector<ResourceKeyPairDelta>& lines, const std::string& key, bool isPerHour) {
    const auto line = std::ranges::find(lines, key, &ResourceKeyPairDelta::key);
    if (line != lines.end()) return *line;
    return lines.emplace_back(ResourceKeyPairDelta{.key = key, .isPerHour = isPerHour});
}

}  // namespace

BuildingWorth::BuildingWorth(Scope& match)
    : _land(match.Need<MapModel>()),
      _neighbourRules(match.Need<Configurator>().Get<BuffConfig>()),
      _buffs(match.Need<GameBuffController>()),
      _buildings(match.Need<BuildingModel>()),
      _economy(match.Need<ResourceController>()) {}

Fix BuildingWorth::CalculateProductivityFactorByIndex(const BuildingConfig& config, TileIndex index) const {
    const BuildingProductionConfig& production = config.production_config;
    if (production.nr_catch == "none") return 1;
    const int covered = production.nr_catch == "productivity"
                            ? _land.GetLandProductivityTotal(index, production.cover_width)
                            : _land.GetLandNrResourceCount(index, production.cover_width, production.nr_catch);
    return production.productivity_factor * covered;
}

std::vector<ResourceKeyPair> BuildingWorth::GetBuildingCost(const BuildingConfig& config) const {
    return config.res_config.RealResourceMinusList(_buffs.GetGlobalBuffData().BuildingResourceCostRateDictionary);
}

std::optional<ResourceCost> BuildingWorth::GetBuildingUpgradeCostResource(const BuildingDao& building) const {
    const BuildingConfig* next = _buildings.GetBuildingNextConfig(building);
    if (!next) return std::nullopt;
    ResourceCost cost;
    AddResources(cost.resources, GetBuildingCost(*next));
    AddResources(cost.resources, GetBuildingCost(*building.config), -1);
    AddResources(cost.upkeep, next->production_config.production_mines_list);
    AddResources(cost.upkeep, building.config->production_config.production_mines_list, -1);
    return cost;
}

std::vector<ResourceKeyPairDelta> BuildingWorth::GetBuildingUpgradeProfit(
    const std::vector<const BuildingDao*>& buildings) const {
    std::vector<ResourceKeyPairDelta> held, made;
    for (const BuildingDao* building : buildings) {
        const BuildingConfig* next = _buildings.GetBuildingNextConfig(*building);
        if (!next) continue;
        const TileIndex index = building->index;
        const Fix productivity = CalculateProductivityFactorByIndex(*next, index);

        // An upgrade takes back only the static resources that the present level has given.
        for (const ResourceKeyPair& gift : _economy.GetHeldResources(*building))
            LineOf(held, gift.key, false).beforeCount += gift.count;
        std::vector<ResourceKeyPair> gifts = next->res_config.resource_add_list;
        for (ResourceKeyPair& gift : gifts) {
            const Fix rate = _buffs.GetGlobalBuffData().GetStaticResourceRatio(gift.key);
            gift.count = Mathd::CeilToInt(productivity * gift.count * rate);
        }
        AddResources(gifts, _economy.CalculateBuffResourceModificationListIfBuilt(*next, index, gifts));
        for (const ResourceKeyPair& gift : gifts) LineOf(held, gift.key, false).deltaChange += gift.count;

        for (const ResourceKeyPairBuff& entry : _economy.GetBuildingProductionList(index)) {
            if (entry.count > 0) LineOf(made, entry.key, true).beforeCount += entry.ToResourceKeyPair().count;
        }
        for (const ResourceKeyPairBuff& entry : _economy.CalculateProductionIfBuilt(*next, index, productivity))
            LineOf(made, entry.key, true).deltaChange += entry.ToResourceKeyPair().count;
    }

    std::vector<ResourceKeyPairDelta> profit;
    for (const auto* lines : {&held, &made}) {
        for (ResourceKeyPairDelta line : *lines) {
            line.deltaChange -= line.beforeCount;
            if (line.isPerHour ? line.deltaChange > 0 : line.deltaChange != 0) profit.push_back(line);
        }
    }
    return profit;
}

int BuildingWorth::CalculateBuildingAddExp(const BuildingConfig& config, TileIndex index) const {
    return Mathd::CeilToInt(CalculateProductivityFactorByIndex(config, index) * config.property_config.gain_exp);
}

int BuildingWorth::CalculateBuildingBorderingAddExp(const BuildingDao& building) const {
    int exp = 0;
    for (const BuildingDao* other : _buildings.GetBuildingList()) {
        if (other->building_state <= BuildingStateType::BUILDING) continue;
        const auto [own, ofNeighbour] = GetSharedExp(*building.config, building.index, *other);
        exp += own + ofNeighbour;
    }
    return exp;
}

BuildingWorth::NeighbourExp BuildingWorth::GetNeighbourExp(const BuildingConfig& config, TileIndex index) const {
    NeighbourExp exp;
    for (const BuildingDao* other : _buildings.GetBuildingList()) {
        const auto [own, ofNeighbour] = GetSharedExp(config, index, *other);
        exp.total += own + ofNeighbour;
        if (ofNeighbour != 0) exp.ofNeighbours.emplace_back(other->index, ofNeighbour);
    }
    return exp;
}

BuildingWorth::SharedExp BuildingWorth::GetSharedExp(const BuildingConfig& config, TileIndex index,
                                                     const BuildingDao& other) const {
    SharedExp exp;
    const BuildingTypeType type = other.config->building_type;
    if (!MapAlgorithms::IsTwoBuildingNeighbor(index, other.index, config.width, other.config->width,
                                              type == config.building_type))
        return exp;
    for (const BuffConfig& rule : _neighbourRules) {
        const bool isFrom = rule.from_type == config.building_type || rule.from_building == config.id;
        const bool isTo = rule.to_type == config.building_type || rule.to_building == config.id;
        if (isFrom && rule.to_type == type) exp.own += rule.gain_exp;
        if (isTo && rule.from_type == type) exp.ofNeighbour += rule.gain_exp;
    }
    return exp;
}

std::optional<BuildingWorth::Yield> BuildingWorth::GetYieldOfPlace(const BuildingConfig& config,
                                                                   TileIndex index) const {
    if (config.production_config.nr_catch == "none") return std::nullopt;
    const Fix productivity = CalculateProductivityFactorByIndex(config, index);
    const std::vector<ResourceKeyPair>& gifts = config.res_config.resource_add_list;
    if (config.production_config.production_add_list.size() == 1) {
        const ResourceKeyPairBuff made = _economy.CalculateProductionIfBuilt(config, index, productivity).front();
        return Yield{.resource = made.key, .count = made.count, .isDaily = true};
    }
    if (gifts.size() != 1) return std::nullopt;
    const auto& [key, count] = gifts.front();
    const int plain = Mathd::CeilToInt(productivity * count);
    const Fix rate = _buffs.GetGlobalBuffData().GetStaticResourceRatio(key);
    return Yield{.resource = key, .count = plain, .byBuffs = Mathd::CeilToInt(productivity * count * rate) - plain};
}
