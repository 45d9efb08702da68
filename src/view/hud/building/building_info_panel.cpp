#include "view/hud/building/building_info_panel.h"

#include <fmt/format.h>

#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/timers/match_timers.h"

void BuildingInfoPanel::InitByBuildingDao(TileIndex building) {
    _building = building;
    UpdateAllContents();
    GetScope().Need<MatchTimers>().StartTimer(
        *this, Fix(updateInterval), [this] { UpdateAllContents(); }, true);
}

void BuildingInfoPanel::UpdateAllContents() {
    using enum BuildingStateType;
    const auto& match = GetScope().Need<MatchView>();
    const BuildingDao* building = match.Read<BuildingModel>().GetBuildingDaoByIndex(_building);
    if (!building) return Close();
    const auto& texts = GetScope().Need<Localization>();
    const std::string& key = building->config->key;
    const DefenceTowerDao* tower = match.Read<SoldierController>().GetDefenceTowerDaoByKey(key, building->player_id);
    const auto& setup = match.Read<MatchSetup>();
    std::string intro = texts.GetBuildingIntroByKey(key);
    if (!setup.IsSelf(building->player_id) && setup.FindPlayer(building->player_id))
        intro = texts.GetLocalizedStr("building_info_panel_owner", {NameOfPlayer(setup, building->player_id)}) + intro;
    titleText->SetText(texts.GetBuildingNameByKey(key));
    LevelText->SetText(Descriptions(GetScope()).GetLevelStarsByBuildingKey(key, tower));
    buildingIntroText->SetText(intro);
    buildingRoastText->SetText(texts.GetBuildingRoastByKey(key));

    buildingProgressText->GetObject().SetActive(building->building_state != BUILD_FINISHED);
    buildingProgressText->SetText(ProgressOf(*building));
    const bool stands = building->building_state != NOT_BUILDING && building->building_state != BUILDING;
    hpText->GetObject().SetActive(stands);
    hpText->SetText(building->health < 1
                        ? texts.GetLocalizedStr("label_building_health_empty")
                        : texts.GetLocalizedStr("label_building_health", {std::to_string(building->health),
                                                                          std::to_string(building->MaxHealth())}));
    if (stands) {
        production->InitOrUpdate(*building);
        attack->InitOrUpdate(*building);
    } else {
        production->GetObject().SetActive(false);
        attack->GetObject().SetActive(false);
    }
}

std::string BuildingInfoPanel::ProgressOf(const BuildingDao& building) const {
    using enum BuildingStateType;
    const auto& texts = GetScope().Need<Localization>();
    const auto& work = GetScope().Need<MatchView>().Read<BuildingController>();
    const std::string keys = "building_info_panel_building_progress_";
    if (building.IsWaitingForWorker()) {
        const int priority = work.GetWorkerPriority(building.index);
        const std::string waiting = texts.GetLocalizedStr(keys + "waiting");
        return priority < 0 ? waiting
                            : waiting + texts.GetLocalizedStr(keys + "priority", {std::to_string(priority + 1)});
    }
    const char* job = building.building_state == REBUILDING  ? "rebuild"
                      : building.building_state == UPGRADING ? "upgrade"
                                                             : "build";
    return fmt::format("{}{}%", texts.GetLocalizedStr(keys + job),
                       Mathd::FloorToInt(work.GetWorkProgress(building) * 100));
}
