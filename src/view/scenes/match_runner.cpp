#include "view/scenes/match_runner.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"
#include "online/multiplayer/battle_save.h"
#include "sim/building/building_events.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/match/room/frame_comparison.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/timers/match_timers.h"

namespace {

constexpr double SecondsBetweenPictures = 0.2;  // While the match catches up.
// The speed of the screen's clock while the match is paused or held.
constexpr float PausedScale = 0.1f;

}  // namespace

HostedMatch::HostedMatch(Scope& app, PreparedMatch next)
    : room(std::move(next.room)),
      server(next.record),
      match(app, std::move(next.setup), room ? *room : server, std::move(next.save)) {
    match.Need<BattleHistory>().Restore(std::move(next.record.ownCommands));
    if (room) OpenBattleHistory(match);
    match.Start();
}

MatchRunner::MatchRunner(Scope& scene)
    : _match(scene.Need<HostedMatch>().match),
      _frames(_match.Need<FrameSyncService>()),
      _timer(_match.Need<GameTimer>()),
      _cues(_match.Need<Cues>()),
      _events(scene.Need<EventBus>()),
      _screenTimers(scene.Need<MatchTimers>()),
      _clock(scene.Need<FrameClock>()),
      _app(scene.Need<App>()),
      _lastUpdate(_clock.RealTime()) {
    // Copies the record to the clipboard, so that a developer can play the match again.
    scene.Need<EventBus>().Listen<ON_FRAMES_COMPARED>(
        *this,
        [&screen = scene.Need<Screen>()](const FramesComparedArg& result) { screen.SetClipboard(result.record); });
    if (_match.Need<MatchSetup>().isPlayBack) return;
    scene.Need<EventBus>().Listen<ON_GAME_OVER>(*this, [this](const GameOverArg&) { KeepRecord(); });
    scene.Need<EventBus>().Listen<ON_EXIT_GAME>(*this, [this] { KeepRecord(); });
}

// Keeps the record of the match for a replay.
void MatchRunner::KeepRecord() {
    if (_timer.TimeFreeze() || _match.Need<LessonRules>().inLesson || std::exchange(_isRecordKept, true)) return;
    _app.Need<LoadingManager>().KeepLastMatch(_match.Record());
}

void MatchRunner::Updated() {
    RunTicks();
    // A replay repeats the speed changes of the match.
    const bool isRecordMoving = IsPlayBack() && _timer.LastStep() > Fix::Zero;
    _clock.SetScale(isRecordMoving ? Speed() * float(_timer.LastStep() / Fix::PointOne) : Speed());
    _cues.RaiseOn(_events);
    _screenTimers.AfterTicks();
}

bool MatchRunner::IsPlayBack() const { return _match.Need<RoomLink>().IsPlayBack(); }

float MatchRunner::Speed() const {
    return _timer.IsPause() || _timer.IsHeld() ? PausedScale : float(_timer.TimeScale());
}

// Runs the ticks that are due. A match that is far behind skips most pictures.
void MatchRunner::RunTicks() {
    const double now = _clock.RealTime(), sinceUpdate = now - std::exchange(_lastUpdate, now);
    if (!_skipsPicture) _lastPicture = now;  // Counts from the end of a picture, because drawing can take long.
    const int before = _frames.CurrentFrameIndex();
    // A match in a room also goes on in the background, where the other clocks stand still.
    const bool isInRoom = _match.Need<MatchSetup>().IsPlayedInRoom();
    _match.Update(isInRoom ? sinceUpdate : _clock.UnscaledDeltaTime() * (IsPlayBack() ? Speed() : 1));
    const bool isFarBehind = _frames.CurrentFrameIndex() - before == Match::MaxPlayingSpeed;
    _skipsPicture = isFarBehind && now - _lastPicture < SecondsBetweenPictures;
    if (_skipsPicture) _app.SkipPicture();
}

void MatchRunner::Destroyed() { _clock.SetScale(1); }
