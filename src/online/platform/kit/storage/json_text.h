#pragma once

#include <string>

#include "engine/record/wire_json.h"

// Converts any JSON value to text: a string without its quotes, null to "", anything else as JSON.
inline std::string TextOfJson(const RawJson& value) {
    JsonReader json(value.json);
    if (json.TakeNull()) return "";
    return json.AtText() ? std::string(json.Text()) : value.json;
}
