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

// Receives messages from the platform's side. A message is a method's name and one text.
class NativeReceiver : public Owner {
public:
    NativeReceiver() = default;
    NativeReceiver(const NativeReceiver&) = delete;
    NativeReceiver& operator=(const NativeReceiver&) = delete;
    virtual ~NativeReceiver() = default;

    // Calls the method that was passed to Accept with this name. Logs an error if there is none.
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

// The app's end of the bridge to the platform's side. Passes each message to the receiver registered for its path.
class NativeBridge : public Owner {
public:
    NativeBridge(Scope& app, std::shared_ptr<NativeRuntime> runtime);

    const std::shared_ptr<NativeRuntime>& Runtime() const { return _runtime; }
    bool IsAndroid() const { return _runtime->IsAndroid(); }
    bool IsIphone() const { return _runtime->IsIphone(); }
    NativeHandle Class(std::string_view name) const { return _runtime->Class(name); }

    // Returns the object that runs the game. Throws NativeError if there is none.
    const NativeHandle& Activity();
    NativeHandle ApplicationContext() { return Activity()->Call<NativeHandle>("getApplicationContext"); }

    // Sends the messages for this path to the receiver, until the receiver is destroyed.
    void Register(const std::string& path, NativeReceiver& receiver) { _receivers[path] = {receiver, &receiver}; }
    bool HasReceiver(const std::string& path) const;

    // Sends a message from the platform's side, on any thread. It arrives in a later frame.
    void Send(std::string path, std::string method, std::string arg = "");

private:
    MainThread& _mainThread;
    const std::shared_ptr<NativeRuntime> _runtime;
    const OwnerRef _self{*this};
    NativeHandle _activity;
    std::map<std::string, std::pair<OwnerRef, NativeReceiver*>> _receivers;
};
