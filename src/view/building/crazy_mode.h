#pragma once

#include "sim/math/vectord.h"

class GameTimer;
class MatchView;
class RunNotes;

// The mark of a building that has gone wild, for as long as it stands. The run's store notes since when.
class CrazyMode {
public:
    CrazyMode(MatchView& match, TileIndex building);

    void Enter();
    bool IsOn() const { return _isOn; }

private:
    const GameTimer& _timer;
    RunNotes& _notes;
    const TileIndex _building;
    bool _isOn = false;
};
