#include "online/platform/bridge/native_runtime.h"

#include <string>

NativeHandle NativeRuntime::Class(std::string_view name) {
    if (NativeHandle found = FindClass(name)) return found;
    throw NativeError("no native class " + std::string(name));
}

void NativeRuntime::CallJNIWithSafeThread(const std::function<void()>& action) {
    struct Attachment {
        NativeRuntime* runtime;
        ~Attachment() {
            if (runtime) runtime->DetachCurrentThread();
        }
    };
    const Attachment attachment{TryAttachCurrentThreadToJvm() ? this : nullptr};
    if (action) action();
}

bool NativeRuntime::TryAttachCurrentThreadToJvm() {
    try {
        return std::this_thread::get_id() != _mainThread && AttachCurrentThread();
    } catch (const NativeError&) {
        return false;
    }
}
