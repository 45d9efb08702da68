#pragma once

#include <map>

#include "engine/base/owner.h"
#include "engine/event/event_bus.h"
#include "sim/commands/player_commands.h"

class Cues;
class Match;

// A cue for developers.
struct FramesComparedArg {
    bool isSame = false;
    std::string record;  // The match as a text that can be played again (MatchRecord).
};
struct ON_FRAMES_COMPARED : EventWith<FramesComparedArg> {};

// For developers: the devices of a match compare what they have of it. When one asks for it, each tells how healthy its
// buildings and soldiers are; once it knows this of all, it says whether they agree and writes a record into the log.
// Only a development server lets the others hear of it.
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
