#pragma once

#include <atomic>
#include <functional>
#include <string_view>
#include <thread>

#include "online/platform/bridge/native_object.h"

// The connection to a phone's Java machine or a desktop's DesktopLayer. Any thread may use it. It may outlive the app.
class NativeRuntime {
public:
    virtual ~NativeRuntime() = default;

    virtual bool IsAndroid() const = 0;
    virtual bool IsIphone() const { return false; }

    // The object that runs the game on the platform's side.
    virtual NativeHandle Activity() = 0;

    // For an unknown name, FindClass returns null and Class throws NativeError.
    virtual NativeHandle FindClass(std::string_view name) = 0;
    NativeHandle Class(std::string_view name);

    // Runs `action` with this thread attached to the Java machine. Also runs it if attaching fails.
    void CallJNIWithSafeThread(const std::function<void()>& action);
    bool TryAttachCurrentThreadToJvm();
    void SetMainThreadId(std::thread::id thread) { _mainThread = thread; }

protected:
    virtual bool AttachCurrentThread() { return false; }
    virtual void DetachCurrentThread() {}

private:
    std::atomic<std::thread::id> _mainThread = std::this_thread::get_id();
};
