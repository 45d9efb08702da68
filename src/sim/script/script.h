#pragma once

#include <filesystem>
#include <sstream>
#include <string>
#include <vector>

#include "sim/match/match.h"

// What a player does in a match and what must then be true, by ticks. A line is a tick, a word and what the word needs;
// script_words.cpp tells the words. Empty lines and what follows a # do not count.
//
//     0    start
//     20   speed 2
//     100  expect time >= 18
class Script {
public:
    Script() = default;
    explicit Script(const std::filesystem::path& path);

    // He presses start and lets the match run.
    static Script JustStart();

    // Runs the lines of the coming tick. What they do acts in it; what they expect is tested on the state before it.
    void Run(int tick, Match& match);

    int LastTick() const { return _lines.empty() ? 0 : _lines.back().tick; }

    // Every line has run, none was refused, and everything was as expected.
    bool AllHeld() const { return _next == _lines.size() && _failures == 0; }

private:
    struct Line {
        int tick = 0;
        std::string word;
        std::string rest;
    };

    std::vector<Line> _lines;
    size_t _next = 0;
    int _failures = 0;
};
