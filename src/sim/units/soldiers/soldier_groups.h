#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "sim/core/state_hash.h"
#include "sim/units/soldiers/army_records.h"

class ArmyNews;
class Bonds;
class GameBuffController;
class GameTimer;
class MatchTables;
class ResourceModel;
class Scope;
class SoldierBehaviourSystem;
class SoldierModel;
class SoldierPlacement;
struct MatchSetup;

// Creates groups, changes their levels and sizes, and revives their dead. Player ids must not be LocalPlayer.
class SoldierGroups {
public:
    explicit SoldierGroups(Scope& match);

    // Adds a group at its first level. Null if the player's tables lack the group.
    SoldierGroupDao* AddSoldierGroup(int configId, int nameId, int64_t playerId);

    // Adds a level. The last one costs the owner 1 rare resource, unless it comes from a buff.
    void UpgradeSoldierGroup(SoldierGroupDao& group, bool fromBuff);

    // Changes the level at no cost and without a voice line. False if there is no such level.
    bool ChangeSoldierGroupToLevel(SoldierGroupDao& group, int level);

    // Removes a level. The group's present soldiers stay at the old level.
    void DowngradeSoldierGroup(SoldierGroupDao& group);

    // Adds `count` to the number of extra soldiers that buffs give to groups. Call OnBuffChangeSoldierCount to resize
    // the groups. `key` is "all", a tag or a group's key.
    void OnAddSoldierCount(int64_t playerId, const std::string& key, int count);
    // Resizes the player's groups with this key or tag. "all" means every group.
    void OnBuffChangeSoldierCount(int64_t playerId, const std::string& key);
    void OnAddSoldierRebornSpeed(int64_t playerId, const std::string& key, Fix speed);
    int GetSoldierAddCount(int64_t playerId, const SoldierGroupConfig& group) const;
    Fix GetSoldierRebornSpeed(int64_t playerId, const SoldierGroupConfig& group) const;

    void SpawnSavedSoldiers();
    void OnSoldierDead(int soldierId, Vector3d position);  // A buff may revive him at once.
    void UpdateSoldierReborn(Fix now);                     // Revives the dead of each group one by one.

    void AddToHash(StateHash& hash) const;

private:
    template <typename Term>
    using TermsByPlayer = std::map<int64_t, std::map<std::string, Term, std::less<>>>;

    void SetLevel(SoldierGroupDao& group, int level);
    void FillUp(SoldierGroupDao& group, int size);
    void ThinOut(SoldierGroupDao& group, int size);
    void Recover(SoldierDao& soldier, const SoldierGroupDao& group, Vector3d position = {});
    void Spawn(const SoldierDao& soldier, Vector3d position = {});

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const GameTimer& _timer;
    GameBuffController& _buffs;
    SoldierBehaviourSystem& _entities;
    ResourceModel& _stock;
    SoldierModel& _model;
    ArmyNews& _news;
    Bonds& _bonds;
    SoldierPlacement& _placement;
    TermsByPlayer<int> _soldierCountAddByPlayer;
    TermsByPlayer<Fix> _soldierRebornSpeedByPlayer;
};
