#include "view/panels/choices/town_tabs.h"

#include <algorithm>

#include "engine/text/rich_text.h"
#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/guide/guide_mark.h"
#include "view/guide/guide_system.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/building_gains.h"
#include "view/texts/descriptions.h"
#include "view/texts/gift_text.h"

namespace {

void ShowLine(Label& line, const std::string& text) {
    line.SetText(text);
    line.GetObject().Parent()->SetActive(!text.empty());
}

}  // namespace

void LevelUpTabResources::OnInit(const LevelUpSelection& selection) {
    _resourceList = std::get<LevelUpSelectionInfoAddResourcesDao>(selection).resourceList;
}

void LevelUpTabResources::Refresh() {
    LevelUpTabBase::Refresh();
    std::string lines;
    for (const ResourceKeyPair& gift : _resourceList)
        lines += Miscs::ToSpriteName(gift.key) + ' ' + DescribeGift(GetScope(), gift, "+", "\n") + '\n';
    if (!lines.empty()) lines.pop_back();
    resText->SetText(lines);
    const auto fits = [this](const ResourceKeyPair& gift) { return GetFittingAmount(GetScope(), gift) > 0; };
    band->SetThemeColor(std::ranges::any_of(_resourceList, fits) ? "progress" : "quality_1");  // Blue if no gift fits.
}

std::string LevelUpTabResources::GetSelectedIntro() const {
    const Descriptions descriptions(GetScope());
    std::string gifts;
    for (const ResourceKeyPair& gift : _resourceList)
        gifts += descriptions.GetResourceNameWithIconByKey(gift.key) + ' ' + DescribeGift(GetScope(), gift, "×") + ' ';
    return GetScope().Need<Localization>().Translate("获得资源奖励：") + gifts;
}

void LevelUpTabBuilding::Show(std::span<const std::string> buildings) {
    _key = buildings.empty() ? "" : buildings.front();
    buildingIcon->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(_key, false));
    TitleText->SetKey("building_name_" + _key);
    levelText->SetText(Descriptions(GetScope()).GetLevelStarsByBuildingKey(_key));

    const auto& texts = GetScope().Need<Localization>();
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    for (const std::string& key : buildings) {
        const BuildingConfig* building = tables.Get<BuildingConfig>().Find(key);
        if (!building) continue;
        const auto [takes, brings, room, effects] = DescribeFigures(GetScope(), *building);
        const BuildingConfig* before = GetLevelBefore(tables, *building);
        if (key == _key) {
            // A headquarters raises the capacity of many resources. The card sums that up as "More room".
            const bool isHall = building->building_type == BuildingTypeType::HEADQUARTER;
            const std::string ownRoom = isHall ? texts.GetLocalizedStr("level_up_more_room") : room;
            ShowLine(*costText, takes);
            std::string gains = ownRoom.empty() ? brings : brings + "  " + ownRoom;
            if (!before && !effects.empty())  // Not for upgrades: the building may already have weaker effects.
                gains += (gains.empty() ? "" : "\n") + effects;
            ShowLine(*resText, gains);
        }
        _figures += Miscs::SetBold(texts.GetBuildingNameByKey(key)) + '\n';
        if (!building->show_in_ui && before)
            _figures += texts.GetLocalizedStr("level_up_upgrade_of", {texts.GetBuildingNameByKey(before->key)}) + '\n';
        if (!takes.empty()) _figures += texts.GetLocalizedStr("building_intro_cost") + ' ' + takes + '\n';
        if (!brings.empty()) _figures += texts.GetLocalizedStr("building_intro_gain") + ' ' + brings + '\n';
        if (!room.empty()) _figures += room + '\n';
        if (!effects.empty()) _figures += texts.GetLocalizedStr("building_intro_panel_buff") + '\n' + effects + '\n';
        _figures += '\n';
    }
}

std::string LevelUpTabBuilding::GetSelectedIntro() const {
    const auto& texts = GetScope().Need<Localization>();
    return _figures + texts.GetBuildingIntroByKey(_key) + "\n\n" +
           Miscs::SetSizePercent(texts.GetBuildingRoastByKey(_key), 80);
}

void LevelUpTabLab::OnInit(const LevelUpSelection& selection) {
    const int id = std::get<LevelUpSelectionInfoUnlockBuildingDao>(selection).lab_item_id;
    const LabItemConfig& discovery = *GetMatch().Read<LabModel>().GetLabItemConfigByIndex(id);
    GuideMarkUtil::AddGuideMarkByKey(GetObject(), "lab." + discovery.key);
    Show(discovery.unlock_buildings);
    hallHint->SetActive(GetScope().Get<GuideSystem>().CanUpgradeBuilding() && LeadsToGreaterHall(discovery));
}

bool LevelUpTabLab::LeadsToGreaterHall(const LabItemConfig& discovery) const {
    const auto& town = GetMatch().Read<BuildingModel>();
    const BuildingDao* hall = town.GetHeadquarter(LocalPlayer);
    const BuildingConfig* greater = hall ? town.GetBuildingNextConfig(*hall) : nullptr;
    return greater && std::ranges::count(GetMatch().Read<LabModel>().GetNextStepsTo(greater->key), &discovery) > 0;
}

void LevelUpTabAddBuildingCount::OnInit(const LevelUpSelection& selection) {
    const std::string& key = std::get<LevelUpSelectionInfoAddBuildingCountDao>(selection).duplicate_item_key;
    Show({&key, 1});
    const Descriptions descriptions(GetScope());
    levelText->SetText(descriptions.GetLevelStarsByBuildingKey(key) +
                       descriptions.GetProductionLinkInfoByBuildingKey(key, false));
    permission->SetActive(CheckUnlockable().empty());
}
