/*
 * Colours values for rich text. SetColorOfValue chooses at compile time how a value becomes text,
 * and the functions after it supply a colour from Consts; GetQualityColor looks a colour up by
 * quality.
 */
#pragma once

#include <iterator>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "sim/core/consts.h"
#include "sim/data/rows/item_quality.h"
#include "sim/math/fix.h"

namespace Miscs {

template <typename Value>
std::string SetColorOfValue(const Value& value, Color color) {
    if constexpr (std::is_floating_point_v<Value>) {
        return SetColor(NumberText(value), color);
    } else if constexpr (std::is_integral_v<Value>) {
        // Also takes bool, which becomes 1 or 0.
        return SetColor(std::to_string(value), color);
    } else if constexpr (std::is_same_v<Value, Fix>) {
        return SetColor(value.ToString(), color);
    } else {
        // Everything else must convert to a string_view, or the call does not compile.
        return SetColor(std::string_view(value), color);
    }
}

std::string SetEmphasizeColor(const auto& value) { return SetColorOfValue(value, Consts::EmphasizeTextColor); }
std::string SetIncreasedColor(const auto& value) { return SetColorOfValue(value, Consts::IncreasedTextColor); }
std::string SetDecreasedColor(const auto& value) { return SetColorOfValue(value, Consts::DecreasedTextColor); }

std::string SetEnoughColor(const auto& value, bool enough) {
    return enough ? SetIncreasedColor(value) : SetDecreasedColor(value);
}

// Unknown qualities have the colour of the lowest quality.
inline Color GetQualityColor(int quality) {
    // A negative quality becomes a huge size_t and so gets entry 0 too.
    return Consts::ColorByQuality[size_t(quality) < std::size(Consts::ColorByQuality) ? size_t(quality) : 0];
}
inline Color GetQualityColor(ItemQuality quality) { return GetQualityColor(int(quality)); }

}  // namespace Miscs
