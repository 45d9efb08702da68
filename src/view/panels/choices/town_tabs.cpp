#include "view/panels/choices/town_tabs.h"

#include <algorithm>

#include "engine/text/rich_text.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/guide/guide_mark.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"

// Resources

void LevelUpTabResources::OnInit(const LevelUpSelection& selection) {
    _resourceList = std::get<LevelUpSelectionInfoAddResourcesDao>(selection).resourceList;
    std::string lines;
    for (const ResourceKeyPair& gift : _resourceList)
        lines += Miscs::ToSpriteName(gift.key) + " +" + std::to_string(gift.count) + '\n';
    if (!lines.empty()) lines.pop_back();
    resText->SetText(lines);
}

std::string LevelUpTabResources::GetSelectedIntro() const {
    const Descriptions descriptions(GetScope());
    std::string gifts;
    for (const ResourceKeyPair& gift : _resourceList)
        gifts += descriptions.GetResourceNameWithIconByKey(gift.key) + "×" + std::to_string(gift.count) + ' ';
    return GetScope().Need<Localization>().Translate("获得资源奖励：") + gifts;
}

// Buildings

void LevelUpTabBuilding::Show(std::span<const std::string> buildings) {
    _key = buildings.empty() ? "" : buildings.front();
    buildingIcon->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(_key, false));
    TitleText->SetKey("building_name_" + _key);
    levelText->SetText(Descriptions(GetScope()).GetLevelStarsByBuildingKey(_key));

    std::vector<std::string> made;
    const auto add = [&](const std::vector<ResourceKeyPair>& resources) {
        for (const ResourceKeyPair& resource : resources) {
            if (std::ranges::count(made, resource.key) == 0) made.push_back(resource.key);
        }
    };
    for (const std::string& key : buildings) {
        const BuildingConfig* building = GetMatch().Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
        if (!building) continue;
        add(building->res_config.resource_add_list);
        add(building->production_config.production_add_list);
    }
    std::string sprites;
    for (const std::string& key : made) sprites += Miscs::ToSpriteName(key);
    resText->SetText(sprites);
}

std::string LevelUpTabBuilding::GetSelectedIntro() const {
    const auto& texts = GetScope().Need<Localization>();
    return texts.GetBuildingIntroByKey(_key) + "\n\n" + Miscs::SetSizePercent(texts.GetBuildingRoastByKey(_key), 80);
}

void LevelUpTabLab::OnInit(const LevelUpSelection& selection) {
    const int id = std::get<LevelUpSelectionInfoUnlockBuildingDao>(selection).lab_item_id;
    const LabItemConfig& discovery = *GetMatch().Read<LabModel>().GetLabItemConfigByIndex(id);
    GuideMarkUtil::AddGuideMarkByKey(GetObject(), "lab." + discovery.key);
    Show(discovery.unlock_buildings);
}

void LevelUpTabAddBuildingCount::OnInit(const LevelUpSelection& selection) {
    const std::string& key = std::get<LevelUpSelectionInfoAddBuildingCountDao>(selection).duplicate_item_key;
    Show({&key, 1});
}
