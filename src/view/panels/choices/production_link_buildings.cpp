#include "view/panels/choices/production_link_buildings.h"

#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/resources/prefab_manager.h"

void ProductionLinkBuildingsView::Init(int productionLinkId, std::string_view triggerBuilding) const {
    const auto& match = GetScope().Need<MatchView>();
    const auto* link = match.Read<MatchTables>().Of(LocalPlayer).Get<ProductionLinkConfig>().At(productionLinkId);
    bool areKnown = true;
    for (const std::string& building : link->building_key_list) {
        const bool isKnown = building == triggerBuilding || match.Read<LabModel>().IsBuildingUnlocked(building);
        areKnown &= isKnown;
        GetScope()
            .Need<Templates>()
            .Instantiate("production_link_building_item", *ItemHolder)
            ->Get<ProductionLinkBuildingItem>()
            ->Init(isKnown ? std::string_view(building) : "default", &building != &link->building_key_list.back());
    }
    LockTab->SetActive(!areKnown);
}

void ProductionLinkBuildingItem::Init(std::string_view buildingKey, bool showLinkIcon) const {
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(buildingKey, false));
    NameText->SetText(buildingKey == "default" ? "???"
                                               : GetScope().Need<Localization>().GetBuildingNameByKey(buildingKey));
    LinkContainer->SetActive(showLinkIcon);
}
