#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// Returns the nearest match of a path below `top`, or null. `json` is only used for error messages.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
