#pragma once

#include "sim/math/vectord.h"

class GameTimer;
class MatchView;
class RunNotes;

// Whether one building is in crazy mode. An upgrade or removal ends it.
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
