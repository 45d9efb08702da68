/*
 * Takes the blank-separated parts of a line from a stream, left to right, so each part read is
 * used up.
 */
#include "sim/script/script_line.h"

#include <fmt/format.h>

#include <charconv>
#include <climits>

namespace {

// The number must fill the whole part, so `12x` is refused, as is a value that overflows or lies
// outside the range.
template <typename Number>
Number ParseScriptNumber(const std::string& text, int least, int most, const char* kind) {
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc() && end == text.data() + text.size() && number >= least && number <= most) return number;
    throw std::runtime_error(fmt::format("\"{}\" is no {} from {} to {}", text, kind, least, most));
}

}  // namespace

std::string ScriptLine::Text() {
    std::string text;
    if (!(_rest >> text)) throw std::runtime_error("the line ends too soon");
    return text;
}

Fix ScriptLine::Number() { return Fix(ParseScriptNumber<double>(Text(), -INT_MAX, INT_MAX, "number")); }

int ScriptLine::WholeNumber(int least, int most) { return ParseScriptNumber<int>(Text(), least, most, "whole number"); }

bool ScriptLine::Skip(const std::string& word) {
    if (AtEnd()) return false;
    const std::streampos before = _rest.tellg();
    if (Text() == word) return true;
    // Going back also clears the end-of-stream mark that reading the last part sets.
    _rest.seekg(before);
    return false;
}

// Parts are joined by single blanks, so Script::Prepare can compare the text exactly.
std::string ScriptLine::Rest() {
    std::string rest;
    while (!AtEnd()) rest += (rest.empty() ? "" : " ") + Text();
    return rest;
}
