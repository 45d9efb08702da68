#pragma once

#include <cstdint>
#include <map>
#include <string_view>

#include "sim/core/controller_basic.h"
#include "sim/core/fixed_coroutine.h"
#include "sim/units/soldiers/army_records.h"

class ArmyNews;
class Bonds;
class BuildingModel;
class Commands;
class Configurator;
class Cues;
class DefenceTowers;
class SoldierBehaviourSystem;
class SoldierGroups;
class SoldierModel;

// Runs the armies of all players: carries out their commands, writes what the soldiers' entities report into their
// records, and counts the units in each tick for the buffs that grow with them.
class SoldierController : public ControllerBasic {
public:
    explicit SoldierController(Scope& match);

    // What is asked about a building, with the owner that it names: Everybody's is in the first player's care.

    // Null when he has not unlocked such a tower.
    const DefenceTowerDao* GetDefenceTowerDaoByKey(std::string_view key, int64_t ownerId) const;

    // False only for an unlocked tower that is out of stock.
    bool CheckCanBuildDefenceTower(std::string_view buildingKey, int64_t ownerId) const;

    // His whole towers of a kind, his units that share a tag with them, and all his whole towers and living soldiers.
    int GetDefenceTowerUnitCount(std::string_view key, int64_t ownerId) const;
    int GetDefenceTowerSameTagCount(std::string_view key, int64_t ownerId) const;
    int GetAllFightUnitCount(int64_t ownerId) const;

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void OnTickEnd() override;
    void AddToHash(StateHash& hash) const override;

private:
    void HandleCommands(Commands& commands);
    bool RefusesNewUnit(int64_t playerId) const;
    void ListenToEntities();
    FixedCoroutine RaisePredefinedArmy(SoldierPredefine army);
    void CalculateFightUnitCount();
    void UpdateSoldierCountForECS();

    const Configurator& _tables;
    const BuildingModel& _buildings;
    const Bonds& _bonds;
    FixedCoroutineManager& _routines;
    Cues& _cues;
    SoldierBehaviourSystem& _entities;
    SoldierModel& _model;
    ArmyNews& _news;
    SoldierGroups& _groups;
    DefenceTowers& _towers;
    std::map<int64_t, int> _fightUnitCountByPlayer;
    std::map<int, int64_t> _damageByBuildingRow;  // Of this tick: there are too many hits to look up a key for each.
};
