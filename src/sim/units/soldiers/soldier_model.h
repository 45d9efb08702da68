#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/save/model_basic.h"
#include "sim/units/soldiers/army_records.h"

class GameBuffController;
class GameTimer;
class MatchTables;
class StateHash;
struct InGameBuffConfig;
struct LeaderNameConfig;

// The soldiers, groups and kinds of towers of all players. Pointers to them stay valid until they are removed.
class SoldierModel : public ModelBasic<SoldierModelDao> {
public:
    explicit SoldierModel(Scope& match);

    // Soldiers

    const std::map<int, SoldierDao>& GetAllSoldierList() const { return _soldiers; }
    const SoldierDao* GetSoldierById(int soldierId) const;
    SoldierDao* GetSoldierById(int soldierId);
    std::vector<const SoldierDao*> GetPlayerSoldierList(int64_t playerId = LocalPlayer, bool includeDead = false) const;
    std::vector<const SoldierDao*> GetSoldierListByGroupId(int groupId, bool includeDead = false) const;
    std::vector<int> GetSoldierTypeList() const;  // For analytics: the id of each group's first soldier.

    int GenerateOneId() { return _dao.accu++; }
    SoldierDao& AddSoldier(const SoldierConfig& config, SoldierGroupDao& group);
    void RemoveSoldier(const SoldierDao& soldier);

    // Groups

    const std::list<SoldierGroupDao>& GetSoldierGroupList() const { return _groups; }
    std::list<SoldierGroupDao>& GetSoldierGroupList() { return _groups; }
    const SoldierGroupDao* GetSoldierGroupById(int groupId) const;
    SoldierGroupDao* GetSoldierGroupById(int groupId);
    std::vector<const SoldierGroupDao*> GetPlayerSoldierGroupList(int64_t playerId = LocalPlayer) const;
    const SoldierConfig* GetSoldierConfig(const SoldierGroupDao& group, int level) const;

    // The maximum health of the group, with dead soldiers and buffs.
    int GetHealthMax(const SoldierGroupDao& group) const;
    // The sum of GetHealthMax for the local player's groups.
    int GetSoldierTotalHealth() const;

    // Chooses the id of a leader's name for the next group, if possible an unused one. The choice stays the same until
    // a group is added.
    int GenerateGroupNameId() const;
    const LeaderNameConfig* GetSoldierLeaderNameConfigById(int nameId) const;

    SoldierGroupDao& AddSoldierGroupByConfig(const SoldierGroupConfig& config, int nameId, int64_t playerId);

    // Towers

    const std::list<DefenceTowerDao>& GetDefenceTowerList() const { return _towers; }
    std::list<DefenceTowerDao>& GetDefenceTowerList() { return _towers; }
    std::vector<const DefenceTowerDao*> GetPlayerDefenceTowerDaoList(int64_t playerId = LocalPlayer) const;
    const DefenceTowerDao* GetDefenceTowerDaoByKey(std::string_view key, int64_t playerId = LocalPlayer) const;
    DefenceTowerDao* GetDefenceTowerDaoByKey(std::string_view key, int64_t playerId = LocalPlayer);
    const DefenceTowerDao* GetDefenceTowerById(int id) const;
    const BuildingWeaponConfig* GetBuildingWeaponConfig(const DefenceTowerDao& tower, int level) const;

    // The buffs that a new tower of this kind would have.
    BuffContainer CreateFakeBuffContainer(const DefenceTowerDao& tower) const;

    // Null if the player's tables lack the tower, or if he already has it.
    DefenceTowerDao* AddDefenceTower(std::string_view key, int64_t playerId);

    // Groups and towers together

    bool HasUnit(std::string_view key, int64_t playerId = LocalPlayer) const;
    int CountGroupsAndTowers(int64_t playerId) const;
    int GetMaxFightUnitCount() const;  // How many soldier groups and kinds of towers a player can have in total.
    bool HasRoomForUnit(int64_t playerId = LocalPlayer) const {
        return CountGroupsAndTowers(playerId) < GetMaxFightUnitCount();
    }
    FightUnit UnitOf(const SoldierGroupDao& group) const;
    FightUnit UnitOf(const DefenceTowerDao& tower) const;
    std::string_view GetExtraTagByKey(std::string_view key, int64_t playerId = LocalPlayer) const;  // "" if none.
    std::vector<const InGameBuffDao*> GetTargetInGameBuffList(std::string_view key,
                                                              int64_t playerId = LocalPlayer) const;

    // Whether the player may take this buff card again for this unit.
    bool HasCardLeft(const InGameBuffConfig& card, std::string_view target, int64_t playerId = LocalPlayer) const;
    void RecordDamage(std::string_view key, int64_t damage);

    int PeekFromDowngradeGroupList() const;  // -1 if the list is empty.
    void PopFromDowngradeGroupList();

    // The row for the next level of the local player's army. The last row is for all further levels.
    const SoldierUpgradeLevelConfig* GetCurrentSoldierUpgradeLevelConfig() const;
    void LevelUp() { ++_dao.currentLevel; }

    SoldierModelDao& Change() { return _dao; }
    void AddToHash(StateHash& hash) const;

private:
    int64_t Resolve(int64_t playerId) const { return playerId == LocalPlayer ? _setup.localPlayerId : playerId; }
    BuffContainer MakeBuffContainer(FightUnit unit) const;

    // These add a saved or new record. False if the record is invalid or its rows no longer exist.
    bool Restore(SoldierGroupDao group);
    bool Restore(SoldierDao soldier);
    bool Restore(DefenceTowerDao tower);
    void OnSyncSave() override;

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const GameTimer& _timer;
    const GameBuffController& _buffs;

    // SoldierModelDao has lists for the same records, but fills them only while saving.
    std::map<int, SoldierDao> _soldiers;
    std::list<SoldierGroupDao> _groups;
    std::list<DefenceTowerDao> _towers;
};
