#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/json_dialect.h"

// Thrown when JSON cannot be read or written. Errors of a JsonReader name the source, the line and the column.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Reads JSON from front to back. Each call takes the next value, or throws JsonError if that has another type.
// Only ExpectEnd checks what follows the outermost value, because deciphered files end in padding.
class JsonReader {
public:
    // `source` names the text in errors. `json` and `source` must outlive the reader.
    explicit JsonReader(std::string_view json, std::string_view source = "text", JsonDialect dialect = {});

    const JsonDialect& Dialect() const { return _dialect; }

    // Visits each member, whose value must then be taken: for (json.BeginObject(); json.NextMember(name);)
    void BeginObject();
    bool NextMember(std::string_view& name);  // The name is valid until the next call.

    // Visits each element, which must then be taken: for (json.BeginArray(); json.NextElement();)
    void BeginArray();
    bool NextElement();

    bool TakeNull();                                 // Takes the next value only if it is null.
    void RefuseNull() const;                         // Fails for the null just taken, if the dialect refuses it.
    void RefuseAbsent(std::string_view name) const;  // Fails for a missing member, if the dialect refuses a null.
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
