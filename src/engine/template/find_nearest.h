#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// Finds the object that a template's path names: the nearest match below `top`, because a base may contain further
// ones. Null without a match. Throws an error with the position of `json` if two objects at the same depth each contain
// a match.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
