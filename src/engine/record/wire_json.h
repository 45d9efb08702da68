#pragma once

#include <optional>
#include <string>

#include "engine/containers/ordered_map.h"
#include "engine/random/guid.h"
#include "engine/record/json.h"
#include "engine/text/named_enum.h"
#include "engine/time/date_time.h"

// Messages are records, written and read in a JsonDialect such as WireJson:
//
//     struct Letter {
//         Guid Id;                           // "id"
//         std::optional<std::string> Title;  // Left out while it is absent.
//         std::string Code;
//         RECORD(Letter, Id, Title, Named(Code, "verification_code"))
//     };
//     ReadJson(WriteJson(letter, WireJson), copy, WireJson);
//
// A record with `OrderedMap<std::string, RawJson> AdditionalProperties` outside its RECORD keeps unknown members.

// Any JSON value, unparsed.
struct RawJson {
    std::string json = "null";

    void reset() { json = "null"; }
    bool operator==(const RawJson&) const = default;
};

template <>
struct JsonForm<RawJson> {
    static void Write(JsonWriter& json, const RawJson& raw) { json.Raw(raw.json); }
    static void Read(JsonReader& json, RawJson& raw) { raw.json = json.Skip(); }
};

// The JSON form of a type that is written with ToString and read with Parse.
template <typename T>
struct JsonTextForm {
    static constexpr bool NeverNull = true;

    static void Write(JsonWriter& json, const T& value) { json.Text(value.ToString()); }
    static void Read(JsonReader& json, T& value) {
        const std::optional<T> parsed = T::Parse(json.Text());
        if (!parsed) json.Fail("the text is not of the expected form");
        value = *parsed;
    }
};

template <>
struct JsonForm<Guid> : JsonTextForm<Guid> {};

template <>
struct JsonForm<DateTimeOffset> : JsonTextForm<DateTimeOffset> {};
