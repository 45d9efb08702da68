#include "view/hud/placing/building_menu.h"

#include <algorithm>

#include "sim/core/data_util.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/progress_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/shortage_text.h"

namespace {

constexpr std::string_view UnlistedCategory = "no_build", AllCategories = "all";

std::string NoteOf(const BuildingConfig& building) { return "NEW_BUILDING_" + building.key; }

}  // namespace

BuildingMenu::BuildingMenu(Scope& scene) : _scene(scene), _match(scene.Need<MatchView>()) {
    scene.Need<EventBus>().Listen<ON_UNLOCK_LAB_ITEM>(
        *this, [this](const OnUnlockLabItemArg& discovery) { MarkNew(discovery.id); });
}

std::vector<const BuildingConfig*> BuildingMenu::AllBuildings() const {
    std::vector<std::string_view> categories;
    std::vector<const BuildingConfig*> buildings;
    for (const BuildingConfig& building : _match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>()) {
        if (!std::ranges::count(categories, building.category_key)) categories.push_back(building.category_key);
        if (building.show_in_ui && building.category_key != UnlistedCategory) buildings.push_back(&building);
    }
    std::ranges::sort(buildings, {}, [&](const BuildingConfig* building) {
        return std::pair(std::ranges::find(categories, building->category_key), building->id);
    });
    return buildings;
}

bool BuildingMenu::IsAllowed(const BuildingConfig& building) const {
    return _match.Requests().GetBuildingLeftCount(building) != 0;
}

std::vector<std::string> BuildingMenu::GetCategories() const {
    std::vector<std::string> categories;
    for (const BuildingConfig* building : AllBuildings()) {
        if (!IsAllowed(*building) || !_match.Read<LabModel>().IsBuildingUnlocked(building->key)) continue;
        if (categories.empty()) categories.emplace_back(AllCategories);
        if (categories.back() != building->category_key) categories.push_back(building->category_key);
    }
    return categories;
}

std::vector<const BuildingConfig*> BuildingMenu::GetBuildings(std::string_view category) const {
    std::vector<const BuildingConfig*> buildings = AllBuildings();
    std::erase_if(buildings, [&](const BuildingConfig* building) {
        const bool isUnlocked = _match.Read<LabModel>().IsBuildingUnlocked(building->key) ||
                                _match.Requests().CountFreeBuildings(*building) > 0;
        return !isUnlocked || !IsAllowed(*building) ||
               (category != AllCategories && building->category_key != category);
    });
    return buildings;
}

void BuildingMenu::MarkNew(int labItem) {
    const LabItemConfig* discovery = _match.Read<LabModel>().GetLabItemConfigByIndex(labItem);
    if (!discovery) return;
    const auto& buildings = _match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>();
    for (const std::string& key : discovery->unlock_buildings) {
        if (const BuildingConfig* building = buildings.Find(key)) _match.Notes().SetIntegerByKey(NoteOf(*building), 1);
    }
}

std::string BuildingMenu::WhyNot(const BuildingConfig& building) const {
    const auto& texts = _scene.Need<Localization>();
    if (!_scene.Get<GuideSystem>().CanBuild(building.key)) return texts.Translate("暂时无法建造该建筑");
    if (_match.Requests().IsBuildingCanBuildDetailed(building)) return "";
    if (!IsAllowed(building)) return texts.Translate("无可用建造次数");
    if (!_match.Requests().HasTowerInStock(building)) return texts.Translate("这种防御塔还没备好");
    const std::string shortage = ShortageText(_scene, _match.Requests().GetShortage(building));
    return shortage.empty() ? texts.Translate("无法建造") : shortage;
}

bool BuildingMenu::IsBuildingTabNew(const BuildingConfig& building) const {
    return _match.Read<DataUtil>().GetIntegerByKey(NoteOf(building), 0) != 0;
}

void BuildingMenu::OnClickBuildingTab(const BuildingConfig& building) {
    if (IsBuildingTabNew(building)) _match.Notes().SetIntegerByKey(NoteOf(building), 0);
}
