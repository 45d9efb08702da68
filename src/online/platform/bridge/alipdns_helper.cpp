#include "online/platform/bridge/alipdns_helper.h"

#include <string>

HttpDnsPort AlipdnsHelper::PortOver(const std::shared_ptr<NativeRuntime>& runtime) {
    const auto wrapper = std::make_shared<NativeHandle>();  // Set by the first query, on the resolver's thread.
    const auto query = [runtime, wrapper](const std::string& host) {
        std::string addresses;
        runtime->CallJNIWithSafeThread([&] {
            if (!*wrapper) *wrapper = runtime->Class(WrapperClass);
            addresses = (*wrapper)->Call<std::string>("getIPsV4ByHost", host);
        });
        return addresses;
    };
    return {[runtime] { return runtime->Class(VersionClass)->Get<int>("SDK_INT"); }, query};
}
