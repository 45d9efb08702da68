#include "online/services/native_adapter.h"

#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/random/guid.h"
#include "online/services/service_settings.h"

namespace {

// Returns the device's id for this server. Servers known from earlier versions still get `device` itself.
std::string IdAtServer(const ServiceSettings& server, const Folders& folders, const std::string& device) {
    const std::filesystem::path folder = server.ServerFolder(folders), file = folder / "DeviceId";
    std::filesystem::path session = folder / ServiceSettings::SessionFile;
    const bool hasSession = exists(session) || exists(session += ".backup");  // One of them may be damaged.
    std::string id = GetBase64HashFromString(device + ' ' + server.serverId, 2, 2);
    if (!hasSession && !server.IsEmbedded()) {
        // Computers can be copies of one disk. With the same id, their new guests would become one player. So until the
        // first sign-in, each start makes another id.
        id = Guid::NewGuid().ToString();
    } else if (const auto kept = ReadFile(file)) {
        return *kept == device || Guid::Parse(*kept) ? *kept : id;  // The file may be damaged.
    } else if (hasSession) {
        id = device;
    }
    // OwnerOnly, because this id is enough to sign in to a guest account that was just made.
    WriteFile(file, id, FileAccess::OwnerOnly);
    return id;
}

}  // namespace

std::string NativeAdapter::GetUniqueId() {
    if (!_uniqueId.empty()) return _uniqueId;
    const std::string device = GetDeviceId();
    const auto* server = _app.Find<ServiceSettings>();
    if (device.empty() || !server) return device;
    return _uniqueId = IdAtServer(*server, _app.Need<Folders>(), device);
}

// Returns the platform's id for this device, or a digest of the device's own id.
std::string NativeAdapter::GetDeviceId() {
    return GetAndroidID() == DEFAULTUUID ? GetBase64HashFromString(_device.Id(), 2, 2) : _androidId;
}

std::string NativeAdapter::GetAndroidID() {
    if (_androidId.empty()) _androidId = _agents.getAndroidID();
    return _androidId;
}
