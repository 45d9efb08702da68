#pragma once

#include <array>
#include <concepts>
#include <deque>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/record/json_reader.h"
#include "engine/record/json_writer.h"
#include "engine/record/record.h"

template <typename Key, typename Value>
class OrderedMap;

// Records as JSON: an object with the saved fields by name in their order, enumerations as numbers. Reading skips
// unknown members, and missing ones keep what the record holds. A null leaves a value that cannot be empty as it is.
//
// A record may prepare itself in `void OnBeforeSerialize() const` and complete itself in `void OnAfterDeserialize()`.

template <typename T>
std::string WriteJson(const T& value, JsonBytes bytes = JsonBytes::Numbers);

// Throws JsonError, which names `source` and the place. `value` is then partly read.
template <typename T>
void ReadJson(std::string_view json, T& value, std::string_view source = "text");

// The JSON form of a type. One with a form of its own specialises it, and uses WriteValue and ReadValue for its parts:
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
    }
}

// Names the classes that by-reference members of a base class may lead to, where such a member's record is saved:
//
//     template <>
//     struct ConcreteClasses<Weather> : ClassList<Rain, Fog> {};
template <typename Base>
struct ConcreteClasses;

template <typename... Classes>
struct ClassList;

// From here on: the forms of the types that records are made of.

template <>
struct JsonForm<bool> {
    static void Write(JsonWriter& json, bool value) { json.Bool(value); }
    static void Read(JsonReader& json, bool& value) { value = json.Bool(); }
};

template <std::signed_integral T>
struct JsonForm<T> {
    using Limits = std::numeric_limits<T>;
    static void Write(JsonWriter& json, T value) { json.Integer(value); }
    static void Read(JsonReader& json, T& value) { value = T(json.Integer(Limits::min(), Limits::max())); }
};

template <std::unsigned_integral T>
struct JsonForm<T> {
    static void Write(JsonWriter& json, T value) { json.Unsigned(value); }
    static void Read(JsonReader& json, T& value) { value = T(json.Unsigned(std::numeric_limits<T>::max())); }
};

template <typename T>
requires std::is_enum_v<T>
struct JsonForm<T> {
    using Number = std::underlying_type_t<T>;
    static void Write(JsonWriter& json, T value) { WriteValue(json, Number(value)); }
    static void Read(JsonReader& json, T& value) {
        Number number{};
        ReadValue(json, number);
        value = T(number);
    }
};

template <>
struct JsonForm<float> {
    static void Write(JsonWriter& json, float value) { json.Float(value); }
    static void Read(JsonReader& json, float& value) { value = json.Float(); }
};

template <>
struct JsonForm<double> {
    static void Write(JsonWriter& json, double value) { json.Double(value); }
    static void Read(JsonReader& json, double& value) { value = json.Double(); }
};

template <>
struct JsonForm<std::string> {
    static void Write(JsonWriter& json, const std::string& value) { json.Text(value); }
    static void Read(JsonReader& json, std::string& value) { value = json.Text(); }
};

template <typename T>
struct JsonForm<std::vector<T>> {
    static void Write(JsonWriter& json, const std::vector<T>& values) {
        json.BeginArray();
        for (const T& value : values) WriteValue(json, value);
        json.EndArray();
    }
    static void Read(JsonReader& json, std::vector<T>& values) {
        values.clear();
        for (json.BeginArray(); json.NextElement();) {
            T value{};
            ReadValue(json, value);
            values.push_back(std::move(value));
        }
    }
};

template <>
struct JsonForm<std::vector<uint8_t>> {
    static void Write(JsonWriter& json, const std::vector<uint8_t>& bytes) { json.Bytes(bytes); }
    static void Read(JsonReader& json, std::vector<uint8_t>& bytes) { bytes = json.Bytes(); }
};

template <typename T, size_t Size>
struct JsonForm<std::array<T, Size>> {
    static void Write(JsonWriter& json, const std::array<T, Size>& values) {
        json.BeginArray();
        for (const T& value : values) WriteValue(json, value);
        json.EndArray();
    }
    static void Read(JsonReader& json, std::array<T, Size>& values) {
        size_t count = 0;
        for (json.BeginArray(); json.NextElement(); ++count) {
            if (count == Size) json.Fail("too many elements");
            ReadValue(json, values[count]);
        }
    }
};

// A queue, the front first: {"_list":[...]}
template <typename T>
struct JsonForm<std::deque<T>> {
    static void Write(JsonWriter& json, const std::deque<T>& queue) {
        json.BeginObject();
        json.Name("_list");
        json.BeginArray();
        for (const T& value : queue) WriteValue(json, value);
        json.EndArray();
        json.EndObject();
    }
    static void Read(JsonReader& json, std::deque<T>& queue) {
        std::vector<T> values;
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) name == "_list" ? ReadValue(json, values) : void(json.Skip());
        queue.assign(std::make_move_iterator(values.begin()), std::make_move_iterator(values.end()));
    }
};

// The entries in their order: {"keys":[...],"values":[...]}
template <typename Key, typename Value>
struct JsonForm<OrderedMap<Key, Value>> {
    static void Write(JsonWriter& json, const OrderedMap<Key, Value>& map) {
        json.BeginObject();
        json.Name("keys");
        json.BeginArray();
        for (const auto& [key, value] : map) WriteValue(json, key);
        json.EndArray();
        json.Name("values");
        json.BeginArray();
        for (const auto& [key, value] : map) WriteValue(json, value);
        json.EndArray();
        json.EndObject();
    }
    static void Read(JsonReader& json, OrderedMap<Key, Value>& map) {
        std::vector<Key> keys;
        std::vector<Value> values;
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) {
            if (name == "keys") {
                ReadValue(json, keys);
            } else if (name == "values") {
                ReadValue(json, values);
            } else {
                json.Skip();
            }
        }
        map.Clear();
        for (size_t i = 0; i < keys.size() && i < values.size(); ++i) {
            if (!map.TryAdd(keys[i], std::move(values[i]))) json.Fail("a key stands there twice");
        }
    }
};

