#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// 128 bits that name one thing among all. All zero by default.
struct Guid {
    std::array<uint8_t, 16> bytes{};  // In the order of the text.

    // From the system's randomness, never from a seed.
    static Guid NewGuid();

    // Hexadecimal digits of either case in groups of 8-4-4-4-12, or the 32 alone.
    static std::optional<Guid> Parse(std::string_view text);

    // In those groups, in lower case.
    std::string ToString() const;

    auto operator<=>(const Guid&) const = default;
};

template <>
struct std::hash<Guid> {
    size_t operator()(const Guid& guid) const {
        return hash<string_view>()({reinterpret_cast<const char*>(guid.bytes.data()), guid.bytes.size()});
    }
};
