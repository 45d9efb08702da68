/*
 * Writes Fix numbers as decimal text and reads them back through a double.
 */
#include "sim/math/fix.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

std::string Fix::ToString() const {
    const uint64_t magnitude = _raw < 0 ? -uint64_t(_raw) : uint64_t(_raw);
    // Needs 128 bits, since the product can exceed 64. Adding half of 2^32 rounds to the nearest
    // millionth.
    const auto millionths = uint64_t((static_cast<unsigned __int128>(magnitude) * 1000000 + (uint64_t(1) << 31)) >> 32);
    std::string text = fmt::format("{}{}", _raw < 0 ? "-" : "", millionths / 1000000);
    if (const uint64_t fraction = millionths % 1000000) {
        text += fmt::format(".{:06}", fraction);
        // Stops at a non-zero digit, as `fraction` is not 0: .500000 becomes .5.
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text;
}

std::optional<Fix> Fix::Parse(std::string_view text) {
    double value = 0;
    // std::from_chars does not accept a leading plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if (!(std::abs(value) <= INT32_MAX)) return std::nullopt;  // Too large, or "nan".
    return Fix(value);
}
