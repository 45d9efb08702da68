#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/record/json_dialect.h"

// Writes JSON without white space, one value at a time. Each Begin call needs its End call.
class JsonWriter {
public:
    explicit JsonWriter(JsonDialect dialect = {}) : _dialect(dialect) {}

    const JsonDialect& Dialect() const { return _dialect; }

    void BeginObject() { Open('{'); }
    void Name(std::string_view name);
    void FieldName(std::string_view name);  // Writes the name of the next field, in the dialect's case.
    void EndObject() { Close('}'); }

    void BeginArray() { Open('['); }
    void EndArray() { Close(']'); }

    void Null();
    void Bool(bool value);
    void Integer(int64_t value);
    void Long(int64_t value);  // In quotes if the dialect has `longsAsText`.
    void Unsigned(uint64_t value);
    void Float(float value);  // The shortest text that reads back as the same number; null for NaN and infinity.
    void Double(double value);
    void Text(std::string_view value);
    void Bytes(std::span<const uint8_t> value);
    void Raw(std::string_view json);

    // The finished text. The writer is empty afterwards.
    std::string Take();

private:
    void Open(char bracket);
    void Close(char bracket);
    template <typename T>
    void Number(T value);
    void Quoted(std::string_view text);

    void Separate();
    void Append(std::string_view text);
    char* Room(size_t size);
    void Flush();

    JsonDialect _dialect;
    std::string _text;
    std::array<char, 4096> _latest;  // The end of the text, not yet in _text. Makes tiny appends fast.
    size_t _latestSize = 0;
    bool _separate = false;  // A comma is due before the next value or name.
};

// Formats a JsonWriter's text for people, with two spaces for each level.
std::string IndentJson(std::string_view json);
