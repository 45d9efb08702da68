/*
 * Splits a buff's parameter text once, after loading, into strings and parsed values that share
 * the same indexes.
 */
#include "sim/data/rows/buff_rows.h"

#include <charconv>

#include "engine/text/strings.h"

BuffValue BuffValue::Parse(std::string_view field) {
    while (field.starts_with(' ')) field.remove_prefix(1);
    while (field.ends_with(' ')) field.remove_suffix(1);
    BuffValue value = {.number = Fix::Parse(field)};
    // std::from_chars accepts a minus sign but no plus sign.
    if (field.starts_with('+')) field.remove_prefix(1);
    int integer = 0;
    const auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), integer);
    // The whole field must be consumed; otherwise "12.5" would pass as the integer 12.
    if (error == std::errc() && end == field.data() + field.size()) value.integer = integer;
    return value;
}

const std::string& GameBuffConfig::Text(int field) const {
    static const std::string none;
    // The cast turns a negative index into a huge one, so it also gets the empty string.
    return size_t(field) < parameters.size() ? parameters[size_t(field)] : none;
}

void GameBuffConfig::OnAfterDeserialize() {
    type = GameBuffTypeByKey(buff_key);
    parameters.clear();
    values.clear();
    for (const std::string_view field : Miscs::Split(param, ',')) {
        parameters.emplace_back(field);
        values.push_back(BuffValue::Parse(field));
    }
}
