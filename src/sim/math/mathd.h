#pragma once

#include "sim/math/fix.h"

// The simulation's mathematics. Every device gets the same bits. Roots, angles and powers are approximations. Angles
// are in radians.
namespace Mathd {

inline constexpr Fix PI = Fix::FromRaw(13493037705);
inline constexpr Fix PI2 = Fix::FromRaw(26986075409);
inline constexpr Fix PIHalf = Fix::FromRaw(6746518852);
inline constexpr Fix E = Fix::FromRaw(11674931555);
inline constexpr Fix Log10_2 = Fix::FromRaw(1292913986);
inline constexpr Fix Deg2Rad = Fix::FromRaw(74961320);
inline constexpr Fix Rad2Deg = Fix::FromRaw(246083499151);

constexpr Fix Abs(Fix value) { return value < Fix::Zero ? -value : value; }
constexpr Fix Min(Fix a, Fix b) { return a < b ? a : b; }
constexpr Fix Max(Fix a, Fix b) { return a > b ? a : b; }

constexpr int32_t FloorToInt(Fix value) { return int32_t(value.Raw() >> 32); }
constexpr int32_t CeilToInt(Fix value) { return int32_t((value.Raw() + 0xFFFFFFFF) >> 32); }
constexpr int32_t RoundToInt(Fix value) { return int32_t((value.Raw() + Fix::Half.Raw()) >> 32); }  // Halves go up.

// If min > max, returns `min` for a value below `min`, and otherwise `max`.
constexpr Fix Clamp(Fix value, Fix min, Fix max) { return value < min ? min : value > max ? max : value; }
constexpr Fix Clamp01(Fix value) { return Clamp(value, Fix::Zero, Fix::One); }

// Unlike std::lerp, takes the fraction first. Does not clamp it.
constexpr Fix Lerp(Fix part, Fix left, Fix right) { return left + part * (right - left); }

// Zero for negative values.
constexpr Fix Sqrt(Fix value) {
    using namespace FixedUtil;
    if (value <= Fix::Zero) return Fix::Zero;
    int offset = 0;
    const int32_t root = Poly(Mantissa(value.Raw(), offset), 26809804, -116435772, 534384395, One30);
    const int64_t adjust = One30 + (offset & 1) * (1518500249 - One30);  // 1 or the square root of 2, as a Q30.
    return Fix::FromRaw(ShiftRight((adjust * root >> 30) * 4, -(offset >> 1)));
}

Fix Sin(Fix angle);
Fix Cos(Fix angle);
Fix Acos(Fix value);
Fix Pow(Fix value, Fix exponent);  // Throws for a negative value, unless the exponent is 0.

}  // namespace Mathd
