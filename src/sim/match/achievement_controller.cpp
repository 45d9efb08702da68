#include "sim/match/achievement_controller.h"

#include <algorithm>

#include "sim/core/achievement_events.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/building_rows.h"

void AchievementModel::RecordAchievementProgress(std::string_view key, std::string_view target, int delta) {
    std::vector<AchievementRecord>& records = _dao.achievement_records;
    const auto known = std::ranges::find_if(
        records, [&](const AchievementRecord& record) { return record.Key == key && record.Target == target; });
    if (known == records.end())
        records.push_back({std::string(key), std::string(target), delta});
    else
        known->Count += delta;
    MarkDirtyData();
}

void AchievementModel::RecordTaskProgress(std::string_view key, int delta) {
    const auto known = std::ranges::find(_dao.task_records, key, &TaskRecord::Key);
    if (known == _dao.task_records.end())
        _dao.task_records.push_back({std::string(key), delta});
    else
        known->Count += delta;
    MarkDirtyData();
}

// Does not save an empty record. Otherwise, runs of older versions could not be loaded.
void AchievementModel::OnSyncSave() {
    if (!_dao.achievement_records.empty() || !_dao.task_records.empty()) ModelBasic::OnSyncSave();
}

AchievementController::AchievementController(Scope& match)
    : ControllerBasic(match), _tables(match.Need<MatchTables>()), _model(match.Need<AchievementModel>()) {
    if (_setup.lesson.inLesson) return;
    ListenEvent<RECORD_ACHIEVEMENT_PROGRESS>([this](const AchievementArg& progress) {
        if (progress.amount != 0) _model.RecordAchievementProgress(progress.key, progress.target, progress.amount);
    });
    ListenEvent<RECORD_TASK_PROGRESS>([this](const TaskProgressArg& progress) {
        if (progress.count != 0) _model.RecordTaskProgress(progress.key, progress.count);
    });
    ListenEvent<ON_BUILDING_FINISH>([this](const OnBuildingFinishArg& building) {
        if (IsSelf(building.playerId)) OnBuildFinishEvent(building);
    });
}

void AchievementController::OnBuildFinishEvent(const OnBuildingFinishArg& building) {
    const BuildingConfig& config = *_tables.Of(LocalPlayer).Get<BuildingConfig>().At(building.configId);
    const BuildingTypeType type = config.building_type;
    const bool isHeadquarter = type == BuildingTypeType::HEADQUARTER;
    if (!isHeadquarter) {
        _model.RecordAchievementProgress("build_building", std::to_string(config.id), 1);
        _model.RecordTaskProgress("build_building", 1);
        if (type == BuildingTypeType::ATTACK) _model.RecordTaskProgress("build_defence_tower", 1);
    }
    if (!building.IsUpgrade) return;
    _model.RecordTaskProgress("upgrade_building", 1);
    if (isHeadquarter && config.next == -1) _model.RecordTaskProgress("headquarter_max_level", 1);
    if (type == BuildingTypeType::WOOD) _model.RecordTaskProgress("upgrade_logging_camp_0", 1);
    if (type == BuildingTypeType::STONE) _model.RecordTaskProgress("upgrade_stone_quarry_0", 1);
}
