/*
 * Does the part of the conversion that needs the complete protobuf types. A message type is found
 * by its name among the generated ones, an empty message is made from its prototype, and its
 * fields are then set or read through reflection. The descriptors passed to these functions must
 * belong to the type of the message they are used with.
 */
#include "sim/commands/command_message.h"

#include <google/protobuf/stubs/logging.h>

#include "engine/base/absent_error.h"
#include "sim/commands/syncCommand.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;

void CommandMessage::Deleter::operator()(Fields* message) const { delete message; }

std::unique_ptr<Message, CommandMessage::Deleter> CommandMessage::New(const Fields& prototype) {
    // Protobuf's New creates the message on the heap and leaves it to the caller, so the pointer
    // has to own it.
    return std::unique_ptr<Message, Deleter>(prototype.New());
}

const Message& CommandMessage::FindPrototype(std::string_view message) {
    // Index only serves to reach the descriptor of its .proto file. The search covers the
    // top-level messages of that file, by their names without a package.
    const Descriptor* type = sync_command::Index::descriptor()->file()->FindMessageTypeByName(std::string(message));
    if (!type) throw AbsentError("command message " + std::string(message));
    // The generated factory owns the prototype and keeps it, so callers may hold the reference.
    return *MessageFactory::generated_factory()->GetPrototype(type);
}

// The result has the order of `names`, which Write and Read rely on. A name without a field
// throws, so no null descriptor reaches the reflection calls.
std::vector<const FieldDescriptor*> CommandMessage::FindFields(const Fields& message,
                                                               std::span<const std::string_view> names) {
    std::vector<const FieldDescriptor*> fields;
    for (const std::string_view name : names) {
        fields.push_back(message.GetDescriptor()->FindFieldByName(std::string(name)));
        if (!fields.back()) throw AbsentError(message.GetTypeName() + " has no field " + std::string(name));
    }
    return fields;
}

std::vector<uint8_t> CommandMessage::Serialize(const Fields& message) {
    // SerializeToArray fails if the array is too small, so the size is computed first. A message
    // without any set field gives an empty vector.
    std::vector<uint8_t> bytes(message.ByteSizeLong());
    message.SerializeToArray(bytes.data(), int(bytes.size()));
    return bytes;
}

bool CommandMessage::Parse(Fields& message, std::span<const uint8_t> bytes) {
    const google::protobuf::LogSilencer silence;  // Protobuf would log each text that is not UTF-8.
    // A failed parse can leave the message partly filled, so its contents must not be used after
    // false.
    return message.ParseFromArray(bytes.data(), int(bytes.size()));
}

void CommandMessage::SetNumber(Fields& message, const FieldDescriptor* field, int64_t value) {
    const auto* fields = message.GetReflection();
    // Reflection does not convert between types: a setter that does not fit the field's type ends
    // the program. A field that is neither bool, int32 nor int64 needs its own case here and in
    // GetNumber.
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL:
            return fields->SetBool(&message, field, value);
        case FieldDescriptor::CPPTYPE_INT32:
            return fields->SetInt32(&message, field, int32_t(value));
        default:
            return fields->SetInt64(&message, field, value);
    }
}

int64_t CommandMessage::GetNumber(const Fields& message, const FieldDescriptor* field) {
    const auto* fields = message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL:
            return fields->GetBool(message, field);
        case FieldDescriptor::CPPTYPE_INT32:
            return fields->GetInt32(message, field);
        default:
            return fields->GetInt64(message, field);
    }
}

void CommandMessage::SetText(Fields& message, const FieldDescriptor* field, const std::string& value) {
    message.GetReflection()->SetString(&message, field, value);
}

std::string CommandMessage::GetText(const Fields& message, const FieldDescriptor* field) {
    // Returns the field's default if the text is not set. Has tells the two cases apart.
    return message.GetReflection()->GetString(message, field);
}

bool CommandMessage::Has(const Fields& message, const FieldDescriptor* field) {
    return message.GetReflection()->HasField(message, field);
}

Message& CommandMessage::MutableInner(Fields& message, const FieldDescriptor* field) {
    // Creates the inner message on first use. It belongs to `message`, so the reference must not
    // outlive it.
    return *message.GetReflection()->MutableMessage(&message, field);
}

const Message& CommandMessage::GetInner(const Fields& message, const FieldDescriptor* field) {
    // For an unset field, this is the default instance, so reading its fields gives defaults
    // instead of failing.
    return message.GetReflection()->GetMessage(message, field);
}

Message& CommandMessage::AddInner(Fields& message, const FieldDescriptor* field) {
    return *message.GetReflection()->AddMessage(&message, field);
}

const Message& CommandMessage::GetInner(const Fields& message, const FieldDescriptor* field, size_t index) {
    // `index` must be below InnerCount.
    return message.GetReflection()->GetRepeatedMessage(message, field, int(index));
}

size_t CommandMessage::InnerCount(const Fields& message, const FieldDescriptor* field) {
    return message.GetReflection()->FieldSize(message, field);
}
