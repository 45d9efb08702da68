#pragma once

#include <bit>
#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/record/record.h"

// A signed 64-bit number with 32 fraction bits. It gives the same results on every device. Quotients are only accurate
// to about five digits. Sums and products wrap on overflow.
class Fix {
public:
    static const Fix Zero, One, Half;
    static const Fix PointOne;  // Slightly less than 0.1.
    static const Fix MinValue, MaxValue;
    static const Fix Epsilon;

    constexpr Fix() = default;
    constexpr Fix(int whole) : _raw(int64_t(whole) << 32) {}                // NOLINT: whole numbers are exact.
    constexpr Fix(int64_t whole) : _raw(int64_t(uint64_t(whole) << 32)) {}  // NOLINT

    // Adds a millionth to the magnitude, then cuts it off after four decimals.
    constexpr explicit Fix(double value);

    static constexpr Fix FromRaw(int64_t raw);
    static constexpr Fix Mix(int32_t integer, int32_t numerator, int32_t denominator);

    constexpr int64_t Raw() const { return _raw; }

    // Adds 0.00001 to the magnitude, then rounds towards zero. So an inaccurate 2.999999 becomes 3.
    constexpr explicit operator int64_t() const;
    constexpr explicit operator int32_t() const { return int32_t(int64_t(*this)); }

    // Only for values that are shown or stored, and for preparing tables.
    explicit operator double() const { return double(_raw) * 0x1p-32; }
    explicit operator float() const { return float(_raw) * 0x1p-32f; }

    constexpr bool operator==(const Fix&) const = default;
    constexpr auto operator<=>(const Fix&) const = default;

    constexpr Fix operator+() const { return *this; }
    constexpr Fix operator-() const { return FromRaw(-_raw); }
    constexpr Fix& operator+=(Fix v) { return _raw += v._raw, *this; }
    constexpr Fix& operator-=(Fix v) { return _raw -= v._raw, *this; }
    constexpr Fix& operator*=(Fix v) { return _raw = int64_t((__int128(_raw) * v._raw) >> 32), *this; }
    constexpr Fix& operator/=(Fix v);
    constexpr Fix& operator%=(Fix v) {
        return _raw = v._raw == 0 || v._raw == -1 ? (v._raw ? 0 : _raw) : _raw % v._raw, *this;
    }
    constexpr Fix operator<<(int count) const { return FromRaw(int64_t(uint64_t(_raw) << (count & 63))); }
    constexpr Fix operator>>(int count) const { return FromRaw(_raw >> (count & 63)); }

    friend constexpr Fix operator+(Fix a, Fix b) { return a += b; }
    friend constexpr Fix operator-(Fix a, Fix b) { return a -= b; }
    friend constexpr Fix operator*(Fix a, Fix b) { return a *= b; }
    friend constexpr Fix operator/(Fix a, Fix b) { return a /= b; }  // x / 0 is 0.
    friend constexpr Fix operator%(Fix a, Fix b) { return a %= b; }  // x % 0 is x.

    // Writes up to six decimals, but reads only four. The decimal separator is a point in every language.
    std::string ToString() const;
    static std::optional<Fix> Parse(std::string_view text);

private:
    int64_t _raw = 0;

public:
    RECORD(Fix, _raw)
};

template <>
struct std::hash<Fix> {
    size_t operator()(Fix value) const { return std::hash<int64_t>()(value.Raw()); }
};

