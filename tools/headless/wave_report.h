#pragma once

#include "engine/base/owner.h"

class Match;

// Prints a line for each wave, with the losses of both sides. Broken walls don't count.
class WaveReport : public Owner {
public:
    explicit WaveReport(Match& match);

    // Call this at the end of the match. Prints the waves that have come but are not printed yet.
    void Finish();

private:
    void PrintNext();

    Match& _match;
    int _nextWaveId = 0;
    int _killsBefore = 0, _soldiersLost = 0, _buildingsLost = 0;
};
