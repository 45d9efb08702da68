#pragma once

#include <map>

#include "sim/buffs/game_buff_controller.h"
#include "sim/core/match_scores.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// What a building makes and uses up in a game day, without the buffs of its neighbours.
struct ResourceModificationDao {
    TileIndex index;
    std::vector<ResourceKeyPair> unit_list;
    RECORD(ResourceModificationDao, index, unit_list)
};

struct ResourceModelDao {
    std::vector<ResourceKeyPair> resource_capacity_list;  // One for each row of the table, in its order.
    std::vector<ResourcePair> resource_count_list;        // A resource's place is its id.
    std::vector<ResourcePair> resource_accu_count_list;   // All that the player ever gained.
    std::vector<ResourceModificationDao> resource_modification_list;
    float buffPoint = 0;
    OrderedMap<std::string, int> freeBuildingCountDic;
    OrderedMap<std::string, int> productionModifyDic;  // Made or used up in a day by no building.
    int explore_point = 0;
    RECORD(ResourceModelDao, resource_capacity_list, resource_count_list, resource_accu_count_list,
           resource_modification_list, buffPoint, freeBuildingCountDic, productionModifyDic, explore_point)
};

// What the local player has: match.Need<ResourceModel>(). Each device keeps its own player's stock only, so no rule
// that players share may ask for it.
//
// In a list of changes positive counts are gains and negative ones costs. `reverse` takes a list back.
class ResourceModel : public ModelBasic<ResourceModelDao> {
public:
    explicit ResourceModel(Scope& match);

    // A map made by hand may begin with a stock of its own, whatever the town there has given by then.
    void TakePredefinedStock();

    bool IsResourceStatic(std::string_view key) const;

    // With the overdraft that his buffs allow him it is what he can spend.
    int GetResourceLeftByKey(std::string_view key, bool includeOverdraft = true) const;
    int GetResourceCapacity(std::string_view key) const;
    const std::vector<ResourcePair>& GetResourceList() const { return _dao.resource_count_list; }

    // Whether he can pay all costs of the list `count` times.
    bool CheckResourceListSatisfied(const std::vector<ResourceKeyPair>& changes, int count = 1) const;

    // Gains end at the capacity. Costs are taken in any case, also below 0.
    void ModifyResource(const ResourceConfig& resource, int change);
    void OnMakeResourceModification(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnMakeResourceModificationStaticOnly(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void OnModifyResourceCapacity(const std::vector<ResourceKeyPair>& changes, bool reverse = false);
    void MinesPopulation(int count) { OnMakeResourceModification({{"population", -count}}); }

    // What comes from another player is never lost: without room for it, it waits beside the store. Returns all that
    // waits.
    int ReceiveGift(const std::string& key, int count);
    void StoreWaitingGifts();  // As far as there is room now.

    // For developers: so many more of one resource, or of each, and then 100 buff points with them.
    void DebugAddResource(const std::string& key, int count) { OnMakeResourceModification({{key, count}}); }
    void DebugAddResources(int count);

    // How many buildings of a kind cost him nothing. A negative count uses them up.
    int GetFreeBuildingCountByKey(std::string_view buildingKey) const;
    void AddFreeBuilding(std::string_view buildingKey, int count);
    std::vector<std::string> GetFreeBuildingList() const;  // The keys of those that he has.

    float GetBuffPoint() const { return _dao.buffPoint; }
    void AddBuffPoint(float count);
    bool MinesBuffPoint(float count);  // False, and no change, when he has fewer.

    int GetExplorePointCount() const { return _dao.explore_point; }
    bool RecordExplorePoint();  // False at MAX_EXPLORE_POINT_COUNT.

    // What buildings make and use up in a day, by their tile. ResourceController adds it up when it has changed.
    void AddResourceModificationUnit(TileIndex index, const std::vector<ResourceKeyPair>& changes);
    void ChangeUpkeep(TileIndex index, const std::vector<ResourceKeyPair>& changes);  // By an upgrade.
    void RemoveResourceModificationUnit(TileIndex index);
    void RemoveResourceModificationUnitPositiveOnly(TileIndex index);
    void ModifyProductionDic(const std::vector<ResourceKeyPair>& changes);  // Without a building.
    void MarkProductionChanged();
    int ProductionChanges() const { return _productionChanges; }

    // What all that he ever gained is worth.
    int GetResourceScore() const { return ScoreOf(_dao.resource_accu_count_list); }

    // What all players gained. Each tells of his own gains in frames. With others only what those have brought counts
    // for the score, also his own: so all reckon alike.
    std::vector<ResourcePair> GetUntoldGains() const;  // The local player's that no frame has brought yet.
    void RecordAddResource(int64_t playerId, int resourceId, int count);
    std::vector<GameEndResourceScore> GetPlayerResourceScore() const;

    void AddToHash(StateHash& hash) const;

private:
    int ScoreOf(const std::vector<ResourcePair>& gains) const;

    const MatchSetup& _setup;
    const Configurator& _tables;
    const Table<ResourceConfig>& _resources;
    const GameBuffController& _buffs;
    std::vector<int> _waitingGifts;  // By the resource's place. Frames bring them again after a restart.
    std::map<int64_t, std::vector<ResourcePair>> _gainsByPlayer;  // As the frames told them.
    int _productionChanges = 0;
};
