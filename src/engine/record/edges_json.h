#pragma once

#include "engine/math/rect.h"
#include "engine/record/json.h"

// [left, top, right, bottom], [left and right, top and bottom], or [all].
template <>
struct JsonForm<Edges> {
    static void Write(JsonWriter& json, const Edges& edges);
    static void Read(JsonReader& json, Edges& edges);
};