template <typename T>
struct JsonForm<std::optional<T>> {
    static void Write(JsonWriter& json, const std::optional<T>& value) {
        value ? WriteValue(json, *value) : json.Null();
    }
    static void Read(JsonReader& json, std::optional<T>& value) { ReadValue(json, value.emplace()); }
};

template <typename T>
struct JsonForm<std::shared_ptr<T>> {
    static_assert(!std::is_polymorphic_v<T>, "ByReference(member) keeps the concrete class");
    static void Write(JsonWriter& json, const std::shared_ptr<T>& value) {
        value ? WriteValue(json, *value) : json.Null();
    }
    static void Read(JsonReader& json, std::shared_ptr<T>& value) {
        value = std::make_shared<T>();
        ReadValue(json, *value);
    }
};

// By-reference members: pointers and lists of them. An object of several classes stands in one whose only member is
// named after its class.
template <typename T>
void WriteReference(JsonWriter& json, const std::shared_ptr<T>& object) {
    if constexpr (std::is_polymorphic_v<T>) {
        object ? ConcreteClasses<T>::Write(json, *object) : json.Null();
    } else {
        WriteValue(json, object);
    }
}

template <typename T>
void WriteReference(JsonWriter& json, const std::vector<std::shared_ptr<T>>& objects) {
    json.BeginArray();
    for (const auto& object : objects) WriteReference(json, object);
    json.EndArray();
}

template <typename T>
void ReadReference(JsonReader& json, std::shared_ptr<T>& object) {
    if constexpr (std::is_polymorphic_v<T>) {
        object = json.TakeNull() ? nullptr : ConcreteClasses<T>::template Read<T>(json);
    } else {
        ReadValue(json, object);
    }
}

template <typename T>
void ReadReference(JsonReader& json, std::vector<std::shared_ptr<T>>& objects) {
    objects.clear();
    for (json.BeginArray(); json.NextElement();) ReadReference(json, objects.emplace_back());
}

template <typename... Classes>
struct ClassList {
    static_assert((std::is_same_v<typename Classes::Self, Classes> && ...), "each class needs a RECORD of its own");

    template <typename Base>
    static void Write(JsonWriter& json, const Base& object) {
        json.BeginObject();
        if (!(WriteIf<Classes>(json, object) || ...))
            throw JsonError(std::string("not to be saved: ") + typeid(object).name());
        json.EndObject();
    }

    template <typename Base>
    static std::shared_ptr<Base> Read(JsonReader& json) {
        std::shared_ptr<Base> object;
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) {
            if (!(ReadIf<Classes>(json, name, object) || ...)) json.Fail("unknown class");
        }
        return object;
    }

private:
    template <typename T, typename Base>
    static bool WriteIf(JsonWriter& json, const Base& object) {
        if (typeid(object) != typeid(T)) return false;
        json.Name(T::RecordName());
        WriteValue(json, static_cast<const T&>(object));
        return true;
    }

    template <typename T, typename Base>
    static bool ReadIf(JsonReader& json, std::string_view name, std::shared_ptr<Base>& object) {
        if (name != T::RecordName()) return false;
        auto concrete = std::make_shared<T>();
        ReadValue(json, *concrete);
        object = std::move(concrete);
        return true;
    }
};

// Looks from `expected` on, then from the start.
std::optional<size_t> FindMember(std::span<const std::string_view> names, std::string_view name, size_t expected);

template <Recorded T>
struct JsonForm<T> {
    static void Write(JsonWriter& json, const T& record) {
        if constexpr (requires(T & t) { t.OnBeforeSerialize(); }) record.OnBeforeSerialize();
        json.BeginObject();
        ForEachField<T>([&](auto field) {
            if constexpr (field.Mark == FieldMark::ByReference) {
                json.Name(field.name);
                WriteReference(json, field.Of(record));
            } else if constexpr (field.Mark == FieldMark::None) {
                json.Name(field.name);
                WriteValue(json, field.Of(record));
            }
        });
        json.EndObject();
    }

    static void Read(JsonReader& json, T& record) {
        size_t expected = 0;  // Members mostly come in the order in which they were written.
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) {
            if (const auto member = FindMember(FieldsOf<T>.names, name, expected)) {
                Readers[*member](json, record);
                expected = *member + 1;
            } else {
                json.Skip();
            }
        }
        if constexpr (requires { record.OnAfterDeserialize(); }) record.OnAfterDeserialize();
    }

private:
    template <typename Field>
    static void ReadMember(JsonReader& json, T& record) {
        if constexpr (Field::Mark == FieldMark::Unsaved) {
            json.Skip();
        } else if constexpr (Field::Mark == FieldMark::ByReference) {
            ReadReference(json, Field::Of(record));
        } else {
            ReadValue(json, Field::Of(record));
        }
    }

    template <typename... Fields>
    static constexpr auto ReadersOf(const FieldList<Fields...>&) {
        return std::array<void (*)(JsonReader&, T&), sizeof...(Fields)>{ReadMember<Fields>...};
    }
    static constexpr auto Readers = ReadersOf(FieldsOf<T>);
};

template <typename T>
std::string WriteJson(const T& value, JsonBytes bytes) {
    JsonWriter json(bytes);
    WriteValue(json, value);
    return json.Take();
}

template <typename T>
void ReadJson(std::string_view text, T& value, std::string_view source) {
    JsonReader json(text, source);
    ReadValue(json, value);
}
