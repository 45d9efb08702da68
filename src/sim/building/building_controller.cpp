#include "sim/building/building_controller.h"

#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/building/town_notes.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"

using enum BuildingStateType;

namespace {

const Fix WorkerInterval = 5 * Fix::PointOne;
const Fix RoadInterval = 1;
const Fix RebuildTimeFactor = Fix::Half;

}  // namespace

BuildingController::BuildingController(Scope& match)
    : ControllerBasic(match),
      _lesson(match.Need<LessonRules>()),
      _tables(match.Need<MatchTables>()),
      _buffs(match.Need<GameBuffController>()),
      _timer(match.Need<GameTimer>()),
      _notes(match.Need<DataUtil>()),
      _grid(match.Need<MapGrid>()),
      _land(match.Need<MapModel>()),
      _map(match.Need<MapController>()),
      _buildings(match.Need<BuildingModel>()),
      _town(_buildings.Change()),
      _stock(match.Need<ResourceModel>()),
      _life(match.Need<BuildingLife>()),
      _cues(match.Need<Cues>()) {
    ListenEvent<INIT_START_GAME>([this, &commands = match.Need<Commands>()] {
        if (const BuildingDao* headquarter = _buildings.GetHeadquarter(PlayerId()); headquarter && headquarter->damaged)
            commands.Send(RepairBuildingList{.indexList = {headquarter->index}});
    });
}

void BuildingController::AddToHash(StateHash& hash) const { _buildings.AddToHash(hash); }

void BuildingController::OnStart() {
    _life.DropWhatLeftTheTable();
    for (const auto& building : _buildings.GetBuildingList()) _life.SyncTarget(*building);
    if (_buildings.GetBuildingList().empty()) BeginTown();
    const BuildingDao* headquarter = _buildings.GetHeadquarter(PlayerId());
    if (headquarter && headquarter->damaged && !_buildings.IsBuildingRepairing(headquarter->index))
        _timer.SetTimeFreeze(true);  // Until a repair is ordered.
}

void BuildingController::BeginTown() {
    if (_setup.predefinedSave && _setup.predefinedSave->BuildingPredefineData)
        AddPredefinedBuildings(*_setup.predefinedSave->BuildingPredefineData);
    if (!_buildings.GetBuildingList().empty()) return;
    AddHeadquarters();
    _buffs.OnInitHeadquarter();
}

void BuildingController::AddPredefinedBuildings(const BuildingPredefine& town) {
    _town.headquarterLevel += town.HeadQuarterLevel;
    for (const auto& [id, index, damaged] : town.BuildingList) {
        const BuildingConfig* config = _tables.Of(LocalPlayer).Get<BuildingConfig>().At(id);
        if (!config || _buildings.GetBuildingDaoByIndex(index)) continue;
        BuildingDao& building = _life.Add(*config, PlayerId(), index, true);
        if (damaged) _life.Ruin(building);
    }
    _buildings.GetRoads().BuildAll();
}

// If allies have the same map centre, the headquarters there belongs to Everybody.
void BuildingController::AddHeadquarters() {
    for (const LocalPlayerInfo& player : _setup.players) {
        const TileIndex center = _map.GetMapCenter(player.PlayerId);
        const bool isElsewhere = _setup.IsBattleMode() && !IsSelf(player.PlayerId);
        if (isElsewhere || _buildings.GetBuildingDaoByIndex(center)) continue;
        const auto sharing = std::ranges::count_if(
            _setup.players, [&](const LocalPlayerInfo& other) { return _map.GetMapCenter(other.PlayerId) == center; });
        const int64_t owner = sharing > 1 && !_setup.IsBattleMode() ? Everybody : player.PlayerId;
        const BuildingConfig* config = _tables.Of(_buildings.CaretakerOf(owner)).Get<BuildingConfig>().At(0);
        if (!config || config->building_type != BuildingTypeType::HEADQUARTER) return;
        BuildingDao& headquarter = _life.Add(*config, owner, center, true);
        if (!_setup.IsRemoteServer()) _life.Ruin(headquarter);
    }
}

