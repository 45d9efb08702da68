#pragma once

#include <array>
#include <concepts>
#include <deque>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/type_name.h"
#include "engine/record/json.h"
#include "engine/text/named_enum.h"

template <>
struct JsonForm<bool> {
    static void Write(JsonWriter& json, bool value) { json.Bool(value); }
    static void Read(JsonReader& json, bool& value) { value = json.Bool(); }
};

template <std::signed_integral T>
struct JsonForm<T> {
    using Limits = std::numeric_limits<T>;
    static void Write(JsonWriter& json, T value) { sizeof(T) == 8 ? json.Long(value) : json.Integer(value); }
    static void Read(JsonReader& json, T& value) { value = T(json.Integer(Limits::min(), Limits::max())); }
};

template <std::unsigned_integral T>
struct JsonForm<T> {
    static void Write(JsonWriter& json, T value) { json.Unsigned(value); }
    static void Read(JsonReader& json, T& value) { value = T(json.Unsigned(std::numeric_limits<T>::max())); }
};

int ReadEnumName(JsonReader& json, const EnumDeclaration& declaration);

template <typename T>
requires std::is_enum_v<T>
struct JsonForm<T> {
    using Number = std::underlying_type_t<T>;
    static void Write(JsonWriter& json, T value) {
        if constexpr (NamedEnum<T>) {
            if (DeclarationOf(value).writtenByName) return json.Text(EnumName(value));
        }
        WriteValue(json, Number(value));
    }
    static void Read(JsonReader& json, T& value) {
        if constexpr (NamedEnum<T>) {
            if (json.AtText()) {
                value = T(ReadEnumName(json, DeclarationOf(T())));
                return;
            }
        }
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
    struct Saved {
        std::vector<T> _list;
        RECORD(Saved, _list)
    };
    static void Write(JsonWriter& json, const std::deque<T>& queue) {
        WriteValue(json, Saved{{queue.begin(), queue.end()}});
    }
    static void Read(JsonReader& json, std::deque<T>& queue) {
        Saved saved;
        ReadValue(json, saved);
        queue.assign(saved._list.begin(), saved._list.end());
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

// Writes a field marked ByReference. A polymorphic object is named after its class: {"Rain":{...}}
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
            throw JsonError("not a class to save: " + TypeName(typeid(object)));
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
