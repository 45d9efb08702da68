#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

namespace google::protobuf {
class Message;
}

// Turns the record of a command into the bytes of its message in syncCommand.proto, and back. Fields of the two find
// each other by name.
class CommandMessage {
public:
    template <typename Command>
    static std::vector<uint8_t> ToBytes(const Command& command) {
        const auto message = New(Command::Message);
        Write(*message, command);
        return Serialize(*message);
    }

    // Nullopt when the bytes are not such a message.
    template <typename Command>
    static std::optional<Command> FromBytes(std::span<const uint8_t> bytes) {
        const auto message = New(Command::Message);
        if (!Parse(*message, bytes)) return std::nullopt;
        Command command;
        Read(*message, command);
        return command;
    }

private:
    using Fields = google::protobuf::Message;
    using Name = std::string_view;

    template <Recorded T>
    static void Write(Fields& message, const T& record) {
        ForEachField<T>([&](auto field) { WriteField(message, field.name, field.Of(record)); });
    }
    template <Recorded T>
    static void Read(const Fields& message, T& record) {
        ForEachField<T>([&](auto field) { ReadField(message, field.name, field.Of(record)); });
    }

    template <std::integral T>
    static void WriteField(Fields& message, Name name, T value) {
        SetNumber(message, name, value);
    }
    template <std::integral T>
    static void ReadField(const Fields& message, Name name, T& value) {
        value = T(GetNumber(message, name));
    }

    static void WriteField(Fields& message, Name name, const std::string& value) { SetText(message, name, value); }
    static void ReadField(const Fields& message, Name name, std::string& value) { value = GetText(message, name); }

    static void WriteField(Fields& message, Name name, const std::optional<std::string>& value) {
        if (value) SetText(message, name, *value);
    }
    static void ReadField(const Fields& message, Name name, std::optional<std::string>& value) {
        if (Has(message, name)) value = GetText(message, name);
    }

    template <Recorded T>
    static void WriteField(Fields& message, Name name, const T& value) {
        Write(MutableInner(message, name), value);
    }
    template <Recorded T>
    static void ReadField(const Fields& message, Name name, T& value) {
        Read(GetInner(message, name), value);
    }

    template <Recorded T>
    static void WriteField(Fields& message, Name name, const std::vector<T>& values) {
        for (const T& value : values) Write(AddInner(message, name), value);
    }
    template <Recorded T>
    static void ReadField(const Fields& message, Name name, std::vector<T>& values) {
        values.resize(InnerCount(message, name));
        for (size_t place = 0; place < values.size(); ++place) Read(GetInner(message, name, place), values[place]);
    }

    struct Deleter {
        void operator()(Fields* message) const;
    };
    static std::unique_ptr<Fields, Deleter> New(Name message);
    static std::vector<uint8_t> Serialize(const Fields& message);
    static bool Parse(Fields& message, std::span<const uint8_t> bytes);

    static void SetNumber(Fields& message, Name name, int64_t value);
    static int64_t GetNumber(const Fields& message, Name name);
    static void SetText(Fields& message, Name name, const std::string& value);
    static std::string GetText(const Fields& message, Name name);
    static bool Has(const Fields& message, Name name);
    static Fields& MutableInner(Fields& message, Name name);
    static const Fields& GetInner(const Fields& message, Name name);
    static Fields& AddInner(Fields& message, Name name);
    static const Fields& GetInner(const Fields& message, Name name, size_t place);
    static size_t InnerCount(const Fields& message, Name name);
};
