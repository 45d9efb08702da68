#pragma once

#include "sim/core/controller_basic.h"

class Cues;

// A cue: the player has used up his free map. His next match of the same difficulty and level gets another map.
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
