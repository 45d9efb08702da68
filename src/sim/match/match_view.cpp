#include "sim/match/match_view.h"

#include <stdexcept>

#include "sim/building/building_events.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/map_custom_args.h"
#include "sim/match/building_requests.h"
#include "sim/match/match.h"
#include "sim/match/run_saver.h"
#include "sim/units/progress/level_up_requests.h"

void RunNotes::SetIntegerByKey(std::string_view key, int value) { _store.SetIntegerByKey(key, value); }
void RunNotes::SetFloatByKey(std::string_view key, float value) { _store.SetFloatByKey(key, value); }
void RunNotes::SetStringByKey(std::string_view key, std::string value) { _store.SetStringByKey(key, std::move(value)); }

MatchView::MatchView(Match& match)
    : _match(match),
      _requests(match.Need<BuildingRequests>()),
      _levelUps(match.Need<LevelUpRequests>()),
      _commands(match.Need<Commands>()),
      _timer(match.Need<GameTimer>()),
      _frames(match.Need<FrameSyncService>()),
      _room(match.Need<RoomLink>()),
      _saver(match.Find<RunSaver>()),
      _notes(match.Need<DataUtil>()) {}

std::string MatchView::GetMapCustomArgByKey(std::string_view key) const { return ::GetMapCustomArgByKey(_match, key); }

StateHash MatchView::Hash() const { return static_cast<const Match&>(_match).Hash(); }

Task<> MatchView::SaveRun() const {
    if (!_saver || _timer.TimeFreeze()) co_return;
    const bool isSaved = co_await _saver->OnSaveDocuments();
    if (!isSaved) throw std::runtime_error("the run is not saved");
}

void MatchView::StartGame() { _match.Need<EventBus>().Dispatch<INIT_START_GAME>(); }

void MatchView::SetTimeScale(int timeScale) { _timer.SetTimeScale(timeScale); }

void MatchView::LockPause(bool forBuilding) {
    if (IsScripted())
        ++_idleLocks;
    else
        _timer.LockPause(forBuilding);
}

void MatchView::UnlockPause() {
    if (_idleLocks > 0)
        --_idleLocks;
    else
        _timer.UnlockPause();
}

void MatchView::Pause() { _timer.Pause(); }
void MatchView::Resume() { _timer.Resume(); }

void MatchView::SetTimeHeld(const void* holder, bool held) { _timer.SetHeld(holder, held && !IsScripted()); }

void MatchView::Stop() {
    _commands.Stop();
    _frames.Stop();
}

bool MatchView::IsPlayBack() const { return _room.IsPlayBack(); }
