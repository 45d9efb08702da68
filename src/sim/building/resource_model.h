#pragma once

#include <map>

#include "sim/buffs/game_buff_controller.h"
#include "sim/core/match_scores.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// The daily production and consumption of a building, without the effects of its neighbours and of the weather.
struct ResourceModificationDao {
    TileIndex index;
    std::vector<ResourceKeyPair> unit_list;
    RECORD(ResourceModificationDao, index, unit_list)
};

struct ResourceModelDao {
    std::vector<ResourceKeyPair> resource_capacity_list;  // In the order of the resource table.
    std::vector<ResourcePair> resource_count_list;        // In the order of the resource table.
    std::vector<ResourcePair> resource_accu_count_list;   // How much of each resource the player has gained.
    std::vector<ResourceModificationDao> resource_modification_list;
    float buffPoint = 0;
    OrderedMap<std::string, int> freeBuildingCountDic;
    OrderedMap<std::string, int> productionModifyDic;  // The daily production that does not come from buildings.
    int explore_point = 0;
    RECORD(ResourceModelDao, resource_capacity_list, resource_count_list, resource_accu_count_list,
           resource_modification_list, buffPoint, freeBuildingCountDic, productionModifyDic, explore_point)
};

// The local player's stock. Other devices do not have it, so the shared simulation must not read it.
//
// In lists of changes, gains are positive and costs are negative. With `reverse`, a function undoes the changes.
class ResourceModel : public ModelBasic<ResourceModelDao> {
public:
    explicit ResourceModel(Scope& match);

    // Replaces the stock if the match has a predefined one.
    void TakePredefinedStock();

    bool IsResourceStatic(std::string_view key) const;

    // By default, this includes the overdraft that buffs allow.
    int GetResourceLeftByKey(std::string_view key, bool includeOverdraft = true) const;
    int GetResourceCapacity(std::string_view key) const;
    const std::vector<ResourcePair>& GetResourceList() const { return _dao.resource_count_list; }

    // Whether the player can pay the costs of the list `count` times.
    bool CheckResourceListSatisfied(const std::vector<ResourceKeyPair>& changes, int count = 1) const;

    // After a gain, the stock is at most the capacity. Costs are always subtracted, even below 0.
    void ModifyResource(const ResourceConfig& resource, int change);
    void OnMakeResourceModification(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnMakeResourceModificationStaticOnly(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnModifyResourceCapacity(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void MinesPopulation(int count) { OnMakeResourceModification({{"population", -count}}); }

    // Adds resources from another player. Returns how many of this kind now wait for storage room, older gifts
    // included.
    int ReceiveGift(const std::string& key, int count);
    void StoreWaitingGifts();

    // For developers.
    void DebugAddResource(const std::string& key, int count) { OnMakeResourceModification({{key, count}}); }
    void DebugAddResources(int count);  // Adds `count` to each resource, and 100 buff points.

    // How many buildings of this kind the player can place for free.
    int GetFreeBuildingCountByKey(std::string_view buildingKey) const;
    void AddFreeBuilding(std::string_view buildingKey, int count);  // A negative `count` uses free buildings up.
    std::vector<std::string> GetFreeBuildingList() const;

    float GetBuffPoint() const { return _dao.buffPoint; }
    void AddBuffPoint(float count);
    bool MinesBuffPoint(float count);  // Returns false, and takes nothing, if there are too few.

    int GetExplorePointCount() const { return _dao.explore_point; }
    bool RecordExplorePoint();  // Adds one point. False if the player already has MAX_EXPLORE_POINT_COUNT.

    // These change the daily production and consumption of the building at `index`.
    void AddResourceModificationUnit(TileIndex index, const std::vector<ResourceKeyPair>& changes);
    void ChangeUpkeep(TileIndex index, const std::vector<ResourceKeyPair>& changes);
    void RemoveResourceModificationUnit(TileIndex index);
    void RemoveResourceModificationUnitPositiveOnly(TileIndex index);
    // Changes the daily production that does not come from buildings.
    void ModifyProductionDic(const std::vector<ResourceKeyPair>& changes);
    void MarkProductionChanged();
    int ProductionChanges() const { return _productionChanges; }

    int GetResourceScore() const { return ScoreOf(_dao.resource_accu_count_list); }

    // The local player's gains that RecordAddResource has not counted yet.
    std::vector<ResourcePair> GetUntoldGains() const;
    // Counts a gain that the player's own device has reported, for GetPlayerResourceScore.
    void RecordAddResource(int64_t playerId, int resourceId, int count);
    std::vector<GameEndResourceScore> GetPlayerResourceScore() const;

    void AddToHash(StateHash& hash) const;

private:
    int ScoreOf(const std::vector<ResourcePair>& gains) const;

    const MatchSetup& _setup;
    const Configurator& _tables;
    const Table<ResourceConfig>& _resources;
    const GameBuffController& _buffs;
    // Resources from other players that wait for storage room, in the order of the resource table. Not saved, because a
    // player who rejoins the match replays all its frames.
    std::vector<int> _waitingGifts;
    std::map<int64_t, std::vector<ResourcePair>> _gainsByPlayer;  // The gains that each player has reported.
    int _productionChanges = 0;
};
