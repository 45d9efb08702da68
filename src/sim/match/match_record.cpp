#include "sim/match/match_record.h"

#include <algorithm>

#include "engine/record/json.h"
#include "engine/text/bytes.h"

namespace {

constexpr Fix LongestStep = 10;  // In seconds. No match runs faster than at speed 100.

std::string JsonOf(std::string_view text) {
    std::string json = Miscs::Decompress(text);
    if (json == "null") throw JsonError("match record: null");
    return json;
}

struct NotedRules {
    std::string rules;
    RECORD(NotedRules, rules)
};

}  // namespace

void MatchRecord::Add(FrameData frame) {
    frameCount = frame.frameIndex + 1;
    if (frames.empty() || !frame.syncCommands.empty() || frame.step != frames.back().step) {
        frames.push_back(std::move(frame));
    }
}

std::string MatchRecord::ToText() const { return Miscs::Compress(WriteJson(*this, {.base64Bytes = true})); }

MatchRecord MatchRecord::FromText(std::string_view text) {
    MatchRecord record;
    ReadJson(JsonOf(text), record, "match record");
    const auto hasRun = [](const FrameData& frame) { return frame.step >= Fix::Zero && frame.step <= LongestStep; };
    const bool startsAtZero = record.frameCount == 0 || (!record.frames.empty() && record.frames[0].frameIndex == 0);
    if (!startsAtZero || !std::ranges::all_of(record.frames, hasRun)) throw JsonError("match record: broken frames");
    return record;
}

std::string MatchRecord::RulesOf(std::string_view text) {
    NotedRules noted;
    ReadJson(JsonOf(text), noted, "match record");
    return noted.rules;
}
