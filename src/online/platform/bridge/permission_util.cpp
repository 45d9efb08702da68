#include "online/platform/bridge/permission_util.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <stdexcept>

bool PermissionUtil::CheckPermissions(const NativeBridge& bridge, const std::vector<std::string_view>& permissions) {
    if (permissions.empty()) throw std::invalid_argument("there is no permission to check");
    return bridge.Class("com.pandrelsdk.sdkbridge.util.PermissionUtil")
        ->Call<bool>("checkPermissions", fmt::format("{}", fmt::join(permissions, ";")));
}

void PermissionUtil::RequestPermissions(const NativeBridge& bridge, const std::vector<std::string_view>& permissions) {
    bridge.Class("com.pandrelsdk.sdkbridge.util.PermissionUtil")
        ->Call("requestPermissions", fmt::format("{}", fmt::join(permissions, ";")));
}
