/*
 * Turns command records into protobuf bytes and back without code for each command. Write and Read
 * walk through the fields of a record, and the type of each field picks the overload of WriteField
 * or ReadField. Nested records and lists lead back to Write and Read, down to numbers and texts. A
 * new kind of field therefore needs one overload for each direction.
 */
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
// Only declared here, to keep the protobuf headers out of the code that includes this one.
// Anything that uses their members has to be in the .cpp file.
class FieldDescriptor;
class Message;
}  // namespace google::protobuf

// Converts a command to its message in syncCommand.proto, and back. Fields match by name.
class CommandMessage {
public:
    // Besides its record, `Command` needs a static `Message`, the name of its protobuf message.
    template <typename Command>
    static std::vector<uint8_t> ToBytes(const Command& command) {
        const auto message = New<Command>();
        Write(*message, command);
        return Serialize(*message);
    }

    // Nullopt if the bytes are not a valid message.
    template <typename Command>
    static std::optional<Command> FromBytes(std::span<const uint8_t> bytes) {
        const auto message = New<Command>();
        if (!Parse(*message, bytes)) return std::nullopt;
        Command command;
        // Reads only the fields that `Command` has. A smaller record with the same message name
        // can thus pick out a few fields.
        Read(*message, command);
        return command;
    }

private:
    using Fields = google::protobuf::Message;
    using FieldDescriptor = google::protobuf::FieldDescriptor;

    template <Recorded T>
    static const std::vector<const FieldDescriptor*>& DescriptorsFor(const Fields& message) {
        // Exists once for each T, so the search by name runs only on first use. The descriptors
        // come from the message of that first call, so one T must always go with the same message
        // type.
        static const std::vector<const FieldDescriptor*> fields = FindFields(message, FieldsOf<T>.names);
        return fields;
    }
    template <Recorded T>
    static void Write(Fields& message, const T& record) {
        auto descriptor = DescriptorsFor<T>(message).begin();
        // Descriptors are matched by position: the first visited field takes the first descriptor,
        // and so on. ForEachField must therefore visit the fields in the order of
        // FieldsOf<T>.names.
        ForEachField<T>([&](auto field) { WriteField(message, *descriptor++, field.Of(record)); });
    }
    template <Recorded T>
    static void Read(const Fields& message, T& record) {
        auto descriptor = DescriptorsFor<T>(message).begin();
        ForEachField<T>([&](auto field) { ReadField(message, *descriptor++, field.Of(record)); });
    }

    // Covers bool and all integer types. An enum is not std::integral and does not match.
    template <std::integral T>
    static void WriteField(Fields& message, const FieldDescriptor* field, T value) {
        SetNumber(message, field, value);
    }
    template <std::integral T>
    static void ReadField(const Fields& message, const FieldDescriptor* field, T& value) {
        // The number arrives as int64_t, and the cast brings it back to the type of the member.
        value = T(GetNumber(message, field));
    }

    static void WriteField(Fields& message, const FieldDescriptor* field, const std::string& value) {
        SetText(message, field, value);
    }
    static void ReadField(const Fields& message, const FieldDescriptor* field, std::string& value) {
        value = GetText(message, field);
    }

    // Nullopt leaves the field unset, while an empty text is still set explicitly.
    static void WriteField(Fields& message, const FieldDescriptor* field, const std::optional<std::string>& value) {
        if (value) SetText(message, field, *value);
    }
    static void ReadField(const Fields& message, const FieldDescriptor* field, std::optional<std::string>& value) {
        // Without the field, `value` keeps what it had, which is nullopt in a newly made record.
        if (Has(message, field)) value = GetText(message, field);
    }

    template <Recorded T>
    static void WriteField(Fields& message, const FieldDescriptor* field, const T& value) {
        // MutableInner marks the inner message as present, even if the record in it has only
        // default values.
        Write(MutableInner(message, field), value);
    }
    template <Recorded T>
    static void ReadField(const Fields& message, const FieldDescriptor* field, T& value) {
        Read(GetInner(message, field), value);
    }

    // Appends to the field, so the message must be new, as in ToBytes; otherwise the old elements
    // would remain in front. Only lists of records match, not lists of numbers or texts.
    template <Recorded T>
    static void WriteField(Fields& message, const FieldDescriptor* field, const std::vector<T>& values) {
        for (const T& value : values) Write(AddInner(message, field), value);
    }
    template <Recorded T>
    static void ReadField(const Fields& message, const FieldDescriptor* field, std::vector<T>& values) {
        // Gives the list its final size first, so that each element is read in place and surplus
        // old ones disappear.
        values.resize(InnerCount(message, field));
        for (size_t i = 0; i < values.size(); ++i) Read(GetInner(message, field, i), values[i]);
    }

    // std::default_delete would need the complete Message type wherever the pointer is destroyed.
    // This one is defined in the .cpp file, where the type is known.
    struct Deleter {
        void operator()(Fields* message) const;
    };
    template <typename Command>
    static std::unique_ptr<Fields, Deleter> New() {
        // Looked up once for each command type. If the name is unknown, FindPrototype throws, and
        // the next call searches again.
        static const Fields& prototype = FindPrototype(Command::Message);
        return New(prototype);
    }
    static std::unique_ptr<Fields, Deleter> New(const Fields& prototype);
    static const Fields& FindPrototype(std::string_view message);
    static std::vector<const FieldDescriptor*> FindFields(const Fields& message,
                                                          std::span<const std::string_view> names);
    static std::vector<uint8_t> Serialize(const Fields& message);
    static bool Parse(Fields& message, std::span<const uint8_t> bytes);

    static void SetNumber(Fields& message, const FieldDescriptor* field, int64_t value);
    static int64_t GetNumber(const Fields& message, const FieldDescriptor* field);
    static void SetText(Fields& message, const FieldDescriptor* field, const std::string& value);
    static std::string GetText(const Fields& message, const FieldDescriptor* field);
    static bool Has(const Fields& message, const FieldDescriptor* field);
    static Fields& MutableInner(Fields& message, const FieldDescriptor* field);
    static const Fields& GetInner(const Fields& message, const FieldDescriptor* field);
    static Fields& AddInner(Fields& message, const FieldDescriptor* field);
    static const Fields& GetInner(const Fields& message, const FieldDescriptor* field, size_t index);
    static size_t InnerCount(const Fields& message, const FieldDescriptor* field);
};
