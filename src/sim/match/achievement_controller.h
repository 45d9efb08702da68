#pragma once

#include <string_view>
#include <vector>

#include "sim/building/building_events.h"
#include "sim/core/controller_basic.h"
#include "sim/core/match_scores.h"
#include "sim/save/model_basic.h"

class MatchTables;

struct AchievementModelDao {
    std::vector<AchievementRecord> achievement_records;
    std::vector<TaskRecord> task_records;
    RECORD(AchievementModelDao, achievement_records, task_records)
};

// The local player's progress in this run, for the achievements and tasks of his account.
class AchievementModel : public ModelBasic<AchievementModelDao> {
public:
    explicit AchievementModel(Scope& match) : ModelBasic(match, "save.json", "achievement_model") {}

    void RecordAchievementProgress(std::string_view key, std::string_view target, int delta);
    void RecordTaskProgress(std::string_view key, int delta);

private:
    void OnSyncSave() override;
};

// Adds the local player's progress to the AchievementModel.
class AchievementController : public ControllerBasic {
public:
    explicit AchievementController(Scope& match);

private:
    void OnBuildFinishEvent(const OnBuildingFinishArg& building);

    const MatchTables& _tables;
    AchievementModel& _model;
};
