#pragma once

#include <string>

#include "engine/record/wire_json.h"

// A value of any kind as a text: a text without its quotes, null as the empty one, all else as its JSON.
inline std::string TextOfJson(const RawJson& value) {
    JsonReader json(value.json);
    if (json.TakeNull()) return "";
    return json.AtText() ? std::string(json.Text()) : value.json;
}
