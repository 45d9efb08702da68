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
    std::string Traget;  // The unit that the buff adds; "" for any other buff.
    RECORD(EndlessBuffDao, Id, Traget)
};

struct EndlessMallSelection {
    EndlessBuffDao BuffData;
    bool Bought = false;
    RECORD(EndlessMallSelection, BuffData, Bought)
};

struct EndlessSavingDao {
    int MoneyCount = 0;
    std::vector<EndlessBuffDao> ActiveBuffs;           // The bought buffs. They apply to all later levels.
    std::vector<EndlessMallSelection> BuffSelections;  // The buffs on offer until the next level.
    int CurrentLevel = 0;                              // The number of finished levels.
    int LastKillCount = 0;                             // KillCount before the last finished level was added.
    int KillCount = 0;
    int64_t GameStartTime = 0;  // In Unix seconds.
    float GameTime = 0, GameRealTime = 0;
    std::vector<AchievementRecord> AchievementRecords;
    std::vector<TaskRecord> TaskRecords;
    int HeroId = 0;
    // When the last finished level started. If a save of that level is left over, it is deleted.
    int64_t CreditedLevelStartTime = 0;
    RECORD(EndlessSavingDao, MoneyCount, ActiveBuffs, BuffSelections, CurrentLevel, LastKillCount, KillCount,
           GameStartTime, GameTime, GameRealTime, AchievementRecords, TaskRecords, HeroId, CreditedLevelStartTime)
};

struct FinishedEndlessLevel {
    int64_t startTime = 0;
    int killCount = 0;
    float gameTime = 0, realTime = 0;
    std::vector<AchievementRecord> achievementRecords;
    std::vector<TaskRecord> taskRecords;
    int money = 0;
};

// The player's endless run: a series of levels with one hero, and buffs to buy between them.
class EndlessDataManager : public Owner {
public:
    explicit EndlessDataManager(Scope& account);
    ~EndlessDataManager();

    bool HasDocument() const;

    // Nullopt until it is loaded, or if there is no run. Init then creates one.
    const std::optional<EndlessSavingDao>& EndlessLevelData() const { return _run; }
    Task<> LoadSaveAsync();
    Task<> Init();

    // Writes the run to the disk, if there is one.
    Task<> AsyncSaveDocument();
    bool IsUnsaved() const { return _run && _newestSaved != _saveCount; }  // True until the last save has succeeded.
    Task<> DeleteSave();

    // Levels beyond the table use its last row. Null if the table is empty.
    const EndlessConfig* GetEndlessConfigByLevel(int level) const;

    // The buffs on offer, three at most. This and BuyBuff need a loaded run.
    const std::vector<EndlessMallSelection>& GetBuffSelections();
    Task<bool> BuyBuff(size_t selection);  // False if it is too expensive or already bought.
    Event<EndlessSavingDao> OnBuffChanged;

    Task<> OnFinishLevel(FinishedEndlessLevel level);

    // Starts the run's next level. Throws AbsentError if the tables have no map for it.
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
    int _saveCount = 0;
    int _newestSaved = 0;  // The number of the newest save that has succeeded.
    std::optional<Task<>> _reading;
};

// Adds a level's counters to the run, whether it was won or lost.
void AddLevel(EndlessSavingDao& run, const FinishedEndlessLevel& level);

std::vector<EndlessBuffData> BoughtBuffs(const EndlessSavingDao& run);

// Add new counts to the stored ones.
void MergeAchievementRecord(std::vector<AchievementRecord>& stored, const std::vector<AchievementRecord>& added);
void MergeTaskRecord(std::vector<TaskRecord>& stored, const std::vector<TaskRecord>& added);
