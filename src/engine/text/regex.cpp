/*
 * Compiles a pattern once with PCRE2 and runs it against texts. Match makes its own match data and
 * limits for each call, so calls share nothing but the compiled pattern, which they only read.
 */
#include "engine/text/regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <stdexcept>
#include <string>

Regex::Regex(std::string_view pattern) {
    constexpr uint32_t Options = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | PCRE2_UCP | PCRE2_DOLLAR_ENDONLY;
    int error = 0;
    size_t place = 0;
    pcre2_code* code = pcre2_compile(PCRE2_SPTR(pattern.data()), pattern.size(), Options, &error, &place, nullptr);
    if (!code) throw std::invalid_argument("not a pattern, at " + std::to_string(place) + ": " + std::string(pattern));
    // The deleter is kept with the pointer, so the last copy of a Regex frees the pattern.
    _compiled = std::shared_ptr<pcre2_code>(code, pcre2_code_free);
}

std::vector<std::string_view> Regex::Match(std::string_view text, size_t start) const {
    constexpr uint32_t MostKilobytes = 16 << 10;  // Limits the memory. The library itself limits the number of steps.
    const auto* code = static_cast<const pcre2_code*>(_compiled.get());
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
        pcre2_match_data_create_from_pattern(code, nullptr), pcre2_match_data_free);
    const std::unique_ptr<pcre2_match_context, decltype(&pcre2_match_context_free)> limits(
        pcre2_match_context_create(nullptr), pcre2_match_context_free);
    pcre2_set_heap_limit(limits.get(), MostKilobytes);
    // An empty view may hold a null pointer; this one does not.
    if (text.empty()) text = "";
    // Negative results cover errors, such as a limit that was reached, as well as no match.
    if (pcre2_match(code, PCRE2_SPTR(text.data()), text.size(), start, 0, match.get(), limits.get()) < 0) return {};

    std::vector<std::string_view> groups(pcre2_get_ovector_count(match.get()));
    const size_t* ends = pcre2_get_ovector_pointer(match.get());
    for (std::string_view& group : groups) {
        // A group that took no part stays an empty view. The others point into the caller's text,
        // which has to outlive them.
        if (ends[0] != PCRE2_UNSET) group = text.substr(ends[0], ends[1] - ends[0]);
        ends += 2;
    }
    return groups;
}
