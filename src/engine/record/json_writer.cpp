#include "engine/record/json_writer.h"

#include <array>
#include <charconv>
#include <cmath>
#include <cstring>

namespace {

constexpr size_t LongestNumber = 32;

constexpr auto MustBeEscaped = [] {
    std::array<bool, 256> escaped{};
    for (int control = 0; control < ' '; ++control) escaped[control] = true;
    escaped['"'] = escaped['\\'] = true;
    return escaped;
}();

}  // namespace

void JsonWriter::Name(std::string_view name) {
    Quoted(name);
    _text[_size - 1] = ':';
}

void JsonWriter::Null() { Append("null,"); }

void JsonWriter::Bool(bool value) { Append(value ? "true," : "false,"); }

void JsonWriter::Integer(int64_t value) { Number(value); }

void JsonWriter::Unsigned(uint64_t value) { Number(value); }

void JsonWriter::Float(float value) { std::isfinite(value) ? Number(value) : Null(); }

void JsonWriter::Double(double value) { std::isfinite(value) ? Number(value) : Null(); }

void JsonWriter::Text(std::string_view value) { Quoted(value); }

std::string JsonWriter::Take() {
    _text.resize(_size ? _size - 1 : 0);
    _size = 0;
    return std::move(_text);
}

void JsonWriter::Open(char bracket) { Append({&bracket, 1}); }

void JsonWriter::Close(char bracket) {
    if (_text[_size - 1] == ',') --_size;
    const char closed[] = {bracket, ','};
    Append({closed, 2});
}

template <typename T>
void JsonWriter::Number(T value) {
    char* start = Room(LongestNumber);
    char* end = std::to_chars(start, start + LongestNumber, value).ptr;
    *end++ = ',';
    _size += end - start;
}

void JsonWriter::Quoted(std::string_view text) {
    Append("\"");
    size_t plain = 0;  // Where the part begins that is copied as it is.
    for (size_t at = 0; at < text.size(); ++at) {
        const auto character = static_cast<unsigned char>(text[at]);
        if (!MustBeEscaped[character]) continue;
        Append(text.substr(plain, at - plain));
        plain = at + 1;
        if (character >= ' ') {
            const char escaped[] = {'\\', text[at]};
            Append({escaped, 2});
        } else if (character == '\n') {
            Append("\\n");
        } else {
            constexpr std::string_view digits = "0123456789abcdef";
            const char escaped[] = {'\\', 'u', '0', '0', digits[character >> 4], digits[character & 15]};
            Append({escaped, 6});
        }
    }
    Append(text.substr(plain));
    Append("\",");
}

void JsonWriter::Append(std::string_view text) {
    std::memcpy(Room(text.size()), text.data(), text.size());
    _size += text.size();
}

char* JsonWriter::Room(size_t size) {
    if (_text.size() < _size + size) _text.resize(2 * _text.size() + size + 256);
    return _text.data() + _size;
}
