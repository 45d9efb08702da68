#pragma once

#include <functional>
#include <sstream>
#include <stdexcept>
#include <string>

#include "sim/math/fix.h"

class Match;

// Reads the parts of a script's line in order. Throws if a part is missing or has the wrong type.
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

// Reading a line only needs the tables. The result is a function that acts in a match, or that returns a value of it.
using ScriptAction = std::function<void(Match&)>;
using ScriptValue = std::function<Fix(const Match&)>;

// An action throws this if the game does not allow it now.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};
