#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/record/record.h"

// Records as MessagePack arrays. Fields beyond the end of an array keep their defaults.
// The order of the fields is part of the format, so new fields belong at the end.

struct MessagePackError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class MessagePackWriter {
public:
    void Nil();
    void Bool(bool value);
    void Integer(int64_t value);  // In its shortest form.
    void Float(float value);
    void Text(std::string_view value);
    void BeginArray(size_t size);

    std::string Take() { return std::move(_bytes); }

private:
    std::string _bytes;
};

class MessagePackReader {
public:
    explicit MessagePackReader(std::string_view bytes) : _left(bytes) {}

    bool TakeNil();
    bool Bool();
    int64_t Integer(int64_t min, int64_t max);
    float Float();
    std::string_view Text();
    size_t BeginArray();  // Throws if the array claims more elements than there are bytes left.
    void Skip(int depth = 0);
    void ExpectEnd() const;

private:
    uint8_t TakeByte();
    uint64_t TakeNumber(int bytes);
    std::string_view TakeBytes(uint64_t size);

    std::string_view _left;
};

template <typename T>
void PackValue(MessagePackWriter& writer, const T& value) {
    if constexpr (requires { value.has_value(); }) {
        value ? PackValue(writer, *value) : writer.Nil();
    } else if constexpr (std::is_same_v<T, bool>) {
        writer.Bool(value);
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        writer.Integer(int64_t(value));
    } else if constexpr (std::is_same_v<T, float>) {
        writer.Float(value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        writer.Text(value);
    } else if constexpr (Recorded<T>) {
        writer.BeginArray(FieldsOf<T>.names.size());
        ForEachField<T>([&](auto field) { PackValue(writer, field.Of(value)); });
    } else {
        writer.BeginArray(value.size());
        for (const auto& element : value) PackValue(writer, element);
    }
}

template <typename T>
void UnpackValue(MessagePackReader& reader, T& value) {
    if (reader.TakeNil()) {
        value = {};
    } else if constexpr (requires { value.has_value(); }) {
        UnpackValue(reader, value.emplace());
    } else if constexpr (std::is_same_v<T, bool>) {
        value = reader.Bool();
    } else if constexpr (std::is_integral_v<T>) {
        value = T(reader.Integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    } else if constexpr (std::is_enum_v<T>) {
        value = T(reader.Integer(INT32_MIN, INT32_MAX));
    } else if constexpr (std::is_same_v<T, float>) {
        value = reader.Float();
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = reader.Text();
    } else if constexpr (Recorded<T>) {
        size_t left = reader.BeginArray();
        ForEachField<T>([&](auto field) {
            if (left > 0) UnpackValue(reader, field.Of(value)), --left;
        });
        for (; left > 0; --left) reader.Skip();
    } else {
        value.clear();
        for (size_t left = reader.BeginArray(); left > 0; --left) UnpackValue(reader, value.emplace_back());
    }
}

template <Recorded T>
std::string PackMessage(const T& record) {
    MessagePackWriter writer;
    PackValue(writer, record);
    return writer.Take();
}

// Throws MessagePackError for invalid bytes, and if anything follows the record.
template <Recorded T>
T UnpackMessage(std::string_view bytes) {
    T record;
    MessagePackReader reader(bytes);
    UnpackValue(reader, record);
    reader.ExpectEnd();
    return record;
}
