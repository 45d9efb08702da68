#pragma once

#include "sim/commands/battle_history.h"
#include "sim/core/match_setup.h"
#include "sim/save/run_save.h"

struct MatchRecord {
    std::string rules;  // The MatchRules of the game that recorded it.
    MatchSetup setup;
    RunSave save;                   // The state at the beginning of the match.
    std::vector<FrameData> frames;  // Only the frames that Add keeps.
    int frameCount = 0;             // The number of all frames that have run.
    int seconds = -1;               // The match time until now or until the match's end. -1 in older records.
    std::vector<SavingMessageInfo> ownCommands;  // For battles: see BattleHistory.
    RECORD(MatchRecord, rules, setup, save, frames, frameCount, seconds, ownCommands)

    // Counts a frame that has run. Stores it only if it is the first frame, has commands, or has another step than the
    // last stored frame.
    void Add(FrameData frame);

    // ToText returns one long line, for copy and paste. FromText throws if the text is not a valid record.
    std::string ToText() const;
    static MatchRecord FromText(std::string_view text);

    // Reads only the rules, because the rest of another version's record may be unreadable. Empty for older records
    // without rules.
    static std::string RulesOf(std::string_view text);
};
