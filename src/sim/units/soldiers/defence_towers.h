#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "sim/units/soldiers/army_records.h"

class ArmyNews;
class Bonds;
class BuildingModel;
class GameBuffController;
class MatchTables;
class ResourceModel;
class Scope;
class SoldierModel;
struct BuildingArg;
struct MatchSetup;

// The players' kinds of towers, with the level and the stock of each.
class DefenceTowers : public Owner {
public:
    explicit DefenceTowers(Scope& match);

    // Adds the tower with a full stock. Null if the player's tables lack it, or if he already has it.
    DefenceTowerDao* AddDefenceTower(std::string_view key, int64_t playerId);

    // Adds a level. The last one costs the owner 1 rare resource, unless it comes from a buff.
    void UpgradeDefenceTower(DefenceTowerDao& tower, bool fromBuff);
    void DowngradeDefenceTower(DefenceTowerDao& tower);

    void UpdateDefenceTowerCharge(Fix now);
    void CountUnits();

private:
    void SetLevel(DefenceTowerDao& tower, int level);
    std::vector<int> BuffsAtLevel(const DefenceTowerDao& tower) const;
    DefenceTowerDao* KindOf(int buildingConfigId, int64_t ownerId);
    void OnAddBuilding(const BuildingArg& building);
    void OnRemoveBuilding(const BuildingArg& building);

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const BuildingModel& _buildings;
    GameBuffController& _buffs;
    ResourceModel& _stock;
    SoldierModel& _model;
    ArmyNews& _news;
    Bonds& _bonds;
};
