#pragma once

#include "sim/commands/battle_history.h"
#include "sim/core/match_setup.h"
#include "sim/save/run_save.h"

// All that it takes to run a match again, tick by tick.
struct MatchRecord {
    std::string rules;  // MatchRules of the game in which it was played.
    MatchSetup setup;
    RunSave save;                                // What the match began with.
    std::vector<FrameData> frames;               // See Add.
    int frameCount = 0;                          // How many have run.
    int seconds = -1;                            // That they took by the match's clock. Older records don't tell it.
    std::vector<SavingMessageInfo> ownCommands;  // For the own town in a battle.
    RECORD(MatchRecord, rules, setup, save, frames, frameCount, seconds, ownCommands)

    // A frame that has run. Kept if it holds commands or advanced farther or less far than the one before.
    void Add(FrameData frame);

    // One long line, to be copied and pasted. Throws for any other text.
    std::string ToText() const;
    static MatchRecord FromText(std::string_view text);

    // The rules alone, for what another version has written may be unreadable. Empty for one from before they were
    // noted.
    static std::string RulesOf(std::string_view text);
};
