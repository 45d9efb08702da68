#pragma once

#include <string_view>

#include "engine/record/json.h"

// Reads a column that was written by WriteJson.
template <typename T>
T FromStoredJson(std::string_view column) {
    T value{};
    ReadJson(column, value, "the database");
    return value;
}
