#include "online/services/service_settings.h"

#include <fmt/core.h>

#include <optional>
#include <stdexcept>

#include "engine/text/strings.h"
#include "engine/text/uri.h"
#include "online/platform/http/web_origin.h"

ServiceSettings ServiceSettings::ForServer(const std::string& url, std::string_view pin) {
    const std::optional<WebOrigin> origin = WebOrigin::Of(url);
    if (!origin) throw std::invalid_argument("not the address of a server: " + url);
    if (!origin->secure && !origin->IsLoopback()) throw std::invalid_argument("a server elsewhere needs https: " + url);
    const std::string serverId = EscapeUriData(origin->ToString());
    if (pin.empty()) return {url, serverId};

    std::string thumbprint = Miscs::ToUpper(pin);
    std::erase(thumbprint, ':');  // As openssl prints it.
    if (thumbprint.size() != 40 || thumbprint.find_first_not_of("0123456789ABCDEF") != std::string::npos) {
        throw std::invalid_argument("a pin has 40 hexadecimal digits");
    }
    std::string host = origin->host;
    if (host.ends_with('.')) host.pop_back();
    const CertificatePins pins{{host, std::string(OwnServerName)}, {thumbprint}};
    // Two servers may have one address, each in its own private network. Their pins tell them apart.
    return {url, serverId + '-' + thumbprint, fmt::format("https://{}:17233", OwnServerName),
            std::make_shared<CertificatePins>(pins)};
}
