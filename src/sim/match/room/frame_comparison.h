#pragma once

#include <map>

#include "engine/base/owner.h"
#include "engine/event/event_bus.h"
#include "sim/commands/player_commands.h"

class Cues;
class Match;

struct FramesComparedArg {
    bool isSame = false;
    std::string record;  // The match as a text that can be played again: see MatchRecord.
};
struct ON_FRAMES_COMPARED : EventWith<FramesComparedArg> {};

// For developers: compares the health of buildings and soldiers on all devices of a match.
class FrameComparison : public Owner {
public:
    explicit FrameComparison(Match& match);

    void InputDebugTestFrameSync();

private:
    void DebugUploadFrameInfo() const;
    void OnFrameInfo(const ::DebugUploadFrameInfo& info);

    Match& _match;
    std::map<int64_t, ::DebugUploadFrameInfo> _frameInfos;  // By player.
};
