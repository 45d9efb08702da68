#include "online/platform/http/http_headers.h"

#include <algorithm>

#include "engine/text/strings.h"

namespace {

auto HeaderNamed(std::string_view name) {
    return [name](const HttpHeaders::Line& line) { return Miscs::EqualsIgnoringCase(line.first, name); };
}

bool FitsHeaderName(unsigned char letter) { return letter > ' ' && letter < 0x7F && letter != ':' && letter != ';'; }
bool FitsHeaderValue(unsigned char letter) { return letter == '\t' || (letter >= ' ' && letter != 0x7F); }

}  // namespace

HttpHeaders::HttpHeaders(std::initializer_list<Line> lines) {
    for (const auto& [name, value] : lines) Add(name, value);
}

void HttpHeaders::Add(std::string_view name, std::string_view value) {
    if (name.empty() || !std::ranges::all_of(name, FitsHeaderName)) return;
    if (std::ranges::all_of(value, FitsHeaderValue)) _lines.emplace_back(name, value);
}

void HttpHeaders::Set(std::string_view name, std::string_view value) {
    Remove(name);
    Add(name, value);
}

void HttpHeaders::Remove(std::string_view name) { std::erase_if(_lines, HeaderNamed(name)); }

std::optional<std::string> HttpHeaders::First(std::string_view name) const {
    const auto line = std::find_if(_lines.begin(), _lines.end(), HeaderNamed(name));
    return line == _lines.end() ? std::nullopt : std::optional(line->second);
}

std::optional<std::string> HttpHeaders::Last(std::string_view name) const {
    const auto line = std::find_if(_lines.rbegin(), _lines.rend(), HeaderNamed(name));
    return line == _lines.rend() ? std::nullopt : std::optional(line->second);
}
