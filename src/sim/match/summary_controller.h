#pragma once

#include "sim/core/controller_basic.h"

class Cues;

// A cue on free maps, after the first wave and at the end of the match. The next match of this difficulty and level
// then gets another map.
struct FreeMapArg {
    int difficulty = 0;
    int difficultyLevel = 0;
};
struct ON_FREE_MAP_USED_UP : EventWith<FreeMapArg> {};

class SummaryController : public ControllerBasic {
public:
    explicit SummaryController(Scope& match);

private:
    void TellThatMapIsUsedUp();

    Cues& _cues;
};
