#include "view/hud/building/building_heads.h"

#include "engine/template/templates.h"
#include "sim/building/building_dao.h"
#include "view/building/buildings.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

BuildingHeads::BuildingHeads(Scope& scene) : _scene(scene), _buildings(scene.Need<Buildings>()) {}

void BuildingHeads::ResetAllBuildingHead() {
    for (auto& [tile, info] : _buildingHeadHolderDic) {
        if (info.head) info.head->ResetAll();
        info.expired = true;
    }
}

void BuildingHeads::ShowProductionBuffIconOnBuilding(const BuildingDao& building,
                                                     std::span<const std::string> resources, Fix ratio) {
    if (auto* head = GetBuildingHead(building)) head->ShowProductionBuffIcon(ratio, resources, false);
}

void BuildingHeads::ShowBuffIconOnBuilding(const BuildingDao& building, const ResourceKeyPair& gain) {
    if (auto* head = GetBuildingHead(building)) head->ShowBuffIcon(gain, false);
}

void BuildingHeads::ClearExpiredBuildingHead() {
    std::erase_if(_buildingHeadHolderDic, [](const auto& entry) {
        const BuildingHeadInfo& info = entry.second;
        if (info.expired && info.head) info.head->DestroySelf();
        return info.expired;
    });
}

void BuildingHeads::ClearAllBuildingHead() {
    ResetAllBuildingHead();
    ClearExpiredBuildingHead();
}

BuildingHeadHolder* BuildingHeads::GetBuildingHead(const BuildingDao& building) {
    const Building* shown = _buildings.Find(building.index);
    if (!shown) return nullptr;
    BuildingHeadInfo& info = _buildingHeadHolderDic[building.index];
    info.expired = false;
    if (!info.head) {
        Object& parent = FlyingIconHolder::In(_scene)->GetObject();
        info.head = _scene.Need<Templates>().Instantiate("building_head", parent)->Get<BuildingHeadHolder>();
        info.head->FollowTarget({*shown, shown->Position()}, {0, shown->Height(), 0});
    }
    return info.head.TryGet();
}
