/*
 * Evaluates conditions by recursive descent, picks indexes by weight, and formats counts and Roman
 * numerals. Condition's methods call one another from the loosest operator to the tightest, Any to
 * All to One, and consume the same `_text` from the front.
 */
#include "sim/math/math_util.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdlib>

namespace {

class Condition {
public:
    Condition(std::string_view text, const std::function<bool(int)>& holds) : _text(text), _holds(holds) {}

    bool Any() {
        // Combines with |= and not ||, because All must run even after a true result to consume
        // its text. The &= in All has the same reason.
        bool result = All();
        while (Take('|')) result |= All();
        return result;
    }

private:
    bool All() {
        bool result = One();
        while (Take('&')) result &= One();
        return result;
    }

    bool One() {
        if (Take('(')) {
            const bool result = Any();
            Take(')');
            return result;
        }
        int number = 0;
        const auto [end, error] = std::from_chars(_text.data(), _text.data() + _text.size(), number);
        _text.remove_prefix(end - _text.data());
        // Without a readable number the result is false and `_holds` is not called, so an empty
        // condition is false.
        return error == std::errc() && _holds(number);
    }

    bool Take(char expected) {
        if (!_text.starts_with(expected)) return false;
        _text.remove_prefix(1);
        return true;
    }

    std::string_view _text;
    const std::function<bool(int)>& _holds;
};

}  // namespace

int MathUtil::WeightedRandomSelectOneIndex(const std::vector<int>& weights, int32_t random) {
    const int* chosen = WeightedRandomSelectOne(weights, std::identity(), random);
    return chosen ? int(chosen - weights.data()) : 0;
}

bool MathUtil::ParseLogicalExpression(std::string_view condition, const std::function<bool(int)>& holds) {
    return Condition(condition, holds).Any();
}

std::string MathUtil::ToCountStr(int count, bool isPerHour) {
    // Widened first, because the magnitude of INT_MIN does not fit an int.
    return isPerHour || count < 0 ? std::to_string(std::abs(int64_t(count))) : ToSignedCountStr(count);
}

std::string MathUtil::ToSignedCountStr(int count) { return fmt::format("{:+}", count); }

std::string MathUtil::IntToRoman(int number) {
    // Descending, with pairs such as CM as entries of their own, so greedy subtraction works: 1994
    // gives M, CM, XC, IV.
    constexpr std::pair<int, std::string_view> Numerals[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string text;
    for (const auto& [value, letters] : Numerals) {
        for (; number >= value; number -= value) text += letters;
    }
    return text;
}
