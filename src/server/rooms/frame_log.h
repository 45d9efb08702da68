#pragma once

#include <cstddef>
#include <deque>
#include <vector>

#include "sim/commands/sync_command.h"

// The frames of a match, from 0 on, and the commands that wait for the next ones.
class FrameLog {
public:
    void Add(SyncCommand command);

    // The next frame, with as much of what waits as it may hold.
    FrameData Make();
    int Newest() const { return _next - 1; }  // -1 before the first.

    // What a member has missed of these, both included, in pieces: the last one listed is the last one covered. Before
    // it, frames without commands are left out.
    std::vector<FrameData> Between(int first, int last) const;

private:
    int _next = 0;
    std::deque<SyncCommand> _waiting;
    std::vector<FrameData> _withCommands;
};
