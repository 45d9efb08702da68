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
    Fix currentExp;  // Towards the next level; never below 0.
    int killCount = 0;
    std::vector<int> taskFinishedList;
    int currentTask = -1;
    Fix totalBuildingExp;    // What buildings have brought.
    Fix damagedBuildingExp;  // What those are worth that lie in ruins.
    std::optional<LevelUpContentDao> soldier_level_up_content, lab_level_up_content;
    RECORD(LevelUpModelDao, currentLevel, currentExp, killCount, taskFinishedList, currentTask, totalBuildingExp,
           damagedBuildingExp, soldier_level_up_content, lab_level_up_content)
};

// The local player's level, experience, tasks and open choices: match.Need<LevelUpModel>(). Each device keeps its own
// player's only, so no rule that players share may ask for them.
class LevelUpModel : public ModelBasic<LevelUpModelDao> {
public:
    explicit LevelUpModel(Scope& match);

    int CurrentLevel() const { return _dao.currentLevel; }
    Fix CurrentExp() const { return _dao.currentExp; }

    // The last row serves all levels after it. Null when the table is empty.
    const LevelConfig* GetLevelConfig(int level) const;
    const LevelConfig* GetCurrentLevelConfig() const { return GetLevelConfig(CurrentLevel()); }
    int NeedExp(int level) const;  // To leave it, with his buffs.
    bool IsAbleToUpgradeLevel() const { return GetCurrentLevelConfig() && CurrentExp() >= NeedExp(CurrentLevel()); }

    // Experience alone raises no level: he has to make his choice.
    void AddExp(Fix exp);
    void OnUpgrade();
    void GuideAddOneLevel();  // For nothing, and it takes all experience.

    void ModifyTotalBuildingExp(Fix change) { Change().totalBuildingExp += change; }
    void ModifyDamagedBuildingExp(Fix change) { Change().damagedBuildingExp += change; }
    Fix GetDamagedExpRatio() const;

    int GetKillCount() const { return _dao.killCount; }
    void AddKillCount(int count) { Change().killCount += count; }

    // CalculateTotalExp is the local player's experience, including all that his levels took. The others store and
    // return what each player has reported. Null if he has not reported anything.
    Fix CalculateTotalExp() const;
    void SyncTotalExp(int64_t playerId, Fix total) { _totalExpByPlayer[playerId] = total; }
    std::optional<Fix> GetKnownTotalExp(int64_t playerId) const;
    std::vector<GameEndExpScore> GetPlayerExpList() const;

    int GetCurrentTask() const { return _dao.currentTask; }  // Or -1.
    bool IsTaskFinished(int id) const;
    void SetCurrentTask(int id) { Change().currentTask = id; }
    void OnCurrentTaskFinished();

    // Null while nothing is on offer. A new offer is saved at once: leaving the game draws no other.
    const LevelUpContentDao* GetLabLevelUpContent() const;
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
    OrderedMap<int64_t, Fix> _totalExpByPlayer;  // With others, as the frames told them.
};
