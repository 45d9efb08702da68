#include "view/panels/choices/production_link_buildings.h"

#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"

void ProductionLinkBuildingsView::Init(int /*productionLinkId*/, std::string_view /*triggerBuilding*/,
                                       bool isLock) const {
    LockTab->SetActive(isLock);
}

void ProductionLinkBuildingItem::Init(std::string_view buildingKey, bool showLinkIcon) const {
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(buildingKey, false));
    NameText->SetText(buildingKey == "default" ? "???"
                                               : GetScope().Need<Localization>().GetBuildingNameByKey(buildingKey));
    LinkContainer->SetActive(showLinkIcon);
}
