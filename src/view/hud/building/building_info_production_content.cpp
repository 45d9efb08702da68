#include "view/hud/building/building_info_production_content.h"

#include "sim/building/resource_controller.h"
#include "sim/match/match_view.h"

void BuildingInfoProductionContent::InitOrUpdate(const BuildingDao& building) {
    std::vector<ShownResource> shown;
    const auto add = [&shown](const ResourceKeyPair& resource, bool isPerDay) {
        shown.push_back(
            {resource.key, std::to_string(resource.count), BuildingResourceItem::ItemStyle::provide, isPerDay});
    };
    std::vector<ResourceKeyPair> held;
    AddResources(held, building.real_resource_add_list);
    AddResources(held, building.buff_resource_modification_list);
    if (!building.working) held.clear();
    for (const ResourceKeyPair& resource : held) add(resource, false);

    const auto& economy = GetScope().Need<MatchView>().Read<ResourceController>();
    for (const ResourceKeyPairBuff& made : economy.GetBuildingProductionList(building.index)) {
        if (const ResourceKeyPair resource = made.ToResourceKeyPair(); resource.count >= 1) add(resource, true);
    }
    _items.Show(*resHolder, shown);
    GetObject().SetActive(!shown.empty());
}
