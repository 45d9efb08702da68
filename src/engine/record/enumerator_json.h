#pragma once

#include <span>
#include <string_view>

#include "engine/record/enumerator_names.h"
#include "engine/record/json.h"

// For hand-written JSON, in which the members of any enumeration may be written by name.

// Reads a text and returns its index in `names`. Ignores case and underscores. Fails if no name matches.
int ReadOneOf(JsonReader& json, std::span<const std::string_view> names);

// Reads an enumerator by its number, or by its name: TopLeft is also "top_left".
template <typename Enum>
void ReadEnumerator(JsonReader& json, Enum& value) {
    if (!json.AtText()) return ReadValue(json, value);
    value = Enum(ReadOneOf(json, EnumeratorNames<Enum>) - 1);
}
