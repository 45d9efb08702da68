#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/json.h"

// Lists as JSON for readers that expect an object: {"Items":[...]}. Not used by the game yet.
namespace JsonUtilityArrays {

template <typename T>
struct Wrapper {
    std::vector<T> Items;
    RECORD(Wrapper, Items)
};

template <typename T>
std::string ToJson(std::vector<T> items, bool prettyPrint = false) {
    const std::string json = WriteJson(Wrapper<T>{std::move(items)});
    return prettyPrint ? IndentJson(json) : json;
}

template <typename T>
std::vector<T> FromJson(std::string_view json) {
    Wrapper<T> wrapper;
    ReadJson(json, wrapper);
    return std::move(wrapper.Items);
}

}  // namespace JsonUtilityArrays
