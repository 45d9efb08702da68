#include "sim/match/room/frame_comparison.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "sim/building/building_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/match/match.h"
#include "sim/units/soldiers/soldier_model.h"

FrameComparison::FrameComparison(Match& match) : _match(match) {
    auto& commands = match.Need<Commands>();
    commands.HandleBare(SyncMessage::DebugTestFrameSync, [this] { DebugUploadFrameInfo(); });
    commands.Handle<::DebugUploadFrameInfo>([this](const auto& info) { OnFrameInfo(info); });
}

void FrameComparison::InputDebugTestFrameSync() {
    _match.Need<FrameSyncService>().AddSyncCommand({SyncMessage::DebugTestFrameSync});
}

void FrameComparison::DebugUploadFrameInfo() const {
    ::DebugUploadFrameInfo info;
    for (const BuildingDao* building : std::as_const(_match.Need<BuildingModel>()).GetBuildingList()) {
        info.totalBuildingHealth += building->health;
        if (building->IsHeadquarter()) info.headquarterHealth = building->health;
    }
    for (const auto& [id, soldier] : _match.Need<SoldierModel>().GetAllSoldierList())
        info.totalSoldierHealth += soldier.IsDead() ? 0 : soldier.health;
    _match.Need<Commands>().Send(info);
}

void FrameComparison::OnFrameInfo(const ::DebugUploadFrameInfo& info) {
    _frameInfos[info.playerId] = info;
    if (_frameInfos.size() < _match.Need<MatchSetup>().players.size()) return;

    std::string lines, first;
    bool isSame = true;
    for (const auto& [playerId, told] : std::exchange(_frameInfos, {})) {
        const std::string sums = fmt::format("HeadquarterHealth: {} TotalBuildingHealth: {} TotalSoldierHealth: {}",
                                             told.headquarterHealth, told.totalBuildingHealth, told.totalSoldierHealth);
        if (first.empty()) first = sums;
        isSame &= sums == first;
        lines += fmt::format("Player: {} {}\n", playerId, sums);
    }
    const std::string record = _match.Record().ToText();
    LogInfo("对比结果: {} \n {}", isSame ? "一致" : "不一致", lines);
    LogInfo("{}", record);
    _match.Need<Cues>().Tell<SHOW_HINT>({isSame ? "同步对比结果：一致" : "同步对比结果：不一致"});
    _match.Need<Cues>().Tell<ON_FRAMES_COMPARED>({isSame, record});
}
