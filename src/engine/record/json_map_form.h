#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/record/json.h"
#include "engine/text/named_enum.h"

template <typename Key, typename Value>
class OrderedMap;

// A key of a map that can be the name of an object's member: a text, an integer or an enumerator.
template <typename Key>
concept JsonKey = std::is_same_v<Key, std::string> || std::is_enum_v<Key> ||
    (std::is_integral_v<Key> && !std::is_same_v<Key, bool>);

template <JsonKey Key>
std::string JsonKeyName(const Key& key) {
    if constexpr (NamedEnum<Key>) {
        return EnumName(key);
    } else if constexpr (std::is_enum_v<Key>) {
        return std::to_string(int64_t(key));
    } else if constexpr (std::is_integral_v<Key>) {
        return std::to_string(key);
    } else {
        return key;
    }
}

// If `type` is given, the error names it as the expected type of the key.
[[noreturn]] void FailJsonKey(const JsonReader& json, std::string_view name, const std::type_info* type = nullptr);

template <JsonKey Key>
Key ParseJsonKey(const JsonReader& json, std::string_view name) {
    if constexpr (NamedEnum<Key>) {
        const std::optional<Key> key = ParseEnum<Key>(name, LetterCase::Ignored);
        if (!key) FailJsonKey(json, name);
        return *key;
    } else if constexpr (std::is_enum_v<Key>) {
        return Key(ParseJsonKey<std::underlying_type_t<Key>>(json, name));
    } else if constexpr (std::is_integral_v<Key>) {
        Key key{};
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), key);
        if (error != std::errc() || end != name.data() + name.size()) FailJsonKey(json, name, &typeid(Key));
        return key;
    } else {
        return Key(name);
    }
}

// In saves, a map is {"keys":[...],"values":[...]}.
// For other programs it is an object, if the keys are texts, integers or enumerators.
template <typename Key, typename Value>
struct JsonForm<OrderedMap<Key, Value>> {
    struct Saved {
        std::vector<Key> keys;
        std::vector<Value> values;
        RECORD(Saved, keys, values)
    };
    static void Write(JsonWriter& json, const OrderedMap<Key, Value>& map) {
        if constexpr (JsonKey<Key>) {
            if (json.Dialect().foreign) return WriteObject(json, map);
        }
        Saved saved;
        for (const auto& [key, value] : map) {
            saved.keys.push_back(key);
            saved.values.push_back(value);
        }
        WriteValue(json, saved);
    }
    static void Read(JsonReader& json, OrderedMap<Key, Value>& map) {
        if constexpr (JsonKey<Key>) {
            if (json.Dialect().foreign) return ReadObject(json, map);
        }
        Saved saved;
        ReadValue(json, saved);
        map.Clear();
        for (size_t i = 0; i < saved.keys.size() && i < saved.values.size(); ++i) {
            if (!map.TryAdd(saved.keys[i], std::move(saved.values[i]))) json.Fail("a key stands there twice");
        }
    }

private:
    static void WriteObject(JsonWriter& json, const OrderedMap<Key, Value>& map) {
        json.BeginObject();
        for (const auto& [key, value] : map) {
            json.Name(JsonKeyName(key));
            WriteValue(json, value);
        }
        json.EndObject();
    }
    static void ReadObject(JsonReader& json, OrderedMap<Key, Value>& map) {
        map.Clear();
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) {
            const Key key = ParseJsonKey<Key>(json, name);
            if (map.ContainsKey(key)) FailJsonKey(json, name);
            ReadValue(json, map[key]);
        }
    }
};
