#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/owner.h"
#include "online/platform/bridge/native_runtime.h"

class MainThread;
class Scope;

// Base of the classes to which the platform's side sends messages: the name of a method, and one text.
class NativeReceiver : public Owner {
public:
    NativeReceiver() = default;
    NativeReceiver(const NativeReceiver&) = delete;
    NativeReceiver& operator=(const NativeReceiver&) = delete;
    virtual ~NativeReceiver() = default;

    // Logs a name that it does not accept.
    void InvokeSdkMethod(const std::string& methodName, const std::string& arg);

    virtual std::string ClassName() const;

protected:
    template <typename Self>
    void Accept(const char* name, void (Self::*method)(const std::string&)) {
        _methods[name] = [this, method](const std::string& arg) { (static_cast<Self*>(this)->*method)(arg); };
    }
    template <typename Self>
    void Accept(const char* name, void (Self::*method)()) {
        _methods[name] = [this, method](const std::string&) { (static_cast<Self*>(this)->*method)(); };
    }

private:
    std::map<std::string, std::function<void(const std::string&)>> _methods;
};

// The app's end of the bridge: calls go out through the runtime, and messages come in, each to a path. The owner of
// the runtime makes it in the app's scope.
class NativeBridge : public Owner {
public:
    NativeBridge(Scope& app, std::shared_ptr<NativeRuntime> runtime);

    const std::shared_ptr<NativeRuntime>& Runtime() const { return _runtime; }
    bool IsAndroid() const { return _runtime->IsAndroid(); }
    bool IsIphone() const { return _runtime->IsIphone(); }
    NativeHandle Class(std::string_view name) const { return _runtime->Class(name); }

    // Asked for once. Throws NativeError when it is missing.
    const NativeHandle& Activity();
    NativeHandle ApplicationContext() { return Activity()->Call<NativeHandle>("getApplicationContext"); }

    // Until the receiver ends.
    void Register(const std::string& path, NativeReceiver& receiver) { _receivers[path] = {receiver, &receiver}; }
    bool HasReceiver(const std::string& path) const;

    // For the platform's side, from every thread. The message arrives in a later frame, never inside a call.
    void Send(std::string path, std::string method, std::string arg = "");

private:
    MainThread& _mainThread;
    const std::shared_ptr<NativeRuntime> _runtime;
    const OwnerRef _self{*this};
    NativeHandle _activity;
    std::map<std::string, std::pair<OwnerRef, NativeReceiver*>> _receivers;
};
