/*
 * Approximates sines, angles and powers with integer polynomials. The functions first reduce the
 * argument to the range that a polynomial covers, by dropping turns, swapping a quotient or
 * splitting off a power of two, and then undo this on the result. Multiplying a Q30 by 4 gives it
 * the 32 fraction bits of a Fix.
 */
#include "sim/math/mathd.h"

using FixedUtil::Mantissa;
using FixedUtil::Poly;
using FixedUtil::Qmul30;
using FixedUtil::ShiftRight;

namespace {

// Polynomials that approximate functions of `a` in [0, 1]. Both `a` and the result are Q30.
constexpr int32_t SinPoly4(int32_t a) { return Poly(a, 162679, -5018587, 85566362, -693598342, 1686629713); }
constexpr int32_t Exp2Poly5(int32_t a) { return Poly(a, 2017903, 9654007, 59934847, 257869054, 744266012, 1073741824); }
constexpr int32_t LogPoly5(int32_t a) {
    return Qmul30(Poly(a, 34835446, -149023176, 315630515, -530763208, 1073581542), a);
}
constexpr int32_t RcpPoly4(int32_t a) { return Poly(a, 166123244, -581431354, 939345296, -1060908097, 1073741824); }
constexpr int32_t AtanPoly4(int32_t a) { return Qmul30(Poly(a, 160726798, -389730008, -1791887, 1074109956), a); }

// smaller / larger as Q30.
int32_t Quotient(int64_t smaller, int64_t larger) {
    int offset;
    // Both numbers are divided by 2^offset: for 3 / 6 the offset is 2, so 0.75 times 1 / 1.5 gives
    // 0.5. `larger` must be positive.
    const int32_t reciprocal = RcpPoly4(Mantissa(larger, offset));
    const auto leading = int32_t(ShiftRight(smaller, offset) >> 2);
    return Qmul30(leading, reciprocal);
}

Fix Atan2(Fix y, Fix x) {
    if (x == Fix::Zero) return y > Fix::Zero ? Mathd::PIHalf : y < Fix::Zero ? -Mathd::PIHalf : Fix::Zero;
    const int64_t width = x.Raw() ^ (x.Raw() >> 63), height = y.Raw() ^ (y.Raw() >> 63);
    const int64_t signsDiffer = (x.Raw() ^ y.Raw()) >> 63;
    // The polynomial covers ratios up to 1, so a steeper angle is measured from the y axis
    // instead.
    if (width < height) {
        const Fix angle = Fix::FromRaw((int64_t(AtanPoly4(Quotient(width, height))) * 4) ^ signsDiffer);
        return (y > Fix::Zero ? Mathd::PIHalf : -Mathd::PIHalf) - angle;
    }
    const Fix angle = Fix::FromRaw((int64_t(AtanPoly4(Quotient(height, width))) * 4) ^ signsDiffer);
    if (x > Fix::Zero) return angle;
    return y < Fix::Zero ? angle - Mathd::PI : angle + Mathd::PI;
}

constexpr int64_t Ln2 = 2977044471;
constexpr Fix RcpLn2 = Fix::FromRaw(6196328018);
constexpr Fix RcpHalfPi = Fix::FromRaw(683565276);

Fix Log(Fix value) {
    int offset;
    const int32_t mantissa = Mantissa(value.Raw(), offset);
    // The logarithm of 2^offset * (1 + m) is a sum: for 6 it is 2 * 0.693 + 0.405 = 1.792.
    return Fix::FromRaw(offset * Ln2 + int64_t(LogPoly5(mantissa)) * 4);
}

Fix Exp2(Fix value) {
    if (value >= Fix(32)) return Fix::MaxValue;
    if (value <= Fix(-32)) return Fix::Zero;
    // The low 32 bits are the fraction even below zero: -1.5 splits into -2 and 0.5, so 1.414 is
    // shifted right by 2 and gives 0.354.
    const int64_t power = int64_t(Exp2Poly5(int32_t(uint32_t(value.Raw()) >> 2))) * 4;
    return Fix::FromRaw(ShiftRight(power, -int(value.Raw() >> 32)));
}

}  // namespace

Fix Mathd::Sin(Fix angle) {
    auto quarters = int32_t((RcpHalfPi * angle).Raw());  // The cast drops whole turns.
    // As a Q30, 1 is a quarter turn. If the top two bits differ, the angle lies beyond that and is
    // mirrored: 1.5 becomes 0.5, which has the same sine.
    if ((quarters ^ int32_t(uint32_t(quarters) << 1)) < 0) quarters = int32_t((int64_t(1) << 31) - quarters);
    const int32_t sine = SinPoly4(Qmul30(quarters, quarters));
    return Fix::FromRaw((int64_t(sine) * quarters >> 30) * 4);
}

Fix Mathd::Cos(Fix angle) { return Sin(angle + PIHalf); }

// Sqrt gives 0 for a negative product, so a value slightly above 1 gives the angle 0.
Fix Mathd::Acos(Fix value) { return Atan2(Sqrt((Fix::One + value) * (Fix::One - value)), value); }

Fix Mathd::Pow(Fix value, Fix exponent) {
    if (exponent == Fix::Zero) return Fix::One;
    // Must come before Log, which needs a value above 0. As the exponent is tested first, 0 to the
    // power 0 is 1.
    if (value == Fix::Zero) return Fix::Zero;
    if (value < Fix::Zero) throw std::out_of_range("value: Value must be positive.");
    return Exp2(exponent * Log(value) * RcpLn2);
}
