#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/json_dialect.h"

// Thrown when JSON cannot be read or written.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Reads JSON from front to back, one value at a time. Throws JsonError if the next value is not of the expected kind.
class JsonReader {
public:
    // `source` names the text in errors. `json` and `source` must outlive the reader.
    explicit JsonReader(std::string_view json, std::string_view source = "text", JsonDialect dialect = {});

    const JsonDialect& Dialect() const { return _dialect; }

    // Loops over an object: for (json.BeginObject(); json.NextMember(name);)
    // The body must read the member's value, or Skip it.
    void BeginObject();
    bool NextMember(std::string_view& name);  // The name is valid until the next call.

    // Loops over an array: for (json.BeginArray(); json.NextElement();)
    // The body must read the element, or Skip it.
    void BeginArray();
    bool NextElement();

    bool TakeNull();                                 // Takes the next value only if it is null.
    void RefuseNull() const;                         // Fails for the null just taken, if the dialect has `refusesNull`.
    void RefuseAbsent(std::string_view name) const;  // Fails for a missing member, if the dialect has `refusesNull`.
    bool AtText() { return Peek() == '"'; }
    bool Bool();
    int64_t Integer(int64_t least = INT64_MIN, int64_t most = INT64_MAX);
    uint64_t Unsigned(uint64_t most = UINT64_MAX);
    float Float();
    double Double();
    std::string_view Text();  // Valid until the next call.
    std::vector<uint8_t> Bytes();

    // Takes a value of any kind and gives its JSON.
    std::string_view Skip();

    // Fails if anything but white space follows the value.
    void ExpectEnd();

    [[noreturn]] void Fail(std::string_view problem) const;

private:
    char Peek();
    void Open(char bracket, const char* expected);
    bool Continue(char closingBracket);
    template <typename T>
    T Number();
    std::string_view Unescape(const char* start);
    char32_t EscapedCharacter();
    char32_t HexDigits();

    const char* _at;
    const char* _end;
    std::string_view _json, _source;
    JsonDialect _dialect;
    std::string _unescaped;
    int _depth = 0;
    bool _opened = false;  // An object or array was just opened, so no comma is due.
};
