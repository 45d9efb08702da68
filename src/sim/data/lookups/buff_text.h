#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Configurator;
struct GameBuffConfig;

// A value to insert into a buff's text, from an entry of `loc_param_desc`. The entry "ps_1" has the type "ps", and its
// content is field 1 of the buff's `param`. The entry "ref:rate_12_1" takes field 1 of buff 12 instead.
struct BuffPlaceholder {
    std::string_view type;
    std::optional<std::string_view> content;  // "" if the entry names no field. Null if the field does not exist.
};

struct BuffText {
    std::string key;
    std::vector<BuffPlaceholder> placeholders;  // Valid while the tables exist.
};

// The row's own text, or the text for its kind of buff.
BuffText FindBuffText(const Configurator& tables, const GameBuffConfig& buff);
