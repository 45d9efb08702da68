#include "engine/text/numbers.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>

float Miscs::Truncate(float value, unsigned decimals) {
    const float power = std::pow(10.0f, float(decimals));
    return std::trunc(std::clamp(value * power, -0x1p31f, 0x1p31f)) / power;
}

float Miscs::Round(float value, int decimals) { return float(Round(double(value), decimals)); }

double Miscs::Round(double value, int decimals) {
    const double power = std::pow(10.0, decimals);
    return std::nearbyint(value * power) / power;
}

std::vector<int> Miscs::ToIntList(std::string_view text) {
    std::vector<int> list;
    while (!text.empty()) {
        const size_t end = std::min(text.find('|'), text.size());
        if (!TypeParse::TryParse(text.substr(0, end), list.emplace_back()) || end + 1 == text.size()) {
            throw std::invalid_argument("not a list of whole numbers");
        }
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return list;
}

std::string Miscs::ToIntString(const std::vector<int>& list) { return fmt::format("{}", fmt::join(list, "|")); }
