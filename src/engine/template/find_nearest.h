#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// Returns the nearest match of a path below `top`, or null. Throws if two parents at the same depth have a match.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
