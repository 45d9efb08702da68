#include "engine/text/strings.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

// Of the character with which a text begins: its bytes, and its width in Latin letters.
struct LeadingCharacter {
    size_t size;
    int width;
};

LeadingCharacter MeasureLeadingCharacter(std::string_view text) {
    size_t size = 1;
    while (size < text.size() && size < 4 && (uint8_t(text[size]) & 0xC0) == 0x80) ++size;
    if (size == 4) return {size, 4};  // Two wide units of UTF-16, as the servers count.
    const bool isNarrow = size == 1 || (size == 2 && text.substr(0, size) < "\u00FF");
    return {size, isNarrow ? 1 : 2};
}

}  // namespace

std::vector<std::string_view> Miscs::Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t start = 0; start <= text.size(); start += pieces.back().size() + 1)
        pieces.push_back(text.substr(start, text.find(separator, start) - start));
    return pieces;
}

std::string Miscs::NumberText(int value) { return std::to_string(value); }

std::string Miscs::NumberText(float value) { return fmt::format("{:.7g}", value == 0 ? 0 : value); }

std::string Miscs::NumberText(double value) { return fmt::format("{:.15g}", value == 0 ? 0 : value); }

std::string Miscs::NumberText(double value, std::string_view format) {
    const size_t point = format.find('.');
    const std::string_view decimals = point == format.npos ? "" : format.substr(point + 1);
    const double power = std::pow(10.0, double(decimals.size()));
    const double rounded = std::round(value * power) / power;
    std::string text = fmt::format("{:.{}f}", rounded == 0 ? 0 : rounded, decimals.size());
    for (auto optional = std::ranges::count(decimals, '#'); optional > 0 && text.ends_with('0'); --optional)
        text.pop_back();
    if (text.ends_with('.')) text.pop_back();
    return text;
}

Miscs::LimitedText Miscs::LimitStringWithinLength(std::string_view text, int targetLength) {
    int64_t room = 2 * int64_t(targetLength);
    for (size_t end = 0; targetLength > 0 && end < text.size();) {
        const LeadingCharacter next = MeasureLeadingCharacter(text.substr(end));
        room -= next.width;
        if (room < 0) return {true, std::string(text.substr(0, end))};
        end += next.size;
    }
    return {false, std::string(text)};
}
