#pragma once

#include "sim/core/controller_basic.h"

class Cues;

// A cue: the first wave of a free map is over, or the match, so the next match of that difficulty and level gets
// another map.
struct FreeMapArg {
    int difficulty = 0;
    int difficultyLevel = 0;
};
struct ON_FREE_MAP_USED_UP : EventWith<FreeMapArg> {};

// Tells when the run's free map is used up. What the run was started with stands in MatchSetup and in SummaryModel.
class SummaryController : public ControllerBasic {
public:
    explicit SummaryController(Scope& match);

private:
    void TellThatMapIsUsedUp();

    Cues& _cues;
};
