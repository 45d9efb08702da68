#include "sim/match/match_end.h"

#include "sim/core/consts.h"
#include "sim/core/cues.h"
#include "sim/match/run_saver.h"

MatchEnd::MatchEnd(Scope& match)
    : ControllerBasic(match),
      _match(match),
      _notes(match.Need<DataUtil>()),
      _cues(match.Need<Cues>()),
      _timer(match.Need<GameTimer>()),
      _progress(match.Need<LevelUpModel>()) {
    ListenEvent<SET_GAME_OVER>([this](const GameOverArg& end) { OnGameOver(end.win); });
}

void MatchEnd::OnGameOver(bool win) {
    if (_isOver) return;
    _win = win;
    GameOverArg end = {win};
    if (_setup.lesson.inLesson) return _cues.Tell<SET_GAME_OVER>(end);
    _time = Time();
    _killCount = KillCount();
    _isOver = true;
    if (auto* saver = _match.Find<RunSaver>()) saver->StopSaving();
    _events.Dispatch<ON_GAME_OVER>(end);
    _cues.Tell<ON_GAME_OVER>(end);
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
