#pragma once

#include <map>

#include "sim/buffs/game_buff_controller.h"
#include "sim/core/match_scores.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// The daily production and consumption of a building, without the effects of its neighbours.
struct ResourceModificationDao {
    TileIndex index;
    std::vector<ResourceKeyPair> unit_list;
    RECORD(ResourceModificationDao, index, unit_list)
};

struct ResourceModelDao {
    std::vector<ResourceKeyPair> resource_capacity_list;  // In the order of the table.
    std::vector<ResourcePair> resource_count_list;        // In the order of the table.
    std::vector<ResourcePair> resource_accu_count_list;   // All gains of the player.
    std::vector<ResourceModificationDao> resource_modification_list;
    float buffPoint = 0;
    OrderedMap<std::string, int> freeBuildingCountDic;
    OrderedMap<std::string, int> productionModifyDic;  // Daily changes that do not come from a building.
    int explore_point = 0;
    RECORD(ResourceModelDao, resource_capacity_list, resource_count_list, resource_accu_count_list,
           resource_modification_list, buffPoint, freeBuildingCountDic, productionModifyDic, explore_point)
};

// The local player's stock. Each device only has its own player's stock, so rules that all peers share must not read
// it.
//
// In a list of changes, gains are positive and costs are negative. `reverse` undoes a list.
class ResourceModel : public ModelBasic<ResourceModelDao> {
public:
    explicit ResourceModel(Scope& match);

    // Replaces the stock if the map has a predefined one.
    void TakePredefinedStock();

    bool IsResourceStatic(std::string_view key) const;

    // By default, this includes the overdraft that buffs allow.
    int GetResourceLeftByKey(std::string_view key, bool includeOverdraft = true) const;
    int GetResourceCapacity(std::string_view key) const;
    const std::vector<ResourcePair>& GetResourceList() const { return _dao.resource_count_list; }

    // Whether the player can pay the costs of the list `count` times.
    bool CheckResourceListSatisfied(const std::vector<ResourceKeyPair>& changes, int count = 1) const;

    // Gains stop at the capacity. Costs are always subtracted, even below 0.
    void ModifyResource(const ResourceConfig& resource, int change);
    void OnMakeResourceModification(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnMakeResourceModificationStaticOnly(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnModifyResourceCapacity(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void MinesPopulation(int count) { OnMakeResourceModification({{"population", -count}}); }

    // Adds resources from another player. The part that exceeds the capacity waits for room. Returns the waiting
    // amount.
    int ReceiveGift(const std::string& key, int count);
    void StoreWaitingGifts();

    // For developers: adds `count` to one resource, or to each resource and also 100 buff points.
    void DebugAddResource(const std::string& key, int count) { OnMakeResourceModification({{key, count}}); }
    void DebugAddResources(int count);

    // The number of free buildings of a kind. A negative `count` uses them up.
    int GetFreeBuildingCountByKey(std::string_view buildingKey) const;
    void AddFreeBuilding(std::string_view buildingKey, int count);
    std::vector<std::string> GetFreeBuildingList() const;

    float GetBuffPoint() const { return _dao.buffPoint; }
    void AddBuffPoint(float count);
    bool MinesBuffPoint(float count);  // Returns false, and takes nothing, if there are too few.

    int GetExplorePointCount() const { return _dao.explore_point; }
    bool RecordExplorePoint();  // Adds one point. False if the player already has MAX_EXPLORE_POINT_COUNT.

    // The daily production and consumption of buildings, by tile.
    void AddResourceModificationUnit(TileIndex index, const std::vector<ResourceKeyPair>& changes);
    void ChangeUpkeep(TileIndex index, const std::vector<ResourceKeyPair>& changes);  // Adds to the building's upkeep.
    void RemoveResourceModificationUnit(TileIndex index);
    void RemoveResourceModificationUnitPositiveOnly(TileIndex index);
    // For daily changes that do not come from a building.
    void ModifyProductionDic(const std::vector<ResourceKeyPair>& changes);
    void MarkProductionChanged();
    int ProductionChanges() const { return _productionChanges; }

    int GetResourceScore() const { return ScoreOf(_dao.resource_accu_count_list); }

    // The gains of all players, as each device reports them in frames. In a match with other players, only reported
    // gains count for the score.
    std::vector<ResourcePair> GetUntoldGains() const;  // The local player's gains that no frame has reported yet.
    void RecordAddResource(int64_t playerId, int resourceId, int count);
    std::vector<GameEndResourceScore> GetPlayerResourceScore() const;

    void AddToHash(StateHash& hash) const;

private:
    int ScoreOf(const std::vector<ResourcePair>& gains) const;

    const MatchSetup& _setup;
    const Configurator& _tables;
    const Table<ResourceConfig>& _resources;
    const GameBuffController& _buffs;
    std::vector<int> _waitingGifts;  // In the order of the table. Not saved, because a restart runs all frames again.
    std::map<int64_t, std::vector<ResourcePair>> _gainsByPlayer;  // As reported in frames.
    int _productionChanges = 0;
};