void BuildingController::UpgradeBuilding(BuildingDao& building) {
    building.building_state = WAIT_UPGRADING;
    _town.worker_operation_list.push_back(building.index);
}

void BuildingController::RepairBuilding(BuildingDao& building) {
    if (building.damaged) {
        if (building.IsHeadquarter()) _notes.SetFloatByKey(HeadquarterRepairTimeKey, _timer.GetCurrentRealTime());
        building.building_state = WAIT_REBUILDING;
        _town.worker_operation_list.push_back(building.index);
    } else {
        building.repair_start_time = _timer.CurrentTime();
        _town.building_repairing_list.push_back(building.index);
    }
    _timer.SetTimeFreeze(false);
}

void BuildingController::RemoveNaturalResource(TileIndex index, int64_t playerId) {
    _town.to_remove_nr_resource_list.push_back({.index = index, .player_id = playerId});
    _town.worker_operation_list.push_back(index);
}

const NrResourceConfig* BuildingController::GetRemovableNrResource(TileIndex index) const {
    const bool isThere = _grid.IsTileUnlocked(index) && IsTerrainRemovableNaturalResource(_grid.terrain[index]);
    return isThere ? _land.GetNrConfigByIndex(index) : nullptr;
}

void BuildingController::CutInLine(TileIndex building) {
    std::vector<TileIndex>& queue = _town.worker_operation_list;
    if (std::erase(queue, building) > 0) queue.insert(queue.begin(), building);
}

void BuildingController::OnFixedUpdate(Fix currentTime, Fix deltaTime) {
    _town.workerAccuDeltaTime += deltaTime;
    if (_town.workerAccuDeltaTime >= WorkerInterval) {
        _town.workerAccuDeltaTime = 0;
        UpdateWorkerProcess(currentTime);
    }
    if (IsIntervalFull(RoadInterval, currentTime, deltaTime)) _buildings.GetRoads().BuildNext();
}

void BuildingController::UpdateWorkerProcess(Fix now) {
    UpdateBuildingBuildStatus(now);
    const std::vector<RemovableNrResourceDao> removals = _town.to_remove_nr_resource_list;  // A copy: the list changes.
    for (const RemovableNrResourceDao& removal : removals) UpdateRemoval(removal, now);
    for (const LocalPlayerInfo& player : _setup.players) FetchTaskForWorker(player.PlayerId, now);
}

// Ends the jobs that are done, in the order of the building list. Upgrades come last.
void BuildingController::UpdateBuildingBuildStatus(Fix now) {
    std::vector<BuildingDao*> done;
    for (const auto& building : _buildings.GetBuildingList()) {
        if (building->HasWorker() && AdvanceWork(*building, now)) done.push_back(building.get());
    }
    std::ranges::stable_partition(done,
                                  [](const BuildingDao* building) { return building->building_state != UPGRADING; });
    for (BuildingDao* building : done) EndWork(*building);
}

BuildingController::Work BuildingController::GetWork(const BuildingDao& building) const {
    const Fix rate = _buffs.GetGlobalBuffData(_buildings.CaretakerOf(building.player_id)).BuildingDurationRate();
    switch (building.building_state) {
        case BUILDING:
            return {building.build_start_time, building.config->GetBuildDuration(_lesson, rate)};
        case UPGRADING:
            return {building.upgrade_start_time,
                    _buildings.GetBuildingNextConfig(building)->GetBuildDuration(_lesson, rate)};
        case REBUILDING:
            return {building.rebuild_start_time, building.config->GetRepairDuration(_lesson, rate) * RebuildTimeFactor};
        default:
            return {};
    }
}

Fix BuildingController::GetWorkProgress(const BuildingDao& building) const {
    const auto [start, duration] = GetWork(building);
    return Mathd::Clamp((_timer.CurrentTime() - start) / duration, 0, 1);
}

