#pragma once

#include "engine/task/task.h"
#include "sim/building/building_events.h"
#include "sim/core/controller_basic.h"
#include "sim/core/game_timer.h"
#include "sim/core/match_scores.h"
#include "sim/units/soldiers/soldier_model.h"

class Cues;
class DataUtil;

// Ends the match: raises ON_GAME_OVER and stops saving. In a lesson, it only raises the cue SET_GAME_OVER.
class MatchEnd : public ControllerBasic {
public:
    explicit MatchEnd(Scope& match);

    bool IsGameOver() const { return _isOver; }
    bool IsGameWin() const { return _win; }

    // The current scores, or those at the end of the match.
    MatchScores Scores() const { return _isOver ? _scores : CountScores(); }
    Fix Time() const { return _isOver ? _scores.time : _timer.CurrentTime(); }
    const std::vector<DamageRecordDao>& DamageRecords() const {
        return _isOver ? _damage : _army.Data().damage_record_list;
    }

    // Whether a lost run can be tried again from its backup.
    Task<bool> CanTryAgain() const;
    // Replaces the save by the backup, and returns the setup for continuing the run.
    Task<MatchSetup> OnGameOverFileBack() const;

    void AddToHash(StateHash& hash) const override;

private:
    void OnGameOver(bool win);
    MatchScores CountScores() const;

    Scope& _match;
    const DataUtil& _notes;
    Cues& _cues;
    const GameTimer& _timer;
    const SoldierModel& _army;
    bool _isOver = false;
    bool _win = false;
    MatchScores _scores;
    std::vector<DamageRecordDao> _damage;
};
