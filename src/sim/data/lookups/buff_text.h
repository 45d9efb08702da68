#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Configurator;
struct GameBuffConfig;

// The value for a placeholder in a buff's text. An entry of `loc_param_desc` names its type and a field of the buff's
// parameters: "ps_1" is field 1 of the same row, "ref:rate_12_1" is field 1 of row 12.
struct BuffPlaceholder {
    std::string_view type;
    std::optional<std::string_view> content;  // "" if the entry names no field. Null if the field does not exist.
};

struct BuffText {
    std::string key;
    std::vector<BuffPlaceholder> placeholders;  // Their texts point into the rows.
};

// The row's own text, or the text for its kind of buff.
BuffText FindBuffText(const Configurator& tables, const GameBuffConfig& buff);
