#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Configurator;
struct GameBuffConfig;

// A value to insert into a buff's text, from an entry of `loc_param_desc`. The entry "ps_1" has the type "ps", and its
// content is `parameters[1]` of the buff. The entry "ref:rate_12_1" takes `parameters[1]` of buff 12 instead.
struct BuffPlaceholder {
    std::string_view type;
    std::optional<std::string_view> content;  // The parameter to insert. Empty if none is needed, null if missing.
};

struct BuffText {
    std::string key;
    std::vector<BuffPlaceholder> placeholders;  // Valid while the tables exist.
};

// The buff's own text, or the general text for buffs of its kind.
BuffText FindBuffText(const Configurator& tables, const GameBuffConfig& buff);
