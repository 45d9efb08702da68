#pragma once

#include <functional>
#include <sstream>
#include <stdexcept>
#include <string>

#include "sim/math/fix.h"

class Match;

// A line of a script, taken part by part. What is missing or is not what was asked for throws.
class ScriptLine {
public:
    explicit ScriptLine(const std::string& text) : _rest(text) {}

    std::string Text();
    Fix Number();
    int WholeNumber(int least, int most);

    // Takes the next part only if it is that word.
    bool Skip(const std::string& word);

    bool AtEnd() { return (_rest >> std::ws).eof(); }
    std::string Rest();  // All parts that are left, one blank between them.

private:
    std::istringstream _rest;
};

// A line is read first, which takes only the tables. What comes of it does something in a match, or looks at it.
using ScriptAction = std::function<void(Match&)>;
using ScriptValue = std::function<Fix(const Match&)>;

// Thrown by an action that the game does not let the player do now.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};
