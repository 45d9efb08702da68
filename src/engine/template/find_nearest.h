#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// Finds the object that a template's path names: the nearest match below `top`, because a base may contain further
// ones. Null without a match. Two matches at the same depth throw an error with the position of `json`.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
