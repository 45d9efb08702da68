#pragma once

#include <memory>
#include <mutex>
#include <string>

#include "engine/task/event.h"
#include "online/platform/bridge/native_bridge.h"

// Not used by the game yet. Reads the lines of the device's own log through the platform's side.
class LogcatListener {
public:
    using LogCallback = Event<std::string>::Callback;

    explicit LogcatListener(NativeBridge& bridge) : _bridge(bridge) {}
    ~LogcatListener();
    LogcatListener(const LogcatListener&) = delete;
    LogcatListener& operator=(const LogcatListener&) = delete;

    bool canReadFromLogcat() { return Reader().Call<bool>("canReadFromLogcat"); }
    void Start(const std::string& arguments = "");
    void Stop();

    // Handlers run on the reader's thread. Erase an owner before it is destroyed.
    void Listen(const Owner& owner, LogCallback handler);
    void Erase(const Owner& owner);

private:
    // Shared, because the reader may use them after this listener is gone.
    struct Handlers {
        std::mutex mutex;
        Event<std::string> logMessageReceivedThreaded;
    };

    NativeObject& Reader();

    NativeBridge& _bridge;
    const std::shared_ptr<Handlers> _handlers = std::make_shared<Handlers>();
    NativeHandle _nativeObject;
};
