#include "sim/commands/command_message.h"

#include <google/protobuf/stubs/logging.h>

#include "engine/base/absent_error.h"
#include "sim/commands/syncCommand.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;

namespace {

const FieldDescriptor* FindField(const Message& message, std::string_view name) {
    const FieldDescriptor* field = message.GetDescriptor()->FindFieldByName(std::string(name));
    if (!field) throw AbsentError(message.GetTypeName() + " has no field " + std::string(name));
    return field;
}

}  // namespace

void CommandMessage::Deleter::operator()(Fields* message) const { delete message; }

std::unique_ptr<Message, CommandMessage::Deleter> CommandMessage::New(Name message) {
    const Descriptor* type = sync_command::Index::descriptor()->file()->FindMessageTypeByName(std::string(message));
    if (!type) throw AbsentError("command message " + std::string(message));
    return std::unique_ptr<Message, Deleter>(MessageFactory::generated_factory()->GetPrototype(type)->New());
}

std::vector<uint8_t> CommandMessage::Serialize(const Fields& message) {
    std::vector<uint8_t> bytes(message.ByteSizeLong());
    message.SerializeToArray(bytes.data(), int(bytes.size()));
    return bytes;
}

bool CommandMessage::Parse(Fields& message, std::span<const uint8_t> bytes) {
    const google::protobuf::LogSilencer silence;  // Else another player could fill the log.
    return message.ParseFromArray(bytes.data(), int(bytes.size()));
}

void CommandMessage::SetNumber(Fields& message, Name name, int64_t value) {
    const FieldDescriptor* field = FindField(message, name);
    const auto* fields = message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL:
            return fields->SetBool(&message, field, value);
        case FieldDescriptor::CPPTYPE_INT32:
            return fields->SetInt32(&message, field, int32_t(value));
        default:
            return fields->SetInt64(&message, field, value);
    }
}

int64_t CommandMessage::GetNumber(const Fields& message, Name name) {
    const FieldDescriptor* field = FindField(message, name);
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

void CommandMessage::SetText(Fields& message, Name name, const std::string& value) {
    message.GetReflection()->SetString(&message, FindField(message, name), value);
}

std::string CommandMessage::GetText(const Fields& message, Name name) {
    return message.GetReflection()->GetString(message, FindField(message, name));
}

bool CommandMessage::Has(const Fields& message, Name name) {
    return message.GetReflection()->HasField(message, FindField(message, name));
}

Message& CommandMessage::MutableInner(Fields& message, Name name) {
    return *message.GetReflection()->MutableMessage(&message, FindField(message, name));
}

const Message& CommandMessage::GetInner(const Fields& message, Name name) {
    return message.GetReflection()->GetMessage(message, FindField(message, name));
}

Message& CommandMessage::AddInner(Fields& message, Name name) {
    return *message.GetReflection()->AddMessage(&message, FindField(message, name));
}

const Message& CommandMessage::GetInner(const Fields& message, Name name, size_t place) {
    return message.GetReflection()->GetRepeatedMessage(message, FindField(message, name), int(place));
}

size_t CommandMessage::InnerCount(const Fields& message, Name name) {
    return message.GetReflection()->FieldSize(message, FindField(message, name));
}
