/*
 * Splits, trims, shortens and compares UTF-8 texts and writes numbers as text. The texts are
 * handled as bytes, and whole characters are measured only where a text is cut to a length.
 * LimitStringWithinLength takes one character or flag after another from MeasureLeadingCharacter
 * until the room is used up. The "F" and "N" number formats are rewritten as a pattern of zeros
 * and passed to the same NumberText again.
 */
#include "engine/text/strings.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

// A text's first character or flag: its size in bytes, and its width in Latin letters.
struct LeadingCharacter {
    size_t size;
    int width;
};

// Two of these letters form a flag.
bool StartsWithFlagLetter(std::string_view text) { return text >= "\U0001F1E6" && text < "\U0001F200"; }

// Needs a text that is not empty. The size grows over continuation bytes, up to four in all, so a
// cut behind it does not split a valid character.
LeadingCharacter MeasureLeadingCharacter(std::string_view text) {
    size_t size = 1;
    while (size < text.size() && size < 4 && (uint8_t(text[size]) & 0xC0) == 0x80) ++size;
    // Both letters take four bytes and a width of 4, so a flag is kept or cut as a whole.
    if (StartsWithFlagLetter(text) && StartsWithFlagLetter(text.substr(size))) return {size + 4, 8};
    if (size == 4) return {size, 4};  // Counts as two wide characters, because the servers count UTF-16 units.
    // "é" has two bytes and counts 1; a Chinese character has three and counts 2.
    const bool isNarrow = size == 1 || (size == 2 && text.substr(0, size) < "\u00FF");
    return {size, isNarrow ? 1 : 2};
}

std::string WithThousandsApart(std::string number) {
    const size_t firstDigit = number.starts_with('-');
    // Works from the point to the left, so a comma does not move the places still to come:
    // "-1234567.5" becomes "-1234,567.5", then "-1,234,567.5".
    for (size_t end = std::min(number.find('.'), number.size()); end > firstDigit + 3; end -= 3)
        number.insert(end - 3, ",");
    return number;
}

}  // namespace

std::vector<std::string_view> Miscs::Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    // Start may equal the size, so an empty text gives one empty piece, and "a," gives "a" and an
    // empty one.
    for (size_t start = 0; start <= text.size(); start += pieces.back().size() + 1)
        pieces.push_back(text.substr(start, text.find(separator, start) - start));
    return pieces;
}

std::string Miscs::NumberText(int value) { return std::to_string(value); }

// The comparison with 0 also catches negative zero, which would show as "-0".
std::string Miscs::NumberText(float value) { return fmt::format("{:.7g}", value == 0 ? 0 : value); }

std::string Miscs::NumberText(double value) { return fmt::format("{:.15g}", value == 0 ? 0 : value); }

std::string Miscs::NumberText(double value, std::string_view format) {
    if (format.size() == 2 && (format[0] == 'F' || format[0] == 'N') && format[1] >= '0' && format[1] <= '9') {
        const std::string text = NumberText(value, "0." + std::string(size_t(format[1] - '0'), '0'));
        return format[0] == 'N' ? WithThousandsApart(text) : text;
    }
    const size_t point = format.find('.');
    const std::string_view decimals = point == format.npos ? "" : format.substr(point + 1);
    const double power = std::pow(10.0, double(decimals.size()));
    // Rounds halves away from zero before formatting: 0.125 with two decimals becomes 12.5, then
    // 13, then 0.13, where the formatter alone would give 0.12.
    const double rounded = std::round(value * power) / power;
    std::string text = fmt::format("{:.{}f}", rounded == 0 ? 0 : rounded, decimals.size());
    // Each "#" lets one final zero go: with "0.0#", 1.50 becomes "1.5", but 1.00 stays "1.0".
    for (auto optional = std::ranges::count(decimals, '#'); optional > 0 && text.ends_with('0'); --optional)
        text.pop_back();
    if (text.ends_with('.')) text.pop_back();
    return text;
}

Miscs::LimitedText Miscs::LimitStringWithinLength(std::string_view text, int targetLength) {
    // Counts in Latin widths. A target of 2 gives room for 4, so two Chinese characters fit, and a
    // third letter of any kind is cut.
    int64_t room = 2 * int64_t(targetLength);
    for (size_t end = 0; targetLength > 0 && end < text.size();) {
        const LeadingCharacter next = MeasureLeadingCharacter(text.substr(end));
        room -= next.width;
        if (room < 0) return {true, std::string(text.substr(0, end))};
        end += next.size;
    }
    return {false, std::string(text)};
}

std::string_view Miscs::Trim(std::string_view text) {
    constexpr std::string_view Blanks = " \t\n\v\f\r", ChineseBlank = "\u3000";
    size_t before;
    // Removing a Chinese blank can uncover other blanks and the reverse, so this repeats until a
    // pass removes nothing.
    do {
        before = text.size();
        text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
        // If nothing but blanks is left, npos + 1 wraps to 0 and the text becomes empty.
        text = text.substr(0, text.find_last_not_of(Blanks) + 1);
        // This blank has three bytes. In Blanks they would match one by one and could tear other
        // characters apart.
        if (text.starts_with(ChineseBlank)) text.remove_prefix(ChineseBlank.size());
        if (text.ends_with(ChineseBlank)) text.remove_suffix(ChineseBlank.size());
    } while (text.size() < before);
    return text;
}

std::string Miscs::ToLower(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) letter = letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
    return lower;
}

std::string Miscs::ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& letter : upper) letter = letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
    return upper;
}

bool Miscs::EqualsIgnoringCase(std::string_view a, std::string_view b) {
    // ToLower keeps the size, so texts of different sizes differ and need no copies.
    return a.size() == b.size() && ToLower(a) == ToLower(b);
}
