#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// Returns the nearest match of a path below `top`, or null. Throws an error with the position of `json` if two objects
// at the same depth each contain a match.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
