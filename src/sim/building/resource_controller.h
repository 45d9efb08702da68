#pragma once

#include "sim/building/building_production_buffs.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/data/localization.h"

// The economy of a match. A building that works makes and uses up resources day by day, holds static ones such as
// people, gives room to store the others, and has its buffs in force. Once a game day the local player's stock is
// settled.
//
// BuildingLife reports the turns in a building's life here; BuildingPayments pays for them from the ResourceModel.
class ResourceController : public ControllerBasic {
public:
    explicit ResourceController(Scope& match);

    // It begins to work, for the first time or at its next level. `productivity` is the factor of its place.
    void OnBuildingBuildFinished(BuildingDao& building, Fix productivity);

    // It is ruined, removed or replaced by its next level, and all that it brought goes. Rebuilt it brings the same
    // again.
    void OnBuildingStopWorking(BuildingDao& building);
    void OnBuildingRecoverWorking(BuildingDao& building);

    // What the local player's town makes of a resource in a day, less what it uses up.
    int GetResProductionSpeed(std::string_view key) const;
    bool CheckProductionListSatisfied(const std::vector<ResourceKeyPair>& changes, int count = 1) const;

    // What a building makes and uses up in a day, and what one of the local player would make there.
    std::vector<ResourceKeyPairBuff> GetBuildingProductionList(TileIndex index) const;
    std::vector<ResourceKeyPairBuff> CalculateBuildingProductionList(const BuildingDao& building) const;  // Once whole.
    std::vector<ResourceKeyPairBuff> CalculateProductionIfBuilt(const BuildingConfig& config, TileIndex index,
                                                                Fix productivity) const;

    // The static resources that a building gives for as long as it works.
    std::vector<ResourceKeyPair> GetHeldResources(const BuildingDao& building) const;

    // What the neighbours there would add to the static resources among those that it gives.
    std::vector<ResourceKeyPair> CalculateBuffResourceModificationListIfBuilt(
        const BuildingConfig& config, TileIndex index, const std::vector<ResourceKeyPair>& given) const;

    // The influences building by building, for all resources: what each around it would do to it, and it to each.
    std::vector<ProductionInfluence> CalculateInfluencesOnIfBuilt(const BuildingConfig& config, TileIndex index) const;
    std::vector<ProductionInfluence> CalculateInfluencesOfIfBuilt(const BuildingConfig& config, TileIndex index) const;

    // Gifts between players.
    void OnReceiveGiveResource(int64_t fromPlayerId, const std::string& key, int count);
    void OnGiveOutResource(int64_t toPlayerId, const std::string& key, int count);

    // What comes from another player's store. For as much of it as has to wait for room, the player is told so.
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

    // Amounts of all resources, by their ids.
    const std::vector<int>& Production() const;
    ResourceKeyPairBuff InWeather(const ResourceKeyPair& change, Fix ratio) const;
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
    int _reportsToSkip = 0;     // While one of gains is on its way.
    std::vector<int> _takings;  // Of a settlement, beside the yield. Kept for its memory.

    mutable std::vector<int> _production;  // Made anew when someone asks for it after a change.
    mutable int _productionChanges = -1;
};
