#include "sim/match/match_record.h"

#include <algorithm>

#include "engine/record/json.h"

void MatchRecord::Add(FrameData frame) {
    frameCount = frame.frameIndex + 1;
    if (frames.empty() || !frame.syncCommands.empty() || frame.step != frames.back().step) {
        frames.push_back(std::move(frame));
    }
}

void MatchRecord::OnAfterDeserialize() const {
    const auto hasRun = [](const FrameData& frame) { return frame.step >= Fix::Zero; };
    const bool startsAtZero = frameCount == 0 || (!frames.empty() && frames[0].frameIndex == 0);
    if (!startsAtZero || !std::ranges::all_of(frames, hasRun)) throw JsonError("match record: broken frames");
}
