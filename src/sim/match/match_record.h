#pragma once

#include "sim/commands/battle_history.h"
#include "sim/core/match_setup.h"
#include "sim/save/run_save.h"

struct MatchRecord {
    std::string rules;  // The MatchRules of the game that recorded it.
    MatchSetup setup;
    RunSave save;                   // The state at the beginning of the record.
    std::vector<FrameData> frames;  // Only frames that have commands or differ in `step` from the frame before.
    int frameCount = 0;             // The number of all frames that have run.
    int seconds = -1;               // The match time in this record, up to the match's end. -1 in older records.
    std::vector<SavingMessageInfo> ownCommands;  // The commands for the player's own town in a battle.
    RECORD(MatchRecord, rules, setup, save, frames, frameCount, seconds, ownCommands)

    // Counts a frame that has run. Stores the frame only if it has commands or a new time step.
    void Add(FrameData frame);

    // Returns one long line, for copy and paste.
    std::string ToText() const;
    // Throws if the text is not a valid record.
    static MatchRecord FromText(std::string_view text);

    // Returns the `rules` of a record, even if another version of the game has written it. Empty if the record has
    // none.
    static std::string RulesOf(std::string_view text);
};
