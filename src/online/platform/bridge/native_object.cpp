#include "online/platform/bridge/native_object.h"

void NativeTable::On(const std::string& name, std::function<void(const NativeArguments&)> action) {
    Answer(name, [action = std::move(action)](const NativeArguments& arguments) {
        action(arguments);
        return NativeValue();
    });
}

void NativeTable::AnswerAll(std::initializer_list<const char*> names, const NativeValue& result) {
    for (const char* name : names) Answer(name, [result](const NativeArguments&) { return result; });
}

NativeValue NativeTable::Invoke(std::string_view method, const NativeArguments& arguments) {
    const auto found = _methods.find(method);
    if (found == _methods.end()) throw NativeError("no native method " + std::string(method));
    return found->second(arguments);
}

NativeValue NativeTable::Field(std::string_view field) {
    const auto found = _fields.find(field);
    if (found == _fields.end()) throw NativeError("no native field " + std::string(field));
    return found->second;
}
