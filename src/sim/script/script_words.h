#pragma once

#include <sstream>
#include <stdexcept>
#include <string>

#include "sim/match/match.h"

// Thrown by a word that the game does not let the player do now.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What follows a word in its line, and the match in which it is said.
class ScriptLine {
public:
    ScriptLine(Match& match, const std::string& rest) : match(match), _rest(rest) {}

    // The next part. Throws when there is none, or no number.
    std::string Text();
    Fix Number();
    int WholeNumber() { return int(Number()); }
    bool AtEnd() { return (_rest >> std::ws).eof(); }

    Match& match;

private:
    std::istringstream _rest;
};

// Throws for a word that is refused or makes no sense, and for an expectation that does not hold.
void RunWord(const std::string& word, ScriptLine& line);
