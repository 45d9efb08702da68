#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <type_traits>

// Flags, or a set of claimed rewards, in one integer. Bit 0 is the lowest. An index wraps at the integer's width.
namespace BitsUtils {

template <std::integral T>
constexpr T Bit(int index) {
    return T(std::rotl(std::make_unsigned_t<T>(1), index));
}

constexpr bool HaveFlag(int32_t value, int32_t flag) { return (value & flag) != 0; }

// 0 or 1.
template <std::integral T>
constexpr int GetNthBits(T value, int index) {
    return (value & Bit<T>(index)) != 0;
}

template <std::integral T>
constexpr T SetNthBits(T value, int index, bool bit) {
    return bit ? value | Bit<T>(index) : value & ~Bit<T>(index);
}

constexpr int NumOfOne(int32_t value) { return std::popcount(uint32_t(value)); }

}  // namespace BitsUtils
