#include "sim/building/building_life.h"

#include "sim/building/building_events.h"
#include "sim/building/building_payments.h"
#include "sim/building/town_notes.h"
#include "sim/core/data_util.h"
#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"

using enum BuildingStateType;

namespace {

BuildingArg ArgumentOf(const BuildingDao& building) { return {building.index, building.config_id, building.player_id}; }

}  // namespace

BuildingLife::BuildingLife(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _lesson(match.Need<LessonRules>()),
      _timer(match.Need<GameTimer>()),
      _notes(match.Need<DataUtil>()),
      _buildings(match.Need<BuildingModel>()),
      _economy(match.Need<ResourceController>()),
      _map(match.Need<MapController>()),
      _soldiers(match.Need<SoldierBehaviourSystem>()),
      _targets(match.Need<EnemyAttackBuildingDetectSystem>()),
      _worth(match.Need<BuildingWorth>()),
      _payments(match.Need<BuildingPayments>()),
      _events(match.Need<EventBus>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()) {}

BuildingDao& BuildingLife::Add(const BuildingConfig& config, int64_t playerId, TileIndex index, bool finished) {
    BuildingDao* building = _buildings.AddBuildingByConfig(config, playerId, index);
    if (!building) throw std::invalid_argument("a building stands there already");
    if (config.building_type == BuildingTypeType::LIVING) NoteFirstTime(FirstBuiltHouseTimeKey);
    if (config.building_type == BuildingTypeType::FARM) NoteFirstTime(FirstBuiltFarmTimeKey);
    CountLevel(*building);
    if (finished || config.GetBuildDuration(_lesson, 1) == Fix::Zero) {
        Finish(*building);
    } else {
        _buildings.Change().worker_operation_list.push_back(index);
    }
    SyncTarget(*building);
    _soldiers.OnAddBuildingAt(index, config.RealWidth());
    Announce<ON_ADD_BUILDING>(ArgumentOf(*building));
    TellOtherTowns(building->player_id, BuildingAdded{.configId = config.id, .index = index});
    return *building;
}

void BuildingLife::NoteFirstTime(std::string_view key) {
    if (_notes.GetFloatByKey(key, -1) < 0) _notes.SetFloatByKey(key, _timer.GetCurrentRealTime());
}

// Reduces how many buildings of this kind the player can still place. Headquarters level 2 also brings a worker.
void BuildingLife::CountLevel(const BuildingDao& building) {
    if (_setup.IsSelf(building.player_id)) _buildings.AddBuildingLeftCount(*building.config, -1);
    if (building.config->key == "headquarter_2") ++_buildings.Change().MaxWorkerCount;
}

void BuildingLife::Finish(BuildingDao& building, bool isUpgrade) {
    if (building.config->building_type == BuildingTypeType::FARM)
        _notes.SetFloatByKey(FarmBuildFinishedGameTimeKey, float(_timer.CurrentTime()));
    building.building_state = BUILD_FINISHED;
    building.last_buff_recover_time = _timer.CurrentTime();
    SyncTarget(building);
    _economy.OnBuildingBuildFinished(building,
                                     _worth.CalculateProductivityFactorByIndex(*building.config, building.index));
    _map.UnlockTileByBuilding(building.index, *building.config);
    Announce<ON_BUILDING_FINISH>(OnBuildingFinishArg{ArgumentOf(building), isUpgrade});
}

void BuildingLife::FinishUpgrade(BuildingDao& building) {
    _events.Dispatch<BEFORE_BUILDING_UPGRADE>(building);
    _economy.OnBuildingStopWorking(building);
    _payments.OnUpgradeFinished(building);
    _buildings.ChangeConfig(building, *_buildings.GetBuildingNextConfig(building));
    CountLevel(building);
    Finish(building, true);
    if (building.IsHeadquarter())
        Announce<ON_HEADQUARTER_LEVEL_UP>(HeadquarterLevelArg{++_buildings.Change().headquarterLevel});
}

// Cancels the work on the building. The price of an upgrade is lost, except for static resources.
void BuildingLife::AbandonJob(BuildingDao& building) {
    std::erase(_buildings.Change().worker_operation_list, building.index);
    _payments.OnUpgradeLost(building);
    building.building_state = BUILD_FINISHED;
}

void BuildingLife::Ruin(BuildingDao& building) {
    AbandonJob(building);
    building.health = 0;
    building.damaged_time = _timer.CurrentTime();
    const bool wasRuin = std::exchange(building.damaged, true);
    SyncTarget(building);
    if (wasRuin) return;
    _economy.OnBuildingStopWorking(building);
    Announce<ON_BUILDING_DAMAGED>(ArgumentOf(building));
    TellOtherTowns(building.player_id, BuildingDamaged{.index = building.index});
}

void BuildingLife::Recover(BuildingDao& building) {
    if (!building.damaged) return;
    if (building.IsHeadquarter())
        Announce<ON_HEADQUARTER_LEVEL_UP>(HeadquarterLevelArg{_buildings.Data().headquarterLevel});
    std::erase(_buildings.Change().worker_operation_list, building.index);
    std::erase(_buildings.Change().building_repairing_list, building.index);
    building.building_state = BUILD_FINISHED;
    building.health = building.MaxHealth();
    building.damaged = false;
    SyncTarget(building);
    _economy.OnBuildingRecoverWorking(building);
    Announce<ON_BUILDING_RECOVERED>(ArgumentOf(building));
    TellOtherTowns(building.player_id, BuildingRecovered{.index = building.index});
}

void BuildingLife::Remove(BuildingDao& building) {
    const BuildingArg removed = ArgumentOf(building);
    _events.Dispatch<BEFORE_BUILDING_REMOVE>(building);
    if (building.working) TellOtherTowns(removed.playerId, BuildingDamaged{.index = removed.index});
    // If no worker has begun, the player can place the building again.
    if (building.building_state == NOT_BUILDING && _setup.IsSelf(removed.playerId))
        _buildings.AddBuildingLeftCount(*building.config, 1);
    SettleAccounts(building);
    _targets.RemoveBuildingById(MapAlgorithms::GetTileIdByIndex(removed.index));
    _buildings.RemoveBuildingByDao(building);
    Announce<ON_REAL_REMOVE_BUILDING>(removed);
    TellOtherTowns(removed.playerId, BuildingListRemoved{.indexList = {removed.index}});
}

void BuildingLife::SyncTarget(const BuildingDao& building) {
    const int id = MapAlgorithms::GetTileIdByIndex(building.index);
    if (building.Attackable() && (!building.damaged || building.building_state == REBUILDING)) {
        _targets.AddBuildingAt({id, OnGround(building.GetBuildingPos()), Fix::Half * building.config->width});
    } else {
        _targets.RemoveBuildingById(id);
    }
}

void BuildingLife::DropWhatLeftTheTable() {
    for (BuildingDao& lost : _buildings.TakeLostBuildings()) SettleAccounts(lost);
    for (const auto& building : _buildings.GetBuildingList()) {
        const bool isUpgraded = building->building_state == WAIT_UPGRADING || building->building_state == UPGRADING;
        if (isUpgraded && !_buildings.GetBuildingNextConfig(*building)) AbandonJob(*building);
    }
}

// Gives the refund first, while the building's storage still has room for it.
void BuildingLife::SettleAccounts(BuildingDao& building) {
    _payments.GiveBack(building);
    if (building.working) _economy.OnBuildingStopWorking(building);
}

template <typename Event>
void BuildingLife::Announce(typename Event::Argument argument) {
    _events.Dispatch<Event>(argument);
    _cues.Tell<Event>(argument);
}

// In a battle, reports a change of the local player's town to the other players.
template <typename Message>
void BuildingLife::TellOtherTowns(int64_t ownerId, Message message) {
    if (_setup.IsBattleMode() && _setup.IsSelf(ownerId)) _commands.Send(std::move(message));
}
