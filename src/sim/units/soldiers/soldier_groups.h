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

// Raises groups, changes their levels and sizes, and brings their dead back: match.Need<SoldierGroups>(). It keeps the
// soldiers' records and their entities in step. Player ids are the players' own, never LocalPlayer.
class SoldierGroups {
public:
    explicit SoldierGroups(Scope& match);

    // Null when the player has no such rows. What buffs add to its size comes when one of them next begins or ends.
    SoldierGroupDao* AddSoldierGroup(int configId, int nameId, int64_t playerId);

    // One level up. The last level costs its owner one of a rare resource, unless a buff brings it.
    void UpgradeSoldierGroup(SoldierGroupDao& group, bool fromBuff);

    // For lessons: at no cost and without a word. False when it has no such level.
    bool ChangeSoldierGroupToLevel(SoldierGroupDao& group, int level);

    // One level down; its soldiers stay as they are.
    void DowngradeSoldierGroup(SoldierGroupDao& group);

    // What buffs add, each for "all", a tag or a group's key. A count takes effect with OnBuffChangeSoldierCount.
    void OnAddSoldierCount(int64_t playerId, const std::string& key, int count);
    void OnBuffChangeSoldierCount(int64_t playerId, const std::string& key);
    void OnAddSoldierRebornSpeed(int64_t playerId, const std::string& key, Fix speed);
    int GetSoldierAddCount(int64_t playerId, const SoldierGroupConfig& group) const;
    Fix GetSoldierRebornSpeed(int64_t playerId, const SoldierGroupConfig& group) const;

    void SpawnSavedSoldiers();
    void OnSoldierDead(int soldierId, Vector3d position);  // A buff may bring him back on the spot.
    void UpdateSoldierReborn(Fix now);                     // Else a group's dead return one by one.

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
