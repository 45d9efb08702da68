#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// A unique identifier of 128 bits. All zero by default.
struct Guid {
    std::array<uint8_t, 16> bytes{};  // In the order in which ToString writes them.

    // From the system's randomness, never from a seed.
    static Guid NewGuid();

    // Reads 32 hexadecimal digits of either case, alone or in groups of 8-4-4-4-12.
    static std::optional<Guid> Parse(std::string_view text);

    // In lower case, in groups of 8-4-4-4-12.
    std::string ToString() const;

    auto operator<=>(const Guid&) const = default;
};

template <>
struct std::hash<Guid> {
    size_t operator()(const Guid& guid) const {
        return hash<string_view>()({reinterpret_cast<const char*>(guid.bytes.data()), guid.bytes.size()});
    }
};
