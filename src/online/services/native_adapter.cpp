#include "online/services/native_adapter.h"

#include "engine/cipher/hashes.h"

std::string NativeAdapter::GetUniqueId() {
    if (GetAndroidID() != DEFAULTUUID) return _androidId;
    if (_deviceId.empty()) _deviceId = GetBase64HashFromString(_device.Id(), 2, 2);
    return _deviceId;
}

std::string NativeAdapter::GetAndroidID() {
    if (_androidId.empty()) _androidId = _agents.getAndroidID();
    return _androidId;
}
