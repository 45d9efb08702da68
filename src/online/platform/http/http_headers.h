#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The header lines of a request or a response, in order. Names are case-insensitive.
class HttpHeaders {
public:
    using Line = std::pair<std::string, std::string>;

    HttpHeaders() = default;
    HttpHeaders(std::initializer_list<Line> lines);

    // Appends a line. Ignores invalid lines, such as one with a line break in its value.
    void Add(std::string_view name, std::string_view value);
    void Set(std::string_view name, std::string_view value);  // Removes all lines of that name, then calls Add.
    void Remove(std::string_view name);

    std::optional<std::string> First(std::string_view name) const;
    std::optional<std::string> Last(std::string_view name) const;

    auto begin() const { return _lines.begin(); }
    auto end() const { return _lines.end(); }

private:
    std::vector<Line> _lines;
};
