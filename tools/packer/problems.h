#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <vector>

// Mistakes in the content, for the people who edit it.
class Problems {
public:
    template <typename... Arguments>
    void Add(std::string_view file, std::string_view row, std::string_view column,
             fmt::format_string<Arguments...> format, Arguments&&... arguments) {
        std::string line(file);
        for (std::string_view place : {row, column}) {
            if (!place.empty()) line.append(", ").append(place);
        }
        _lines.push_back(line + ": " + fmt::format(format, std::forward<Arguments>(arguments)...));
    }

    // Adds a line that already names the place of the mistake.
    void AddLine(std::string_view line) { _lines.emplace_back(line); }

    const std::vector<std::string>& Lines() const { return _lines; }

private:
    std::vector<std::string> _lines;
};
