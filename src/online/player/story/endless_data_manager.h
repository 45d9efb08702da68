#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "engine/task/workers.h"
#include "sim/core/match_scores.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

struct EndlessBuffConfig;
struct EndlessConfig;

struct EndlessBuffDao {
    int Id = 0;
    std::string Traget;  // The unit that it is for; empty: all.
    RECORD(EndlessBuffDao, Id, Traget)
};

struct EndlessMallSelection {
    EndlessBuffDao BuffData;
    bool Bought = false;
    RECORD(EndlessMallSelection, BuffData, Bought)
};

struct EndlessSavingDao {
    int MoneyCount = 0;
    std::vector<EndlessBuffDao> ActiveBuffs;           // Bought, and good for all further levels.
    std::vector<EndlessMallSelection> BuffSelections;  // On offer until the next level.
    int CurrentLevel = 0;                              // The next one to play.
    int LastKillCount = 0;                             // As it was before the last level that was finished.
    int KillCount = 0;
    int64_t GameStartTime = 0;  // In Unix seconds.
    float GameTime = 0, GameRealTime = 0;
    std::vector<AchievementRecord> AchievementRecords;
    std::vector<TaskRecord> TaskRecords;
    int HeroId = 0;
    // Of the last level that was finished: a save of it that is left counts no more.
    int64_t CreditedLevelStartTime = 0;
    RECORD(EndlessSavingDao, MoneyCount, ActiveBuffs, BuffSelections, CurrentLevel, LastKillCount, KillCount,
           GameStartTime, GameTime, GameRealTime, AchievementRecords, TaskRecords, HeroId, CreditedLevelStartTime)
};

// What a finished level adds to its run.
struct FinishedEndlessLevel {
    int64_t startTime = 0;
    int killCount = 0;
    float gameTime = 0, realTime = 0;
    std::vector<AchievementRecord> achievementRecords;
    std::vector<TaskRecord> taskRecords;
    int money = 0;
};

// The player's endless run on this device: level after level with one hero, and buffs to buy in between. It outlasts
// the levels in a file of its own; the save of the level that is being played is a run of the DataCenter. One worker
// does what both ask for, in its order: what is written last counts, and stays with its player when he signs out.
class EndlessDataManager : public Owner {
public:
    explicit EndlessDataManager(Scope& account);

    bool HasDocument() const;

    // Nullopt before it is loaded, and while there is no run. Init begins a new one then.
    const std::optional<EndlessSavingDao>& EndlessLevelData() const { return _run; }
    Task<> LoadSaveAsync();
    Task<> Init();

    // Done when the run, as it is now, is on the disk.
    Task<> AsyncSaveDocument();
    Task<> DeleteSave();

    // The last row serves all levels after it. Null without any.
    const EndlessConfig* GetEndlessConfigByLevel(int level) const;

    // Three buffs on offer, drawn when they are missing. These need a loaded run.
    const std::vector<EndlessMallSelection>& GetBuffSelections();
    Task<bool> BuyBuff(size_t selection);  // False when the money is too short.
    Event<EndlessSavingDao> OnBuffChanged;

    Task<> OnFinishLevel(FinishedEndlessLevel level);

    // Starts the run's next level. Throws AbsentError when the tables have no map for it.
    Task<> LoadEndlessLevel();

private:
    EndlessSavingDao NewRun() const;
    std::vector<EndlessMallSelection> RandomBuffSelection() const;
    std::string DrawUnitFor(const EndlessBuffConfig& buff) const;
    Task<> ReadRun();

    Scope& _account;
    const Configurator& _tables;
    Workers& _workers;
    const std::filesystem::path _file;
    std::optional<EndlessSavingDao> _run;
    std::optional<Task<>> _reading;
};

// What was counted in a level, whether it was won or lost.
void AddLevel(EndlessSavingDao& run, const FinishedEndlessLevel& level);

// The buffs that were bought for a run, as a match takes them.
std::vector<EndlessBuffData> BoughtBuffs(const EndlessSavingDao& run);

// Adds what was counted again to what is known already.
void MergeAchievementRecord(std::vector<AchievementRecord>& stored, const std::vector<AchievementRecord>& added);
void MergeTaskRecord(std::vector<TaskRecord>& stored, const std::vector<TaskRecord>& added);
