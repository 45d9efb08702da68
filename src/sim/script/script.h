#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sim/match/match.h"

class Configurator;

// What a player does in a match and what must then be true, by ticks. A line is a tick, a word and what the word needs;
// content/README.md lists the words. Empty lines and what follows a # do not count.
//
//     0    start
//     20   speed 2
//     100  expect time >= 18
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

    // The setup as the script wants it before its match is made: with the word `peace` no enemies come.
    MatchSetup Prepare(MatchSetup setup) const;

    // Runs the lines of the coming tick. What they do acts in it; what they expect is tested on the state before it.
    void Run(int tick, Match& match);

    int LastTick() const { return _lines.empty() ? 0 : _lines.back().tick; }

    // In the same form: what was refused or not as expected, and the lines that have not run.
    std::vector<std::string> Failures() const;
    bool AllHeld() const { return Failures().empty(); }

private:
    struct Line {
        int number = 0;  // In the file.
        int tick = 0;
        std::string text;  // After the tick.
    };

    std::string Describe(const Line& line, std::string_view problem) const;

    std::string _file;
    std::vector<Line> _lines;
    size_t _next = 0;
    std::vector<std::string> _failures;
};
