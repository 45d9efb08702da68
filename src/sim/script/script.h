#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sim/match/match.h"
#include "sim/script/script_line.h"

class Configurator;

// A new match on a map, for one player with the default cards at `cardLevel`. Throws if there is no such map.
MatchSetup NewSetupOnMap(const Configurator& tables, int mapId, int cardLevel = 0);

// A player's actions in a match, and the expected results:
//
//     0    start
//     20   speed 2
//     30   every 50 if stock population < 3 build house_0
//     100  expect time >= 17.9
//     end  expect won = 1
//
// content/scripts/README.md lists the words.
class Script {
public:
    Script() = default;

    // Throws if the file can't be read, has no lines, or has a line with an invalid tick.
    explicit Script(const std::filesystem::path& path);

    static Script JustStart();

    // Finds mistakes without a match. Each result has the form "file:line: problem".
    std::vector<std::string> Check(const Configurator& tables) const;

    // Applies the script's `peace` and `endless` to the setup. To be called before the match is created.
    MatchSetup Prepare(MatchSetup setup) const;

    // To be called before each tick.
    void Run(int tick, Match& match);

    // A run of the script can stop after this tick.
    int LastTick() const { return _lines.empty() ? 0 : _lines.back().tick; }
    bool HasSeenTheEnd() const { return _next > 0 && _next == _lines.size() && _lines.back().isAtEnd; }

    // The lines that have failed, and the first line that did not run.
    std::vector<std::string> Failures() const;
    bool AllHeld() const { return Failures().empty(); }

private:
    struct Line {
        int number = 0;
        int tick = 0;
        bool isAtEnd = false;
        int period = 0;    // For repeated lines, in ticks. 0: runs once.
        std::string text;  // The line's action, such as "build house_0".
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
