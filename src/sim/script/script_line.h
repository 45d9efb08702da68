#pragma once

#include <functional>
#include <sstream>
#include <stdexcept>
#include <string>

#include "sim/math/fix.h"

class Match;

// Reads the parts of a script's line in order. Throws if a part is missing or invalid.
class ScriptLine {
public:
    explicit ScriptLine(const std::string& text) : _rest(text) {}

    std::string Text();
    Fix Number();
    int WholeNumber(int least, int most);

    // Takes the next part only if it equals `word`.
    bool Skip(const std::string& word);

    bool AtEnd() { return (_rest >> std::ws).eof(); }
    std::string Rest();  // All remaining parts, separated by blanks.

private:
    std::istringstream _rest;
};

// A ScriptAction acts in a match, and a ScriptValue returns a number from it.
using ScriptAction = std::function<void(Match&)>;
using ScriptValue = std::function<Fix(const Match&)>;

// An action throws this if the game does not allow it now.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};
