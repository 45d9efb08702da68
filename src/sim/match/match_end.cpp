#include "sim/match/match_end.h"

#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/core/consts.h"
#include "sim/core/cues.h"
#include "sim/map/map_controller.h"
#include "sim/match/run_saver.h"
#include "sim/units/progress/level_up_model.h"

namespace {

std::vector<GameEndBuildingInfo> CountBuildings(const BuildingModel& town) {
    OrderedMap<int64_t, OrderedMap<int, GameEndBuildingInfo>> counts;
    for (const BuildingDao* building : town.GetBuildingList()) {
        GameEndBuildingInfo& info = counts[building->player_id][building->config_id];
        info.PlayerId = building->player_id;
        info.Id = building->config_id;
        ++(building->damaged ? info.DamageCount : info.Count);
    }
    std::vector<GameEndBuildingInfo> list;
    for (const auto& [player, kinds] : counts) {
        for (const auto& [kind, info] : kinds) list.push_back(info);
    }
    return list;
}

}  // namespace

MatchEnd::MatchEnd(Scope& match)
    : ControllerBasic(match),
      _match(match),
      _notes(match.Need<DataUtil>()),
      _cues(match.Need<Cues>()),
      _timer(match.Need<GameTimer>()),
      _army(match.Need<SoldierModel>()) {
    ListenEvent<SET_GAME_OVER>([this](const GameOverArg& end) { OnGameOver(end.win); });
}

void MatchEnd::OnGameOver(bool win) {
    if (_isOver) return;
    _win = win;
    GameOverArg end = {win};
    if (_setup.lesson.inLesson) return _cues.Tell<SET_GAME_OVER>(end);
    _scores = CountScores();
    _damage = _army.Data().damage_record_list;
    _isOver = true;
    if (auto* saver = _match.Find<RunSaver>()) saver->StopSaving();
    _events.Dispatch<ON_GAME_OVER>(end);
    _cues.Tell<ON_GAME_OVER>(end);
}

MatchScores MatchEnd::CountScores() const {
    const auto& progress = _match.Need<LevelUpModel>();
    return {.buildings = CountBuildings(_match.Need<BuildingModel>()),
            .goods = _match.Need<ResourceModel>().GetPlayerResourceScore(),
            .experience = progress.GetPlayerExpList(),
            .killCount = progress.GetKillCount(),
            .unlockedTiles = _match.Need<MapController>().GetCurrentUnlockTileCount(),
            .time = _timer.CurrentTime()};
}

Task<bool> MatchEnd::CanTryAgain() const {
    const bool isLost = _isOver && !_win && !_setup.IsRemoteServer() && _setup.mapType != GameMapType::EndlessMap;
    auto* runs = _match.Find<DataCenter>();
    if (!isLost || _setup.isPlayBack || !runs ||
        _notes.GetIntegerByKey(Consts::FileBackKey, 0) >= Consts::MaxFileBackTime)
        co_return false;
    co_return co_await runs->HasBackup(_setup.savePathType);
}

Task<MatchSetup> MatchEnd::OnGameOverFileBack() const {
    MatchSetup setup = _setup;
    setup.fileBackTime = _notes.GetIntegerByKey(Consts::FileBackKey, 0) + 1;
    co_await _match.Need<DataCenter>().CopyBackupFileToGameSave(setup.savePathType);
    co_return setup;
}

void MatchEnd::AddToHash(StateHash& hash) const {
    hash.Shared("isOver", _isOver);
    hash.Shared("win", _win);
}
