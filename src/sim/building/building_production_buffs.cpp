#include "sim/building/building_production_buffs.h"

#include <algorithm>

#include "sim/map/map_algorithms.h"

namespace {

// Whether the row lists this building type and this static resource as a pair.
bool IsForStatic(const BuildingProductionBuffConfig& buff, BuildingTypeType building, const std::string& resource) {
    const size_t count = std::min(buff.limit_building_type_list.size(), buff.limit_resource_list.size());
    for (size_t entry = 0; entry < count; ++entry) {
        if (buff.limit_building_type_list[entry] == building && buff.limit_resource_list[entry] == resource)
            return true;
    }
    return false;
}

bool Gives(const BuildingConfig& building, const std::string& resource) {
    return std::ranges::count(building.production_config.production_add_list, resource, &ResourceKeyPair::key) > 0 ||
           std::ranges::count(building.res_config.resource_add_list, resource, &ResourceKeyPair::key) > 0;
}

}  // namespace

BuildingProductionBuffs::BuildingProductionBuffs(const BuildingModel& buildings, const GameBuffController& buffs,
                                                 const MatchTables& tables)
    : _buildings(buildings), _buffs(buffs), _tables(tables), _resources(tables.Of(LocalPlayer).Get<ResourceConfig>()) {
    for (const BuildingDao* building : buildings.GetBuildingList()) {
        if (building->working) std::ranges::copy(SourcesOf(*building, buffs, tables), std::back_inserter(_sources));
    }
}

std::vector<BuildingProductionBuffs::Source> BuildingProductionBuffs::SourcesOf(const BuildingDao& building,
                                                                                const GameBuffController& buffs,
                                                                                const MatchTables& tables) {
    std::vector<Source> sources;
    const BuildingPropertyConfig& property = building.config->property_config;
    if (property.buff_width <= Fix::Zero || property.building_buffs.empty()) return sources;
    const BuildingTypeType type = building.config->building_type;
    const GlobalBuffData& owner = buffs.GetGlobalBuffData(building.player_id);
    if (owner.IsDeBuffRemoved(type)) return sources;

    const Fix reach = property.buff_width * Fix::Half;
    const auto& rows = tables.Of(building.player_id).Get<BuildingProductionBuffConfig>();
    for (int id : property.building_buffs) {
        const BuildingProductionBuffConfig* buff = rows.At(id);
        if (!buff) continue;
        const Fix ratio = buff->buff_ratio * owner.GetBuildingProductionBuffRatio(type);
        sources.push_back({building.index, reach, &building, buff, ratio});
    }
    return sources;
}

bool BuildingProductionBuffs::Source::Reaches(TileIndex tile, int64_t playerId) const {
    return MapAlgorithms::IsTwoBuildingInRange(index, tile, reach) && building->BelongToSamePlayer(playerId);
}

Fix BuildingProductionBuffs::GetProductionRatio(const BuildingConfig& building, TileIndex index,
                                                int64_t playerId) const {
    Fix ratio = 1;
    for (const Source& source : _sources) {
        if (source.Reaches(index, playerId) && source.buff->HaveImpactOnDynamicOnly(building)) ratio *= source.ratio;
    }
    return ratio;
}

std::vector<ResourceKeyPair> BuildingProductionBuffs::GetStaticGains(const BuildingConfig& building, TileIndex index,
                                                                     int64_t playerId,
                                                                     const std::vector<ResourceKeyPair>& given) const {
    std::vector<ResourceKeyPair> gains;
    for (const ResourceKeyPair& gift : given) {
        const ResourceConfig* resource = _resources.Find(gift.key);
        if (!resource || !resource->is_static) continue;
        int gain = 0;
        for (const Source& source : _sources) {
            if (source.index == index || !source.Reaches(index, playerId)) continue;
            if (!IsForStatic(*source.buff, building.building_type, gift.key)) continue;
            gain += Mathd::CeilToInt(source.ratio * gift.count) - gift.count;
        }
        if (gain != 0) gains.push_back({gift.key, gain});
    }
    return gains;
}

std::vector<ProductionInfluence> BuildingProductionBuffs::GetInfluencesOn(const BuildingDao& planned) const {
    using enum BuildingStateType;
    std::vector<ProductionInfluence> influences;
    for (const BuildingDao* building : _buildings.GetBuildingList()) {
        const bool comes = building->building_state == BUILDING || building->building_state == REBUILDING;
        if (building->working || comes) AddInfluence(influences, building->index, *building, planned);
    }
    return influences;
}

std::vector<ProductionInfluence> BuildingProductionBuffs::GetInfluencesOf(const BuildingDao& planned) const {
    std::vector<ProductionInfluence> influences;
    for (const BuildingDao* building : _buildings.GetBuildingList())
        AddInfluence(influences, building->index, planned, *building);
    return influences;
}

void BuildingProductionBuffs::AddInfluence(std::vector<ProductionInfluence>& influences, TileIndex other,
                                           const BuildingDao& from, const BuildingDao& to) const {
    ProductionInfluence influence = {.building = other};
    for (const Source& source : SourcesOf(from, _buffs, _tables)) {
        if (!source.Reaches(to.index, to.player_id) || !source.buff->HaveImpactOn(*to.config)) continue;
        influence.ratio *= source.ratio;
        for (const std::string& resource : source.buff->limit_resource_list) {
            if (Gives(*to.config, resource) && !std::ranges::count(influence.resources, resource))
                influence.resources.push_back(resource);
        }
    }
    if (influence.ratio != Fix::One) influences.push_back(std::move(influence));
}
