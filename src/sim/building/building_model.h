#pragma once

#include <memory>
#include <ranges>
#include <unordered_map>
#include <utility>

#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_dao.h"
#include "sim/building/roads.h"
#include "sim/map/map_controller.h"

class MapModel;

enum class RemovableNrResourceState : int { Wait, Removing };

// A natural resource that a worker is to clear away.
struct RemovableNrResourceDao {
    TileIndex index;
    int64_t player_id = 0;  // Who ordered it.
    Fix removeStartTime;
    RemovableNrResourceState state = RemovableNrResourceState::Wait;
    RECORD(RemovableNrResourceDao, index, player_id, removeStartTime, state)
};

struct BuildingModelDao {
    int headquarterLevel = 0;
    int MaxWorkerCount = 2;   // Of each player.
    Fix workerAccuDeltaTime;  // Since the workers were last looked after.
    std::vector<BuildingDao> building_dao_list;
    std::vector<RoadDao> road_list;
    std::vector<TileIndex> worker_operation_list;  // What waits for a worker or has one, in the order of service.
    std::vector<TileIndex> building_repairing_list;
    std::vector<RemovableNrResourceDao> to_remove_nr_resource_list;

    // How many more the local player may place of the buildings that are granted to him one by one.
    OrderedMap<int, int> building_left_count_by_id;

    RECORD(BuildingModelDao, headquarterLevel, MaxWorkerCount, workerAccuDeltaTime, building_dao_list, road_list,
           worker_operation_list, building_repairing_list, to_remove_nr_resource_list, building_left_count_by_id)
};

// The buildings of all players and what is being done in the town: match.Need<BuildingModel>(). Everyone may ask; the
// controllers of this folder change it. A building's record stays where it is until the building is removed.
class BuildingModel : public ModelBasic<BuildingModelDao> {
public:
    explicit BuildingModel(Scope& match);

    // In the order in which they were added.
    const std::vector<std::unique_ptr<BuildingDao>>& GetBuildingList() { return _buildings; }
    auto GetBuildingList() const {
        return std::views::transform(_buildings, [](const auto& owned) -> const BuildingDao* { return owned.get(); });
    }

    // Null unless the middle of a building lies on that tile. MapGrid::building leads there from its other tiles.
    const BuildingDao* GetBuildingDaoByIndex(TileIndex index) const;
    const BuildingDao* GetHeadquarter(int64_t playerId) const;
    BuildingDao* GetBuildingDaoByIndex(TileIndex index) {
        return const_cast<BuildingDao*>(std::as_const(*this).GetBuildingDaoByIndex(index));
    }
    BuildingDao* GetHeadquarter(int64_t playerId) {
        return const_cast<BuildingDao*>(std::as_const(*this).GetHeadquarter(playerId));
    }

    // The building and all that are reached from it over others of its type, or of its level as well, side by side. All
    // are taken to have its width, as walls do.
    std::vector<TileIndex> GetAllSameBorderingBuildings(const BuildingDao& building, bool sameLevel) const;

    // Null at the top level.
    const BuildingConfig* GetBuildingNextConfig(const BuildingDao& building) const;

    // The ids of the production links that name it.
    std::vector<int> GetBuildingProductionLinkList(const BuildingConfig& config) const;

    // Whose rows, buffs and workers count for a building: its owner's. What belongs to everybody is in the first
    // player's care, so that all peers reckon alike.
    int64_t CaretakerOf(int64_t ownerId) const {
        return ownerId != Everybody ? ownerId : _setup.players.front().PlayerId;
    }

    // Null when one stands there already.
    BuildingDao* AddBuildingByConfig(const BuildingConfig& config, int64_t playerId, TileIndex index);
    void ChangeConfig(BuildingDao& building, const BuildingConfig& config);  // To another level, in full health.
    void RemoveBuildingByDao(const BuildingDao& building);

    bool IsBuildingRepairing(TileIndex index) const;  // Or waits for it.
    // Null when its removal has not been ordered.
    RemovableNrResourceDao* GetRemovableNrResourceByIndex(TileIndex index);

    // Takes so many seconds off the time that it has been worked on, at most all of it.
    void DelayBuildingRepairingTime(BuildingDao& building, Fix seconds) { Delay(building.repair_start_time, seconds); }
    void DelayRebuildingTime(BuildingDao& building, Fix seconds) { Delay(building.rebuild_start_time, seconds); }

    // What workers are at. Rebuilding does not count.
    int GetUnderConstructionBuildingCount() const;
    int GetRemovingNrResourceCount() const;

    // -1: as many as he likes. A count of granted ones ends at 0.
    int GetBuildingLeftCount(const BuildingConfig& config) const;
    void AddBuildingLeftCount(const BuildingConfig& config, int count);

    // Saved buildings whose rows have left the table. Their ground is free again; the rest is for the caller to undo.
    std::vector<BuildingDao> TakeLostBuildings() { return std::exchange(_lostBuildings, {}); }

    BuildingModelDao& Change() { return _dao; }
    Roads& GetRoads() { return _roads; }
    void AddToHash(StateHash& hash) const;

private:
    void OnSyncSave() override;
    void Restore(const MapModel& land);
    void FreeGroundOfLostBuildings();
    void FillBuffs(BuildingDao& building) const;
    void Cover(const BuildingDao& building, int change);
    void Delay(Fix& startTime, Fix seconds) const { startTime = Mathd::Min(startTime + seconds, _timer.CurrentTime()); }

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const GameTimer& _timer;
    const GameBuffController& _buffs;
    const EventBus& _events;
    MapController& _map;
    MapGrid& _grid;
    Roads _roads;
    std::vector<std::unique_ptr<BuildingDao>> _buildings;  // While the match runs, the record's list is empty.
    std::unordered_map<TileIndex, BuildingDao*> _byIndex;
    std::vector<BuildingDao> _lostBuildings;
};
