#include "engine/record/json.h"

std::optional<size_t> FindMember(std::span<const std::string_view> names, std::string_view name, size_t expected) {
    for (size_t tried = 0; tried < names.size(); ++tried, ++expected) {
        if (expected >= names.size()) expected = 0;
        if (names[expected] == name) return expected;
    }
    return std::nullopt;
}
