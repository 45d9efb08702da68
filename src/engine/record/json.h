#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/record/json_reader.h"
#include "engine/record/json_writer.h"
#include "engine/record/record.h"

// Writes and reads records as JSON objects. See wire_json.h for messages.
// Reading skips unknown members. A field keeps its value if its member is missing.
// Null empties optionals and pointers.
//
// A record may define `void OnBeforeSerialize() const` and `void OnAfterDeserialize()`.

template <typename T>
std::string WriteJson(const T& value, JsonDialect dialect = {});

// Throws JsonError, which names `source` and the position. `value` may then be partly read.
template <typename T>
void ReadJson(std::string_view json, T& value, std::string_view source = "text");
template <typename T>
void ReadJson(std::string_view json, T& value, JsonDialect dialect, std::string_view source = "text");

// The JSON form of a type. Records have one already. Other types define it:
//
//     template <>
//     struct JsonForm<Door> {
//         static void Write(JsonWriter& json, const Door& door);
//         static void Read(JsonReader& json, Door& door);
//     };
template <typename T>
struct JsonForm;

template <typename T>
void WriteValue(JsonWriter& json, const T& value) {
    JsonForm<T>::Write(json, value);
}

template <typename T>
void ReadValue(JsonReader& json, T& value) {
    if (!json.TakeNull()) {
        JsonForm<T>::Read(json, value);
    } else if constexpr (requires { value.reset(); }) {
        value.reset();
    } else if constexpr (std::is_scalar_v<T> || requires { JsonForm<T>::NeverNull; }) {
        json.RefuseNull();
    }
}

// Lists the concrete classes of a base class, for fields marked ByReference:
//
//     template <>
//     struct ConcreteClasses<Weather> : ClassList<Rain, Fog> {};
template <typename Base>
struct ConcreteClasses;

template <typename... Classes>
struct ClassList;

template <typename T>
std::string WriteJson(const T& value, JsonDialect dialect) {
    JsonWriter json(dialect);
    WriteValue(json, value);
    return json.Take();
}

template <typename T>
void ReadJson(std::string_view text, T& value, std::string_view source) {
    JsonReader json(text, source);
    ReadValue(json, value);
}

template <typename T>
void ReadJson(std::string_view text, T& value, JsonDialect dialect, std::string_view source) {
    JsonReader json(text, source, dialect);
    ReadValue(json, value);
    if (dialect.foreign) json.ExpectEnd();
}

#include "engine/record/json_forms.h"
#include "engine/record/json_map_form.h"
#include "engine/record/json_record_form.h"
