#pragma once

#include <memory>
#include <string_view>

#include "online/platform/bridge/native_runtime.h"
#include "online/platform/http/safe_dns_resolver.h"

// Looks up hosts with HTTP-DNS, through the platform's side.
namespace AlipdnsHelper {

inline constexpr std::string_view VersionClass = "android.os.Build$VERSION";
inline constexpr std::string_view WrapperClass = "com.pandrel.sdk.wrapper.AlipdnsWrapper";

HttpDnsPort PortOver(const std::shared_ptr<NativeRuntime>& runtime);

}  // namespace AlipdnsHelper
