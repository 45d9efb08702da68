#include "online/platform/bridge/logcat_listener.h"

#include <utility>

#include "engine/base/guarded.h"

LogcatListener::~LogcatListener() {
    Guarded("The reader of the device's log does not stop", [&] { Stop(); });
}

void LogcatListener::Start(const std::string& arguments) {
    const auto listener = NativeTable::Make();
    listener->On("OnLogReceived", [handlers = _handlers](const NativeArguments& line) {
        std::lock_guard lock(handlers->mutex);
        handlers->logMessageReceivedThreaded.Raise(NativeCast<std::string>(line.at(0)));
    });
    Reader().Call("Start", listener, arguments);
}

void LogcatListener::Stop() {
    if (_nativeObject) _nativeObject->Call("Stop");
}

void LogcatListener::Listen(const Owner& owner, LogCallback handler) {
    std::lock_guard lock(_handlers->mutex);
    _handlers->logMessageReceivedThreaded.Listen(owner, std::move(handler));
}

void LogcatListener::Erase(const Owner& owner) {
    std::lock_guard lock(_handlers->mutex);
    _handlers->logMessageReceivedThreaded.Erase(owner);
}

NativeObject& LogcatListener::Reader() {
    if (!_nativeObject) {
        _nativeObject =
            _bridge.Class("com.pandrel.logcollector.LogCollector")->CallForObject(NativeObject::Constructor);
    }
    return *_nativeObject;
}
