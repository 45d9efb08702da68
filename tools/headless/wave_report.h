#pragma once

#include "engine/base/owner.h"

class Match;

// Prints a line for each beaten wave: the enemies of its row, and the losses of both sides since the line before. Walls
// don't count, because they are meant to be broken.
class WaveReport : public Owner {
public:
    explicit WaveReport(Match& match);

    // Prints the missing lines: those of waves that came but were not beaten, and that of the last wave, whose boss may
    // outlive its other enemies.
    void Finish();

private:
    void PrintNext();

    Match& _match;
    int _nextWaveId = 0;
    int _killsBefore = 0, _soldiersLost = 0, _buildingsLost = 0;
};
