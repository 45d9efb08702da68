#pragma once

#include <string_view>

#include "engine/record/json.h"

template <typename T>
T FromStoredJson(std::string_view column) {
    T value{};
    ReadJson(column, value, "the database");
    return value;
}