// Returns whether the work is done.
bool BuildingController::AdvanceWork(BuildingDao& building, Fix now) {
    const auto [start, duration] = GetWork(building);
    if (building.building_state != UPGRADING) {
        const Fix since = now - Mathd::Max(start, building.last_update_health_time);
        building.last_update_health_time = now;
        building.SetHealth(building.health + Mathd::CeilToInt(since / duration * building.MaxHealth()));
    }
    return now - start >= duration;
}

void BuildingController::EndWork(BuildingDao& building) {
    std::erase(_town.worker_operation_list, building.index);
    if (building.building_state == BUILDING) {
        _life.Finish(building);
    } else if (building.building_state == UPGRADING) {
        _life.FinishUpgrade(building);
    } else {
        _life.Recover(building);
    }
}

// Ends the removal when its time is over. The local player gets the yield, whoever ordered the removal.
void BuildingController::UpdateRemoval(const RemovableNrResourceDao& removal, Fix now) {
    const TileIndex index = removal.index;
    const NrResourceConfig* resource = _land.GetNrConfigByIndex(index);
    if (!resource) return;  // A damaged save can hold a removal twice.
    if (removal.state == RemovableNrResourceState::Wait || now < removal.removeStartTime + resource->remove_time)
        return;
    const ResourceKeyPair gain = {resource->remove_obtain_res, resource->remove_obtain_num};
    _stock.OnMakeResourceModification({gain});
    _cues.Show<ON_NATURAL_RESOURCE_CLEARED>({index, gain});
    _land.RemoveNrResourceByIndex(index);
    std::erase(_town.worker_operation_list, index);
    std::erase_if(_town.to_remove_nr_resource_list, [index](const auto& other) { return other.index == index; });
}

BuildingController::Task BuildingController::GetTask(TileIndex index) const {
    if (const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index)) {
        const bool hasWorker = building->HasWorker();
        const bool isHelped = hasWorker && building->player_id == Everybody;
        return {isHelped ? building->helper_id : building->player_id, building->IsWaitingForWorker(), hasWorker};
    }
    if (const auto* removal = _buildings.GetRemovableNrResourceByIndex(index)) {
        const bool waits = removal->state == RemovableNrResourceState::Wait;
        return {removal->player_id, waits, !waits};
    }
    return {};
}

int BuildingController::GetIdleWorkerCount(int64_t playerId) const {
    const auto isBusyForPlayer = [&](TileIndex index) {
        const Task task = GetTask(index);
        return task.hasWorker && task.playerId == playerId;
    };
    return _town.MaxWorkerCount - int(std::ranges::count_if(_town.worker_operation_list, isBusyForPlayer));
}

int BuildingController::GetWorkerPriority(TileIndex building) const {
    const Task own = GetTask(building);
    int priority = 0;
    for (const TileIndex index : _town.worker_operation_list) {
        if (index == building) return own.waits ? priority : -1;
        const Task earlier = GetTask(index);
        priority += earlier.waits && earlier.IsFor(own.playerId);
    }
    return -1;
}

void BuildingController::FetchTaskForWorker(int64_t playerId, Fix now) {
    int idle = GetIdleWorkerCount(playerId);
    for (const TileIndex index : _town.worker_operation_list) {
        if (idle <= 0) return;
        const Task task = GetTask(index);
        if (!task.waits || !task.IsFor(playerId)) continue;
        StartTask(index, playerId, now);
        --idle;
    }
}

void BuildingController::StartTask(TileIndex index, int64_t playerId, Fix now) {
    BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) {
        auto* removal = _buildings.GetRemovableNrResourceByIndex(index);
        removal->state = RemovableNrResourceState::Removing;
        removal->removeStartTime = now;
        return;
    }
    building->helper_id = playerId;
    if (building->building_state == NOT_BUILDING) {
        building->building_state = BUILDING;
        building->build_start_time = now;
    } else if (building->building_state == WAIT_UPGRADING) {
        building->building_state = UPGRADING;
        building->upgrade_start_time = now;
    } else {
        building->building_state = REBUILDING;
        building->rebuild_start_time = now;
        _life.SyncTarget(*building);
    }
}
