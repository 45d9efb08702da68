#include "engine/record/json_writer.h"

#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/text/base64.h"
#include "engine/text/strings.h"

namespace {

constexpr size_t LongestEscape = 6;

char* Escape(char* out, char character) {
    *out++ = '\\';
    if (character == '\n') {
        *out++ = 'n';
    } else if (character == '"' || character == '\\') {
        *out++ = character;
    } else {
        constexpr std::string_view digits = "0123456789abcdef";
        for (const char part : {'u', '0', '0', digits[character >> 4], digits[character & 15]}) *out++ = part;
    }
    return out;
}

}  // namespace

// Clang would not inline these three functions by itself, which would make writing slower.
[[gnu::always_inline]] inline char* JsonWriter::Room(size_t size) {
    if (_latest.size() - _latestSize < size) Flush();
    return _latest.data() + _latestSize;
}

[[gnu::always_inline]] inline void JsonWriter::Append(std::string_view text) {
    char* room = Room(text.size());
    if (text.size() > _latest.size()) {
        _text.append(text);
    } else {
        std::memcpy(room, text.data(), text.size());
        _latestSize += text.size();
    }
}

[[gnu::always_inline]] inline void JsonWriter::Separate() {
    if (_separate) Append(",");
    _separate = true;
}

void JsonWriter::Name(std::string_view name) {
    Separate();
    Quoted(name);
    Append(":");
    _separate = false;
}

void JsonWriter::FieldName(std::string_view name) {
    if (!_dialect.camelCase) return Name(name);
    Name(Miscs::ToLower(name.substr(0, 1)).append(name.substr(1)));
}

void JsonWriter::Null() {
    Separate();
    Append("null");
}

void JsonWriter::Bool(bool value) {
    Separate();
    Append(value ? "true" : "false");
}

void JsonWriter::Integer(int64_t value) { Number(value); }

void JsonWriter::Long(int64_t value) { _dialect.longsAsText ? Text(std::to_string(value)) : Number(value); }

void JsonWriter::Unsigned(uint64_t value) { Number(value); }

void JsonWriter::Float(float value) { std::isfinite(value) ? Number(value) : Null(); }

void JsonWriter::Double(double value) { std::isfinite(value) ? Number(value) : Null(); }

void JsonWriter::Text(std::string_view value) {
    Separate();
    Quoted(value);
}

void JsonWriter::Bytes(std::span<const uint8_t> value) {
    if (_dialect.base64Bytes) return Text(EncodeBase64({reinterpret_cast<const char*>(value.data()), value.size()}));
    BeginArray();
    for (const uint8_t byte : value) Unsigned(byte);
    EndArray();
}

void JsonWriter::Raw(std::string_view json) {
    Separate();
    Append(json);
}

std::string JsonWriter::Take() {
    Flush();
    _separate = false;
    return std::move(_text);
}

void JsonWriter::Open(char bracket) {
    Separate();
    Append({&bracket, 1});
    _separate = false;
}

void JsonWriter::Close(char bracket) {
    Append({&bracket, 1});
    _separate = true;
}

template <typename T>
void JsonWriter::Number(T value) {
    constexpr size_t longest = 32;
    Separate();
    char* start = Room(longest);
    _latestSize += std::to_chars(start, start + longest, value).ptr - start;
}

void JsonWriter::Quoted(std::string_view text) {
    Append("\"");
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, _latest.size() / LongestEscape);
        char* out = Room(piece.size() * LongestEscape);
        for (const char character : piece) {
            if (static_cast<unsigned char>(character) < ' ' || character == '"' || character == '\\') {
                out = Escape(out, character);
            } else {
                *out++ = character;
            }
        }
        _latestSize = out - _latest.data();
        text.remove_prefix(piece.size());
    }
    Append("\"");
}

void JsonWriter::Flush() {
    _text.append(_latest.data(), _latestSize);
    _latestSize = 0;
}

std::string IndentJson(std::string_view json) {
    std::string indented;
    size_t depth = 0;
    bool inText = false;
    char before = '\0';
    for (const char character : json) {
        if (!inText) {
            const bool opened = before == '{' || before == '[';
            const bool closes = character == '}' || character == ']';
            depth -= closes;
            if (opened ? !closes : closes || before == ',') indented.append(1, '\n').append(2 * depth, ' ');
            if (before == ':') indented += ' ';
            depth += character == '{' || character == '[';
        }
        if (character == '"' && before != '\\') inText = !inText;
        before = before == '\\' ? '\0' : character;  // An escaped backslash does not escape the next character.
        indented += character;
    }
    return indented;
}
