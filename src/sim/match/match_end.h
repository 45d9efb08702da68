#pragma once

#include "engine/task/task.h"
#include "sim/building/building_events.h"
#include "sim/core/controller_basic.h"
#include "sim/core/game_timer.h"
#include "sim/units/progress/level_up_model.h"

class Cues;
class DataUtil;

// Ends the match, once: ON_GAME_OVER tells all, and nothing is saved any more. In a lesson the lesson decides; it only
// gets the cue SET_GAME_OVER.
class MatchEnd : public ControllerBasic {
public:
    explicit MatchEnd(Scope& match);

    bool IsGameOver() const { return _isOver; }
    bool IsGameWin() const { return _win; }

    // When it ended, and how many enemies had fallen by then. Until it ends, those of now. With others the match goes
    // on behind its panel, and each device comes to that at its own pace.
    Fix Time() const { return _isOver ? _time : _timer.CurrentTime(); }
    int KillCount() const { return _isOver ? _killCount : _progress.GetKillCount(); }

    // Whether a lost run can be tried again from its backup. OnGameOverFileBack makes the backup the run's save, and
    // gives the setup of the match that goes on from there.
    Task<bool> CanTryAgain() const;
    Task<MatchSetup> OnGameOverFileBack() const;

    void AddToHash(StateHash& hash) const override;

private:
    void OnGameOver(bool win);

    Scope& _match;
    const DataUtil& _notes;
    Cues& _cues;
    const GameTimer& _timer;
    const LevelUpModel& _progress;
    bool _isOver = false;
    bool _win = false;
    Fix _time;
    int _killCount = 0;
};
