#include "sim/match/match_record.h"

#include <algorithm>

#include "engine/record/json.h"
#include "engine/text/bytes.h"
#include "sim/match/summary_model.h"

namespace {

constexpr Fix LongestStep = 10;  // In seconds. No match runs faster than at speed 100.

// A match does all of this in one tick. Many more would stop the game for minutes.
constexpr size_t MostCommands = 1000;
constexpr size_t MostCommandBytes = 512 * 1024;
constexpr size_t MostBuffs = 1000;
constexpr size_t MostPlayers = 100;  // Each has tables of 0.1 MB.

std::string JsonOf(std::string_view text) {
    std::string json = Miscs::Decompress(text);
    if (json == "null") throw JsonError("match record: null");
    return json;
}

bool IsPlayable(const FrameData& frame) {
    size_t bytes = 0;
    for (const SyncCommand& command : frame.syncCommands) bytes += command.args.size();
    return frame.step >= Fix::Zero && frame.step <= LongestStep && frame.syncCommands.size() <= MostCommands &&
           bytes <= MostCommandBytes;
}

bool ArePlayable(const std::vector<SavingMessageInfo>& ownCommands) {
    for (size_t place = MostCommands; place < ownCommands.size(); ++place) {
        if (ownCommands[place].FrameIndex <= ownCommands[place - MostCommands].FrameIndex) return false;
    }
    return true;
}

bool IsTooLarge(const MatchSetup& setup) {
    return setup.players.size() > MostPlayers || setup.endlessBuffs.size() > MostBuffs ||
           setup.players.size() * setup.randomBuffs.size() > MostBuffs;  // Each player gets all random buffs.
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
    const bool startsAtZero = record.frameCount == 0 || (!record.frames.empty() && record.frames[0].frameIndex == 0);
    if (!startsAtZero || !std::ranges::all_of(record.frames, IsPlayable) || !ArePlayable(record.ownCommands))
        throw JsonError("match record: broken frames");
    if (IsTooLarge(ContinueRun(record.save, record.setup))) throw JsonError("match record: too many players or buffs");
    return record;
}

std::string MatchRecord::RulesOf(std::string_view text) {
    NotedRules noted;
    ReadJson(JsonOf(text), noted, "match record");
    return noted.rules;
}
