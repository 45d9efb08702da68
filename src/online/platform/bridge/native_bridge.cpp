#include "online/platform/bridge/native_bridge.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/base/type_name.h"
#include "engine/task/main_thread.h"

void NativeReceiver::InvokeSdkMethod(const std::string& methodName, const std::string& arg) {
    const auto found = _methods.find(methodName);
    if (found == _methods.end()) return LogError("Method not found : {} in {}", methodName, ClassName());
    found->second(arg);
}

std::string NativeReceiver::ClassName() const { return TypeName(typeid(*this)); }

NativeBridge::NativeBridge(Scope& app, std::shared_ptr<NativeRuntime> runtime)
    : _mainThread(app.Need<MainThread>()), _runtime(std::move(runtime)) {}

const NativeHandle& NativeBridge::Activity() {
    if (!_activity) _activity = _runtime->Activity();
    if (!_activity) throw NativeError("there is no activity");
    return _activity;
}

bool NativeBridge::HasReceiver(const std::string& path) const {
    const auto found = _receivers.find(path);
    return found != _receivers.end() && found->second.first.Alive();
}

void NativeBridge::Send(std::string path, std::string method, std::string arg) {
    _mainThread.Post([this, self = _self, path = std::move(path), method = std::move(method), arg = std::move(arg)] {
        if (!self.Alive()) return;
        if (!HasReceiver(path)) return LogWarning("Nobody at {} takes {}", path, method);
        _receivers.at(path).second->InvokeSdkMethod(method, arg);
    });
}
