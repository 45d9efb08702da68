#pragma once

#include "engine/base/owner.h"

class Match;

// Prints a line for each wave when it is beaten: which enemies it brought, and the losses of either side since the line
// before. Walls are there to be broken, and do not count.
class WaveReport : public Owner {
public:
    explicit WaveReport(Match& match);

    // For those that are not beaten, and for the last one, whose boss may outlive the rest.
    void Finish();

private:
    void PrintNext();

    Match& _match;
    int _nextWaveId = 0;
    int _killsBefore = 0, _soldiersLost = 0, _buildingsLost = 0;
};
