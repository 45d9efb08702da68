#pragma once

#include <cstdint>
#include <map>
#include <string_view>

#include "sim/core/controller_basic.h"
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

// Runs the armies of all players.
class SoldierController : public ControllerBasic {
public:
    explicit SoldierController(Scope& match);

    // In these functions, an `ownerId` of Everybody means the first player.

    // Null if the player has not unlocked the tower.
    const DefenceTowerDao* GetDefenceTowerDaoByKey(std::string_view key, int64_t ownerId) const;

    // False only for an unlocked tower that is out of stock.
    bool CheckCanBuildDefenceTower(std::string_view buildingKey, int64_t ownerId) const;

    // The number of the player's towers of this kind that are not ruins.
    int GetDefenceTowerUnitCount(std::string_view key, int64_t ownerId) const;
    // How many of the player's soldier groups and kinds of towers share the tower's most common tag.
    int GetDefenceTowerSameTagCount(std::string_view key, int64_t ownerId) const;
    // The number of the player's living soldiers and towers that are not ruins.
    int GetAllFightUnitCount(int64_t ownerId) const;

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void OnTickEnd() override;
    void AddToHash(StateHash& hash) const override;

private:
    void HandleCommands(Commands& commands);
    bool RefusesNewUnit(int64_t playerId) const;
    void ListenToEntities();
    void RaisePredefinedArmy(const SoldierPredefine& army);
    void CalculateFightUnitCount();
    void UpdateSoldierCountForECS();

    const Configurator& _tables;
    const BuildingModel& _buildings;
    const Bonds& _bonds;
    Cues& _cues;
    SoldierBehaviourSystem& _entities;
    SoldierModel& _model;
    ArmyNews& _news;
    SoldierGroups& _groups;
    DefenceTowers& _towers;
    std::map<int64_t, int> _fightUnitCountByPlayer;
    // The damage that towers have dealt to enemies in this tick.
    std::map<int, int64_t> _damageByBuildingRow;
};
