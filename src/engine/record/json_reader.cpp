#include "engine/record/json_reader.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/text/base64.h"
#include "engine/text/utf8.h"

namespace {

constexpr int DeepestNesting = 200;  // Protects the stack from hostile text, because reading recurses.

}  // namespace

JsonReader::JsonReader(std::string_view json, std::string_view source, JsonDialect dialect)
    : _at(json.data()), _end(json.data() + json.size()), _json(json), _source(source), _dialect(dialect) {}

void JsonReader::BeginObject() { Open('{', "expected an object"); }

bool JsonReader::NextMember(std::string_view& name) {
    if (!Continue('}')) return false;
    name = Text();
    if (Peek() != ':') Fail("expected ':'");
    ++_at;
    return true;
}

void JsonReader::BeginArray() { Open('[', "expected an array"); }

bool JsonReader::NextElement() { return Continue(']'); }

bool JsonReader::TakeNull() {
    if (Peek() != 'n') return false;
    if (!std::string_view(_at, _end).starts_with("null")) Fail("expected a value");
    _at += 4;
    return true;
}

void JsonReader::RefuseNull() const {
    if (_dialect.refusesNull) Fail("must not be null");
}

void JsonReader::RefuseAbsent(std::string_view name) const {
    if (_dialect.refusesNull) Fail(fmt::format("{} is missing", name));
}

bool JsonReader::Bool() {
    Peek();
    const std::string_view rest(_at, _end);
    const bool value = rest.starts_with("true");
    if (!value && !rest.starts_with("false")) Fail("expected true or false");
    _at += value ? 4 : 5;
    return value;
}

int64_t JsonReader::Integer(int64_t least, int64_t most) {
    const auto value = Number<int64_t>();
    if (value < least || value > most) Fail("the number does not fit");
    return value;
}

uint64_t JsonReader::Unsigned(uint64_t most) {
    const auto value = Number<uint64_t>();
    if (value > most) Fail("the number does not fit");
    return value;
}

float JsonReader::Float() { return Number<float>(); }

double JsonReader::Double() { return Number<double>(); }

std::string_view JsonReader::Text() {
    if (Peek() != '"') Fail("expected a text");
    const char* start = ++_at;
    while (_at != _end && *_at != '"' && *_at != '\\') ++_at;
    if (_at == _end) Fail("the text does not end");
    if (*_at == '\\') return Unescape(start);
    return {start, _at++};
}

std::vector<uint8_t> JsonReader::Bytes() {
    std::vector<uint8_t> bytes;
    if (Peek() == '[') {
        for (BeginArray(); NextElement();) bytes.push_back(uint8_t(Unsigned(UINT8_MAX)));
    } else {
        try {
            const std::string decoded = DecodeBase64(Text());
            bytes.assign(decoded.begin(), decoded.end());
        } catch (const std::invalid_argument& error) {
            Fail(error.what());
        }
    }
    return bytes;
}

std::string_view JsonReader::Skip() {
    const char first = Peek();
    const char* start = _at;
    if (first == '{') {
        std::string_view name;
        for (BeginObject(); NextMember(name);) Skip();
    } else if (first == '[') {
        for (BeginArray(); NextElement();) Skip();
    } else if (first == '"') {
        Text();
    } else if (first == 't' || first == 'f') {
        Bool();
    } else if (!TakeNull()) {
        Double();
    }
    return {start, _at};
}

void JsonReader::ExpectEnd() {
    Peek();
    if (_at != _end) Fail("expected the end");
}

void JsonReader::Fail(std::string_view problem) const {
    const std::string_view before(_json.data(), _at);
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    const auto column = before.size() - (before.rfind('\n') + 1) + 1;
    throw JsonError(fmt::format("{}:{}:{}: {}", _source, line, column, problem));
}

// Skips white space. Returns zero at the end of the text.
char JsonReader::Peek() {
    while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
    return _at == _end ? '\0' : *_at;
}

void JsonReader::Open(char bracket, const char* expected) {
    if (Peek() != bracket) Fail(expected);
    if (++_depth > DeepestNesting) Fail("nested too deeply");
    ++_at;
    _opened = true;
}

// Takes the comma before the next value, or the closing bracket. Returns false after the bracket.
bool JsonReader::Continue(char closingBracket) {
    const char next = Peek();
    const bool first = std::exchange(_opened, false);
    if (next == closingBracket) {
        ++_at;
        --_depth;
        return false;
    }
    if (first) return true;
    if (next != ',') Fail(closingBracket == '}' ? "expected ',' or '}'" : "expected ',' or ']'");
    ++_at;
    return true;
}

template <typename T>
T JsonReader::Number() {
    const bool quoted = Peek() == '"' && _dialect.foreign;
    _at += quoted;
    const bool negative = _at != _end && *_at == '-';
    const char* digits = _at + negative;
    if (digits == _end || *digits < '0' || *digits > '9') Fail("expected a number");  // Refuses "nan" and "inf".
    T value{};
    const auto [end, error] = std::from_chars(_at, _end, value);
    if (error == std::errc::result_out_of_range) Fail("the number does not fit");
    if (error != std::errc()) Fail("expected a number");
    if (std::is_integral_v<T> && end != _end && (*end == '.' || *end == 'e' || *end == 'E')) {
        Fail("expected a whole number");
    }
    if (quoted && (end == _end || *end != '"')) Fail("expected a number");
    _at = end + quoted;
    return value;
}

// Reads a text with escapes. It begins at `start`, and its first escape is at `_at`.
std::string_view JsonReader::Unescape(const char* start) {
    _unescaped.assign(start, _at);
    for (;;) {
        const char* plain = _at;
        while (_at != _end && *_at != '"' && *_at != '\\') ++_at;
        _unescaped.append(plain, _at);
        if (_at == _end) Fail("the text does not end");
        if (*_at++ == '"') return _unescaped;
        _unescaped += EncodeUtf8(std::u32string(1, EscapedCharacter()));
    }
}

char32_t JsonReader::EscapedCharacter() {
    switch (_at == _end ? '\0' : *_at++) {
        case '"':
            return '"';
        case '\\':
            return '\\';
        case '/':
            return '/';
        case 'b':
            return '\b';
        case 'f':
            return '\f';
        case 'n':
            return '\n';
        case 'r':
            return '\r';
        case 't':
            return '\t';
        case 'u':
            break;
        default:
            Fail("unknown escape");
    }
    // A character beyond 0xFFFF is written as a surrogate pair.
    const char32_t first = HexDigits();
    if (first < 0xD800 || first > 0xDFFF) return first;
    if (first < 0xDC00 && std::string_view(_at, _end).starts_with("\\u")) {
        _at += 2;
        const char32_t second = HexDigits();
        if (second >= 0xDC00 && second <= 0xDFFF) return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
    }
    Fail("half a character");
}

char32_t JsonReader::HexDigits() {
    uint32_t value = 0;
    const char* end = _at + std::min<ptrdiff_t>(4, _end - _at);
    if (std::from_chars(_at, end, value, 16).ptr != _at + 4) Fail("expected four hexadecimal digits");
    _at += 4;
    return value;
}
