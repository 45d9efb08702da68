#include "view/hud/building/building_info_production_content.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "sim/building/resource_controller.h"
#include "sim/match/match_view.h"

void BuildingInfoProductionContent::InitOrUpdate(const BuildingDao& building) {
    for (const auto& [key, item] : _resourceItemDic) item->GetObject().SetActive(false);
    std::vector<ResourceKeyPair> held;
    AddResources(held, building.real_resource_add_list);
    AddResources(held, building.buff_resource_modification_list);
    if (!building.working) held.clear();  // A ruin has lost its people.
    for (const ResourceKeyPair& resource : held) Show(resource, false);

    const auto& economy = GetScope().Need<MatchView>().Read<ResourceController>();
    for (const ResourceKeyPairBuff& made : economy.GetBuildingProductionList(building.index)) {
        if (const ResourceKeyPair resource = made.ToResourceKeyPair(); resource.count >= 1) Show(resource, true);
    }
    GetObject().SetActive(std::ranges::any_of(
        _resourceItemDic, [](const auto& item) { return item.second->GetObject().IsActiveItself(); }));
}

void BuildingInfoProductionContent::Show(const ResourceKeyPair& resource, bool isPerDay) {
    Ref<BuildingResourceItem>& item = _resourceItemDic[{resource.key, isPerDay}];
    const std::string amount = std::to_string(resource.count);
    if (item) {
        item->SetText(amount, isPerDay);
    } else {
        const Ref<Object> made = GetScope().Need<Templates>().Instantiate("building_resource_item", *resHolder);
        item = made->Get<BuildingResourceItem>();
        item->UpdateData(resource.key, amount, BuildingResourceItem::ItemStyle::provide, isPerDay);
    }
    item->GetObject().SetActive(true);
}
