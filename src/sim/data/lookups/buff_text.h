#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Configurator;
struct GameBuffConfig;

// What fills one placeholder of a buff's text. An entry of `loc_param_desc` tells how to write which field of the
// parameters: "ps_1" for the row's own field 1, "ref:rate_12_1" for field 1 of row 12.
struct BuffPlaceholder {
    std::string_view type;
    std::optional<std::string_view> content;  // "" when the entry names no field; nullopt when there is no such field.
};

struct BuffText {
    std::string key;
    std::vector<BuffPlaceholder> placeholders;  // They point into the rows.
};

// The row's own text, or else that of its kind.
BuffText FindBuffText(const Configurator& tables, const GameBuffConfig& buff);
