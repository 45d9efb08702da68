#pragma once

#include <memory>
#include <string_view>
#include <vector>

// A regular expression that is safe on text from outside, for every thread. It works on UTF-8, \w and \s know all
// scripts, and $ is the very end. A text that would take too much work does not match.
class Regex {
public:
    // Throws std::invalid_argument for an invalid pattern.
    explicit Regex(std::string_view pattern);

    bool IsMatch(std::string_view text) const { return !Match(text).empty(); }

    // The first match from the byte `start` on, and behind it its groups; they point into `text`. Empty without one.
    std::vector<std::string_view> Match(std::string_view text, size_t start = 0) const;

private:
    std::shared_ptr<void> _compiled;
};
