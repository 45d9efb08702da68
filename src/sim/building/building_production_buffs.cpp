#include "sim/building/building_production_buffs.h"

#include <algorithm>

#include "sim/map/map_algorithms.h"

namespace {

// For static resources the two lists count entry by entry.
bool IsForStatic(const BuildingProductionBuffConfig& buff, BuildingTypeType building, const std::string& resource) {
    const size_t count = std::min(buff.limit_building_type_list.size(), buff.limit_resource_list.size());
    for (size_t entry = 0; entry < count; ++entry) {
        if (buff.limit_building_type_list[entry] == building && buff.limit_resource_list[entry] == resource)
            return true;
    }
    return false;
}

}  // namespace

BuildingProductionBuffs::BuildingProductionBuffs(const BuildingModel& buildings, const GameBuffController& buffs,
                                                 const MatchTables& tables)
    : _resources(tables.Of(LocalPlayer).Get<ResourceConfig>()) {
    for (const BuildingDao* building : buildings.GetBuildingList()) {
        const BuildingPropertyConfig& property = building->config->property_config;
        if (!building->working || property.buff_width <= Fix::Zero || property.building_buffs.empty()) continue;
        const BuildingTypeType type = building->config->building_type;
        const GlobalBuffData& owner = buffs.GetGlobalBuffData(building->player_id);
        if (owner.IsDeBuffRemoved(type)) continue;

        const Fix reach = property.buff_width * Fix::Half;
        const auto& rows = tables.Of(building->player_id).Get<BuildingProductionBuffConfig>();
        for (int id : property.building_buffs) {
            const BuildingProductionBuffConfig* buff = rows.At(id);
            if (!buff) continue;
            const Fix ratio = buff->buff_ratio * owner.GetBuildingProductionBuffRatio(type);
            _sources.push_back({building->index, reach, building, buff, ratio});
        }
    }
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
