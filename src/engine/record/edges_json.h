#pragma once

#include "engine/math/rect.h"
#include "engine/record/json.h"

// Written as [left, top, right, bottom]. Can also be read from [left and right, top and bottom] and from [all].
template <>
struct JsonForm<Edges> {
    static void Write(JsonWriter& json, const Edges& edges);
    static void Read(JsonReader& json, Edges& edges);
};
