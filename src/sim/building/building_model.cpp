#include "sim/building/building_model.h"

#include "engine/base/log.h"

BuildingModel::BuildingModel(Scope& match) : ModelBasic(match, "save.json", "building_model") {
    const auto& tables = match.Need<MatchTables>();
    std::erase_if(_dao.building_dao_list, [&](const std::shared_ptr<BuildingDao>& building) {
        building->config = tables.Of(building->player_id).Get<BuildingConfig>().At(building->config_id);
        if (!building->config) LogError("No such building any more: {}", building->config_id);
        return !building->config;
    });
    for (const auto& building : GetBuildingList()) _byIndex[building->index] = building.get();
}

BuildingDao* BuildingModel::GetBuildingDaoByIndex(TileIndex index) const {
    const auto building = _byIndex.find(index);
    return building == _byIndex.end() ? nullptr : building->second;
}

BuildingDao* BuildingModel::AddBuildingByConfig(const BuildingConfig& config, int64_t playerId, TileIndex index) {
    if (GetBuildingDaoByIndex(index)) return nullptr;
    auto building = std::make_shared<BuildingDao>();
    building->player_id = playerId;
    building->index = index;
    building->config_id = config.id;
    building->config = &config;
    _byIndex[index] = building.get();
    return _dao.building_dao_list.emplace_back(std::move(building)).get();
}

void BuildingModel::RemoveBuildingByDao(const BuildingDao& building) {
    _byIndex.erase(building.index);
    std::erase_if(_dao.building_dao_list, [&](const auto& other) { return other.get() == &building; });
}

void BuildingModel::OnSyncSave() {
    MarkDirtyData();  // The records change in many places, and in nearly every tick.
    ModelBasic::OnSyncSave();
}
