#pragma once

#include "engine/base/owner.h"

class Match;

// Prints a line for each beaten wave, with the number of enemies in its table row and the losses of both sides since
// the line before. Broken walls don't count as losses, because they are meant to be broken.
class WaveReport : public Owner {
public:
    explicit WaveReport(Match& match);

    // Prints the lines of all waves that have come but are not beaten, and of the last wave. The last wave's line waits
    // until now, because the wave's end event can come before its boss is dead.
    void Finish();

private:
    void PrintNext();

    Match& _match;
    int _nextWaveId = 0;
    int _killsBefore = 0, _soldiersLost = 0, _buildingsLost = 0;
};
