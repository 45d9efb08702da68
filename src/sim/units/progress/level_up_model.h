#pragma once

#include <optional>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "sim/core/match_scores.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/save/model_basic.h"
#include "sim/units/progress/level_up_content.h"

class Cues;
class GameBuffController;
class StateHash;
struct MatchSetup;

struct LevelUpModelDao {
    int currentLevel = 0;
    Fix currentExp;  // Towards the next level. Never below 0.
    int killCount = 0;
    std::vector<int> taskFinishedList;
    int currentTask = -1;
    Fix totalBuildingExp;
    Fix damagedBuildingExp;  // The experience for buildings that are now ruins, without bonuses for neighbours.
    std::optional<LevelUpContentDao> soldier_level_up_content, lab_level_up_content;
    RECORD(LevelUpModelDao, currentLevel, currentExp, killCount, taskFinishedList, currentTask, totalBuildingExp,
           damagedBuildingExp, soldier_level_up_content, lab_level_up_content)
};

// The local player's level, experience, tasks and choices. Rules that all peers share must not read them.
class LevelUpModel : public ModelBasic<LevelUpModelDao> {
public:
    explicit LevelUpModel(Scope& match);

    int CurrentLevel() const { return _dao.currentLevel; }
    Fix CurrentExp() const { return _dao.currentExp; }

    // Levels beyond the table get its last row. Null if the table is empty.
    const LevelConfig* GetLevelConfig(int level) const;
    const LevelConfig* GetCurrentLevelConfig() const { return GetLevelConfig(CurrentLevel()); }
    int NeedExp(int level) const;  // The experience to get from `level` to the next one, with the player's buffs.
    bool IsAbleToUpgradeLevel() const { return GetCurrentLevelConfig() && CurrentExp() >= NeedExp(CurrentLevel()); }

    // Adds experience, but does not raise the level: the player must take a choice first.
    void AddExp(Fix exp);
    void OnUpgrade();
    // Raises the level without a choice, and resets the experience to 0.
    void GuideAddOneLevel();

    void ModifyTotalBuildingExp(Fix change) { Change().totalBuildingExp += change; }
    void ModifyDamagedBuildingExp(Fix change) { Change().damagedBuildingExp += change; }
    Fix GetDamagedExpRatio() const;

    int GetKillCount() const { return _dao.killCount; }
    void AddKillCount(int count) { Change().killCount += count; }

    // The local player's current experience, plus the cost of all his levels so far.
    Fix CalculateTotalExp() const;
    void SyncTotalExp(int64_t playerId, Fix total) { _totalExpByPlayer[playerId] = total; }
    // The experience that a player has reported, or null.
    std::optional<Fix> GetKnownTotalExp(int64_t playerId) const;
    // The total experience that each player has last reported. If the local player plays alone, only his own total.
    std::vector<GameEndExpScore> GetPlayerExpList() const;

    int GetCurrentTask() const { return _dao.currentTask; }  // -1: no task.
    bool IsTaskFinished(int id) const;
    void SetCurrentTask(int id) { Change().currentTask = id; }
    void OnCurrentTaskFinished();

    // Null if there is no open offer.
    const LevelUpContentDao* GetLabLevelUpContent() const;
    // Saves the offer at once, so that the player can't get another one by leaving the game.
    void AddLabUpgradeContent(LevelUpContentDao content);
    void UseLabUpgradeContent() { Change().lab_level_up_content.reset(); }

    const LevelUpContentDao* GetSoldierLevelUpContent() const;
    void AddSoldierUpgradeContent(LevelUpContentDao content);
    void PayForTrainSoldier();
    void UseSoldierUpgradeContent() { Change().soldier_level_up_content.reset(); }

    void AddToHash(StateHash& hash) const;

private:
    LevelUpModelDao& Change() {
        MarkDirtyData();
        return _dao;
    }
    void SetLevelAndExp(int level, Fix exp);

    const MatchSetup& _setup;
    const std::vector<LevelConfig>& _levels;
    const GameBuffController& _buffs;
    const EventBus& _events;
    Cues& _cues;
    OrderedMap<int64_t, Fix> _totalExpByPlayer;  // The last total that each player has reported.
};
