#pragma once

#include <string_view>

#include "engine/object/object.h"

class JsonReader;

// What a path in a template means: the object of that name that is the nearest below `top`, as a base may have brought
// others. Null when there is none. Two at the same depth are an error, which names the place where `json` is.
Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path);
