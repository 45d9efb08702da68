#pragma once

#include <atomic>
#include <functional>
#include <string_view>
#include <thread>

#include "online/platform/bridge/native_object.h"

// The one port to the platform's side: a phone's Java machine, or the desktop layer in its place. Every thread may
// ask it, and one that blocks in it may keep it beyond the app's end.
class NativeRuntime {
public:
    virtual ~NativeRuntime() = default;

    virtual bool IsAndroid() const = 0;
    virtual bool IsIphone() const { return false; }

    // The object that hosts the game.
    virtual NativeHandle Activity() = 0;

    // For an unknown name the first gives null, and the second throws NativeError.
    virtual NativeHandle FindClass(std::string_view name) = 0;
    NativeHandle Class(std::string_view name);

    // Other threads than the main one must be attached while they call. Where that fails the action still runs.
    void CallJNIWithSafeThread(const std::function<void()>& action);
    bool TryAttachCurrentThreadToJvm();
    void SetMainThreadId(std::thread::id thread) { _mainThread = thread; }

protected:
    virtual bool AttachCurrentThread() { return false; }
    virtual void DetachCurrentThread() {}

private:
    std::atomic<std::thread::id> _mainThread = std::this_thread::get_id();
};
