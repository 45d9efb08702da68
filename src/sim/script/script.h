#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sim/match/match.h"
#include "sim/script/script_line.h"

class Configurator;

// A new match on a map, for one player who has the first cards at a level. Throws std::invalid_argument for no such
// map.
MatchSetup NewSetupOnMap(const Configurator& tables, int mapId, int cardLevel = 0);

// What a player does in a match and what must then be true, by ticks. A line is a tick, a word and what the word needs;
// content/scripts/README.md lists the words. Empty lines and what follows a # do not count.
//
//     0    start
//     20   speed 2
//     30   every 50 if stock population < 3 build house_0
//     100  expect time >= 18
//     end  expect won = 1
class Script {
public:
    Script() = default;

    // Throws when the file cannot be read or is empty, or a line has no tick in its order.
    explicit Script(const std::filesystem::path& path);

    // Presses start and lets the match run.
    static Script JustStart();

    // All that makes no sense, found without a match: unknown words, buildings and resources, wrong numbers, too little
    // or too much in a line. Each as "file:line: what".
    std::vector<std::string> Check(const Configurator& tables) const;

    // The setup as the script wants it before its match is made: see the words `peace` and `endless`.
    MatchSetup Prepare(MatchSetup setup) const;

    // Runs the lines of the coming tick. What they do acts in it; what they expect is tested on the state before it.
    void Run(int tick, Match& match);

    // Lines at the `end` run when the match is over, and wait for that for two hours of ticks.
    int LastTick() const { return _lines.empty() ? 0 : _lines.back().tick; }
    bool HasSeenTheEnd() const { return _next > 0 && _next == _lines.size() && _lines.back().isAtEnd; }

    // In the same form: what was refused or not as expected, and the lines that have not run.
    std::vector<std::string> Failures() const;
    bool AllHeld() const { return Failures().empty(); }

private:
    struct Line {
        int number = 0;  // In the file.
        int tick = 0;
        bool isAtEnd = false;
        int period = 0;    // Of a standing order, in ticks.
        std::string text;  // From the word on.
    };

    struct StandingOrder {
        Line line;
        ScriptAction action;
    };

    void ReadTiming(ScriptLine& parts, Line& line) const;
    void RunOnce(const Line& line, int tick, Match& match);
    bool Repeat(const StandingOrder& order, int tick, Match& match);
    void Fail(const Line& line, int tick, const std::exception& failure);
    std::string Describe(const Line& line, std::string_view problem) const;

    std::string _file;
    std::vector<Line> _lines;
    size_t _next = 0;
    std::vector<StandingOrder> _orders;
    std::vector<std::string> _failures;
};
