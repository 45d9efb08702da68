#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Writes JSON value by value into one text, without white space. The caller closes what it opens.
class JsonWriter {
public:
    void BeginObject() { Open('{'); }
    void Name(std::string_view name);  // Of the member whose value comes next.
    void EndObject() { Close('}'); }

    void BeginArray() { Open('['); }
    void EndArray() { Close(']'); }

    void Null();
    void Bool(bool value);
    void Integer(int64_t value);
    void Unsigned(uint64_t value);
    void Float(float value);  // The shortest text that reads back as the same number; null for what is none.
    void Double(double value);
    void Text(std::string_view value);

    // The finished text. The writer is empty afterwards.
    std::string Take();

private:
    // Every value is followed by a comma, which the end of its object or array replaces.
    void Open(char bracket);
    void Close(char bracket);
    template <typename T>
    void Number(T value);
    void Quoted(std::string_view text);
    void Append(std::string_view text);
    char* Room(size_t size);

    std::string _text;  // Longer than what is written, so that few calls have to make room.
    size_t _size = 0;
};
