#pragma once

#include <memory>
#include <string_view>
#include <vector>

// For untrusted UTF-8 text, on any thread. A text that would take too much work does not match.
class Regex {
public:
    // Throws std::invalid_argument for an invalid pattern.
    explicit Regex(std::string_view pattern);

    bool IsMatch(std::string_view text) const { return !Match(text).empty(); }

    // Returns the first match from the byte `start` on, then its groups. Empty if nothing matches.
    std::vector<std::string_view> Match(std::string_view text, size_t start = 0) const;

private:
    std::shared_ptr<void> _compiled;
};