// Integer arithmetic for Fix and Mathd. A Q30 is a signed 32-bit integer with 30 fraction bits.
namespace FixedUtil {

constexpr int Nlz(uint64_t value) { return std::countl_zero(value); }

inline constexpr int32_t One30 = 1 << 30;

// A negative count shifts to the left. Has no branch, because a processor would often mispredict it.
constexpr int64_t ShiftRight(int64_t value, int count) {
    const int left = -count & (count >> 31);
    return int64_t(uint64_t(value) << left) >> (count + left);
}

// Splits a positive Fix with this raw value into 2^offset * (1 + m). Returns m, a Q30 in [0, 1).
constexpr int32_t Mantissa(int64_t raw, int& offset) {
    const int zeros = Nlz(uint64_t(raw));
    offset = 31 - zeros;
    return int32_t(uint64_t(raw) << zeros >> 33) - One30;
}

constexpr int32_t Qmul30(int32_t a, int32_t b) { return int32_t(int64_t(a) * b >> 30); }

// Evaluates a polynomial in `a` by Horner's rule. The coefficient of the highest power comes first.
template <typename... Coefficients>
constexpr int32_t Poly(int32_t a, int32_t highest, Coefficients... others) {
    int32_t sum = highest;
    ((sum = int32_t(uint32_t(Qmul30(sum, a)) + uint32_t(others))), ...);
    return sum;
}

// 1 / (1 + a) for a in [0, 1).
constexpr int32_t RcpPoly6(int32_t a) {
    return Poly(a, 77852993, -350338469, 723231606, -974250754, 1059679220, -1073045505, 1073741824);
}

}  // namespace FixedUtil

constexpr Fix Fix::FromRaw(int64_t raw) {
    Fix fix;
    fix._raw = raw;
    return fix;
}

constexpr Fix Fix::Mix(int32_t integer, int32_t numerator, int32_t denominator) {
    if (numerator < 0 || denominator < 0) throw std::invalid_argument("Ratio must be positive.");
    int64_t fraction =
        denominator == 0 ? 0 : int64_t(((uint64_t(numerator) << 32) / uint64_t(denominator)) & 0xFFFFFFFF);
    if (integer < 0) fraction = -fraction;
    return FromRaw((int64_t(integer) << 32) + fraction);
}

constexpr Fix::Fix(double value) {
    const double nudged = value < 0 ? value - 0.000001 : value + 0.000001;
    // INT32_MIN if the value is out of range or NaN.
    const int32_t integer = nudged > -2147483649.0 && nudged < 2147483648.0 ? int32_t(nudged) : INT32_MIN;
    const double fraction = nudged - integer;
    const double part = (fraction < 0 ? -fraction : fraction) * 10000.0;
    *this = Mix(integer, part < 10000 ? int32_t(part) : 0, 10000);
    if (fraction < 0 && integer == 0) _raw = -_raw;
}

inline constexpr Fix Fix::Zero = 0;
inline constexpr Fix Fix::One = 1;
inline constexpr Fix Fix::Half = Fix::FromRaw(0x80000000);
inline constexpr Fix Fix::PointOne = Fix::FromRaw(0x19999999);
inline constexpr Fix Fix::MinValue = Fix::FromRaw(INT64_MIN);
inline constexpr Fix Fix::MaxValue = Fix::FromRaw(INT64_MAX);
inline constexpr Fix Fix::Epsilon = Fix::FromRaw(42950);

constexpr Fix::operator int64_t() const {
    if (_raw > 0) return (_raw > INT64_MAX - Epsilon._raw ? INT64_MAX : _raw + Epsilon._raw) >> 32;
    if (_raw < INT64_MIN + Epsilon._raw) return INT32_MIN;
    return (_raw - Epsilon._raw + 0xFFFFFFFF) >> 32;
}

// For several divisions by the same number. a / FixDivisor(b) equals a / b exactly.
class FixDivisor {
public:
    constexpr explicit FixDivisor(Fix divisor) : _sign(divisor.Raw() >> 63) {
        const int64_t magnitude = (divisor.Raw() ^ _sign) - _sign;
        if (magnitude <= 0) return;
        _reciprocal = Fix::FromRaw(FixedUtil::RcpPoly6(FixedUtil::Mantissa(magnitude, _offset)));
    }

    friend constexpr Fix operator/(Fix dividend, const FixDivisor& divisor) {
        const int64_t quotient = ((divisor._reciprocal * dividend).Raw() ^ divisor._sign) - divisor._sign;
        return Fix::FromRaw(FixedUtil::ShiftRight(int64_t(uint64_t(quotient) << 2), divisor._offset));
    }

private:
    int64_t _sign;    // -1 for a negative divisor, otherwise 0.
    Fix _reciprocal;  // 1 / (1 + the divisor's Mantissa), as a Q30.
    int _offset = 0;
};

constexpr Fix& Fix::operator/=(Fix v) { return *this = *this / FixDivisor(v); }
