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

// A natural resource that a worker will remove.
struct RemovableNrResourceDao {
    TileIndex index;
    int64_t player_id = 0;
    Fix removeStartTime;
    RemovableNrResourceState state = RemovableNrResourceState::Wait;
    RECORD(RemovableNrResourceDao, index, player_id, removeStartTime, state)
};

struct BuildingModelDao {
    int headquarterLevel = 0;
    int MaxWorkerCount = 2;  // For each player.
    Fix workerAccuDeltaTime;
    std::vector<BuildingDao> building_dao_list;
    std::vector<RoadDao> road_list;
    // Workers take the jobs in `worker_operation_list` in its order. Jobs in progress are still in the list.
    std::vector<TileIndex> worker_operation_list;
    std::vector<TileIndex> building_repairing_list;
    std::vector<RemovableNrResourceDao> to_remove_nr_resource_list;

    // How many buildings of each limited kind the local player can still place. By row id.
    OrderedMap<int, int> building_left_count_by_id;

    RECORD(BuildingModelDao, headquarterLevel, MaxWorkerCount, workerAccuDeltaTime, building_dao_list, road_list,
           worker_operation_list, building_repairing_list, to_remove_nr_resource_list, building_left_count_by_id)
};

// The buildings on the map. Use BuildingLife to add, upgrade or remove them. Pointers to a BuildingDao are valid until
// the building is removed.
class BuildingModel : public ModelBasic<BuildingModelDao> {
public:
    explicit BuildingModel(Scope& match);

    // In the order in which they were added.
    const std::vector<std::unique_ptr<BuildingDao>>& GetBuildingList() { return _buildings; }
    auto GetBuildingList() const {
        return std::views::transform(_buildings, [](const auto& owned) -> const BuildingDao* { return owned.get(); });
    }

    // Null unless the tile is the middle of a building.
    const BuildingDao* GetBuildingDaoByIndex(TileIndex index) const;
    const BuildingDao* GetHeadquarter(int64_t playerId) const;
    BuildingDao* GetBuildingDaoByIndex(TileIndex index) {
        return const_cast<BuildingDao*>(std::as_const(*this).GetBuildingDaoByIndex(index));
    }
    BuildingDao* GetHeadquarter(int64_t playerId) {
        return const_cast<BuildingDao*>(std::as_const(*this).GetHeadquarter(playerId));
    }

    // Returns the building and all connected buildings of the same type, such as the pieces of a wall.
    std::vector<TileIndex> GetAllSameBorderingBuildings(const BuildingDao& building, bool sameLevel) const;

    // Null at the top level, and always for towers.
    const BuildingConfig* GetBuildingNextConfig(const BuildingDao& building) const;

    std::vector<int> GetBuildingProductionLinkList(const BuildingConfig& config) const;

    // Returns the owner, or the first player if all players share the building.
    int64_t CaretakerOf(int64_t ownerId) const {
        return ownerId != Everybody ? ownerId : _setup.players.front().PlayerId;
    }

    // Null if `index` is already the middle of a building.
    BuildingDao* AddBuildingByConfig(const BuildingConfig& config, int64_t playerId, TileIndex index);
    void ChangeConfig(BuildingDao& building, const BuildingConfig& config);  // Changes the level. Restores full health.
    void RemoveBuildingByDao(const BuildingDao& building);

    bool IsBuildingRepairing(TileIndex index) const;  // Also true while the workers' queue has a job for the building.
    // The order to remove the natural resource at `index`, or null.
    RemovableNrResourceDao* GetRemovableNrResourceByIndex(TileIndex index);

    // Moves the stored start time later by `seconds`, but not past the current time.
    void DelayBuildingRepairingTime(BuildingDao& building, Fix seconds) { Delay(building.repair_start_time, seconds); }
    void DelayRebuildingTime(BuildingDao& building, Fix seconds) { Delay(building.rebuild_start_time, seconds); }

    // The number of buildings that workers are building or upgrading now.
    int GetUnderConstructionBuildingCount() const;
    int GetRemovingNrResourceCount() const;

    // How many buildings of this kind the local player can still place. -1 if there is no limit.
    int GetBuildingLeftCount(const BuildingConfig& config) const;
    void AddBuildingLeftCount(const BuildingConfig& config, int count);

    // Takes the saved buildings that are no longer in the building table. The caller must undo their economic effects.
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
    std::vector<std::unique_ptr<BuildingDao>> _buildings;  // Saved as `building_dao_list`.
    std::unordered_map<TileIndex, BuildingDao*> _byIndex;
    std::vector<BuildingDao> _lostBuildings;
};
