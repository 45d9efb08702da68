#include "sim/building/building_life.h"

#include "sim/building/building_events.h"
#include "sim/building/building_payments.h"

using enum BuildingStateType;

BuildingLife::BuildingLife(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _lesson(match.Need<LessonRules>()),
      _timer(match.Need<GameTimer>()),
      _buildings(match.Need<BuildingModel>()),
      _economy(match.Need<ResourceController>()),
      _map(match.Need<MapController>()),
      _worth(match.Get<BuildingWorth>()),
      _payments(match.Get<BuildingPayments>()),
      _events(match.Need<EventBus>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()) {}

BuildingDao& BuildingLife::Add(const BuildingConfig& config, int64_t playerId, TileIndex index, bool finished) {
    BuildingDao* building = _buildings.AddBuildingByConfig(config, playerId, index);
    if (!building) throw std::invalid_argument("a building stands there already");
    if (_setup.IsSelf(playerId)) _buildings.AddBuildingLeftCount(config, -1);
    Announce<ON_ADD_BUILDING>(*building);
    TellOtherTowns(*building, BuildingAdded{.configId = config.id, .index = index});
    if (finished || config.GetBuildDuration(_lesson, 1) == Fix::Zero) {
        Finish(*building);
    } else {
        _buildings.Change().worker_operation_list.push_back(index);
    }
    return *building;
}

void BuildingLife::Finish(BuildingDao& building, bool isUpgrade) {
    building.building_state = BUILD_FINISHED;
    building.last_buff_recover_time = _timer.CurrentTime();
    _economy.OnBuildingBuildFinished(building,
                                     _worth.CalculateProductivityFactorByIndex(*building.config, building.index));
    _map.UnlockTileByBuilding(building.index, *building.config);
    Announce<ON_BUILDING_FINISH>(building, {.IsUpgrade = isUpgrade});
}

void BuildingLife::FinishUpgrade(BuildingDao& building) {
    const BuildingConfig& next = *_buildings.GetBuildingNextConfig(building);
    _economy.OnBuildingStopWorking(building);
    _payments.OnUpgradeFinished(building);
    _buildings.ChangeConfig(building, next);
    if (_setup.IsSelf(building.player_id)) _buildings.AddBuildingLeftCount(next, -1);

    BuildingModelDao& town = _buildings.Change();
    if (next.key == "headquarter_2") ++town.MaxWorkerCount;
    if (building.IsHeadquarter()) _cues.Tell<ON_HEADQUARTER_LEVEL_UP>({++town.headquarterLevel});
    Finish(building, true);
}

void BuildingLife::Ruin(BuildingDao& building) {
    std::erase(_buildings.Change().worker_operation_list, building.index);
    _payments.OnUpgradeLost(building);
    building.building_state = BUILD_FINISHED;
    building.health = 0;
    building.damaged_time = _timer.CurrentTime();
    if (std::exchange(building.damaged, true)) return;
    _economy.OnBuildingStopWorking(building);
    Announce<ON_BUILDING_DAMAGED>(building);
    TellOtherTowns(building, BuildingDamaged{.index = building.index});
}

void BuildingLife::Recover(BuildingDao& building) {
    if (!building.damaged) return;
    std::erase(_buildings.Change().worker_operation_list, building.index);
    std::erase(_buildings.Change().building_repairing_list, building.index);
    building.building_state = BUILD_FINISHED;
    building.health = building.MaxHealth();
    building.damaged = false;
    _economy.OnBuildingRecoverWorking(building);
    Announce<ON_BUILDING_RECOVERED>(building);
    TellOtherTowns(building, BuildingRecovered{.index = building.index});
}

void BuildingLife::Remove(BuildingDao& building) {
    Announce<ON_REAL_REMOVE_BUILDING>(building);
    TellOtherTowns(building, BuildingListRemoved{.indexList = {building.index}});
    if (building.working) _economy.OnBuildingStopWorking(building);
    _payments.GiveBack(building);
    _buildings.RemoveBuildingByDao(building);
}

// Tells the match at once and the screen by a cue.
template <typename Event>
void BuildingLife::Announce(const BuildingDao& building, typename Event::Argument argument) {
    static_cast<BuildingArg&>(argument) = {building.index, building.config_id, building.player_id};
    _events.Dispatch<Event>(argument);
    _cues.Tell<Event>(argument);
}

// In a battle, where each player runs his own.
template <typename Message>
void BuildingLife::TellOtherTowns(const BuildingDao& building, Message message) {
    if (_setup.IsBattleMode() && _setup.IsSelf(building.player_id)) _commands.Send(std::move(message));
}
