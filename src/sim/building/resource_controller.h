#pragma once

#include "sim/building/building_production_buffs.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/data/localization.h"

// The economy of a match: what working buildings produce, consume, hold and store.
class ResourceController : public ControllerBasic {
public:
    explicit ResourceController(Scope& match);

    // Starts the building's benefits. The resources that it gives are multiplied by `productivity`.
    void OnBuildingBuildFinished(BuildingDao& building, Fix productivity);

    // Removes the benefits of a building that is ruined, removed or upgraded.
    void OnBuildingStopWorking(BuildingDao& building);
    // Gives a recovered building its benefits back.
    void OnBuildingRecoverWorking(BuildingDao& building);

    // The daily production of the local player's town, minus its consumption.
    int GetResProductionSpeed(std::string_view key) const;
    bool CheckProductionListSatisfied(const std::vector<ResourceKeyPair>& changes, int count = 1) const;

    // Daily production and consumption. Empty for a ruin.
    std::vector<ResourceKeyPairBuff> GetBuildingProductionList(TileIndex index) const;
    // Daily production and consumption. For a ruin: the values after its repair.
    std::vector<ResourceKeyPairBuff> CalculateBuildingProductionList(const BuildingDao& building) const;
    // The daily production of a planned building.
    std::vector<ResourceKeyPairBuff> CalculateProductionIfBuilt(const BuildingConfig& config, TileIndex index,
                                                                Fix productivity) const;

    std::vector<ResourceKeyPair> GetHeldResources(const BuildingDao& building) const;

    // What neighbours would add to a planned building's static resources. `given` lists the building's own resources.
    std::vector<ResourceKeyPair> CalculateBuffResourceModificationListIfBuilt(
        const BuildingConfig& config, TileIndex index, const std::vector<ResourceKeyPair>& given) const;

    // For a planned building: the effects of each neighbour on it.
    std::vector<ProductionInfluence> CalculateInfluencesOnIfBuilt(const BuildingConfig& config, TileIndex index) const;
    // For a planned building: its effects on each neighbour.
    std::vector<ProductionInfluence> CalculateInfluencesOfIfBuilt(const BuildingConfig& config, TileIndex index) const;

    void OnReceiveGiveResource(int64_t fromPlayerId, const std::string& key, int count);
    void OnGiveOutResource(int64_t toPlayerId, const std::string& key, int count);

    // Adds resources from another player. Shows a message if some of them must wait for storage capacity.
    void TakeIn(const std::string& key, int count);

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override { _stock.AddToHash(hash); }

private:
    void SetWorking(BuildingDao& building, bool working);
    void OnTownChanged();
    void OnBuffChanged(const GameBuffBase& buff, int sign);
    void UpdateStaticGains();
    BuildingDao Planned(const BuildingConfig& config, TileIndex index) const {
        return {.player_id = PlayerId(), .index = index, .config = &config};
    }
    BuildingProductionBuffs ProductionBuffs() const { return {_buildings, _buffs, _tables}; }

    void EveryDayUpdate(Fix now);
    int YieldOf(const ResourceConfig& resource, const GlobalBuffData& rates, Fix now) const;
    void ReportGains();

    // The net daily production of the local player's town, in the order of the resource table.
    const std::vector<int>& Production() const;
    ResourceKeyPairBuff InWeather(const ResourceKeyPair& change, Fix ratio, int64_t ownerId = LocalPlayer) const;
    void AddTo(std::vector<int>& amounts, const std::string& key, int count) const;

    void TellOfGift(const char* hint, int64_t otherPlayerId, const std::string& key, int count);

    const MatchTables& _tables;
    const Table<ResourceConfig>& _resources;
    const Localization& _texts;
    DataUtil& _times;
    Commands& _commands;
    const FrameSyncService& _frames;
    Cues& _cues;
    GameBuffController& _buffs;
    BuildingModel& _buildings;
    ResourceModel& _stock;
    bool _staticGainsAreStale = false;
    int _ticks = 0;
    int _reportsToSkip = 0;     // How many more reports to skip while waiting for the last one to arrive.
    std::vector<int> _takings;  // Scratch memory of EveryDayUpdate.

    mutable std::vector<int> _production;  // Updated on demand after a change.
    mutable int _productionChanges = -1;
};
