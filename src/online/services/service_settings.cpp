#include "online/services/service_settings.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "engine/text/strings.h"
#include "engine/text/uri.h"
#include "online/platform/http/web_origin.h"

ServiceSettings ServiceSettings::ForServer(const std::string& url, std::string_view pin) {
    const std::optional<WebOrigin> origin = WebOrigin::Of(url);
    if (!origin) throw std::invalid_argument("not an address like https://192.168.1.7:17380: " + url);
    if (!origin->secure && !origin->IsLoopback()) throw std::invalid_argument("a server elsewhere needs https: " + url);
    const std::string serverId = EscapeUriData(origin->ToString());
    if (pin.empty()) return {url, serverId};

    std::string thumbprint = Miscs::ToUpper(pin);
    std::erase(thumbprint, ':');  // The openssl tool prints colons.
    if (thumbprint.size() != 40 || thumbprint.find_first_not_of("0123456789ABCDEF") != std::string::npos) {
        throw std::invalid_argument("a pin has 40 hexadecimal digits");
    }
    std::string host = origin->host;
    if (host.ends_with('.')) host.pop_back();
    const CertificatePins pins{{host, std::string(OwnServerName)}, {thumbprint}};
    // Two servers can have the same address in different private networks. Their pins distinguish them.
    return {url, serverId + '-' + thumbprint, fmt::format("https://{}:17233", OwnServerName),
            std::make_shared<CertificatePins>(pins)};
}

// If `serverId` has no session yet, takes the id that was used last with the same pin: the server may have moved.
void ServiceSettings::TakeKnownId(const Folders& folders) {
    const std::filesystem::path own = ServerFolder(folders), servers = own.parent_path();
    if (pins->TrustedRootCertHashes.empty() || !exists(servers) || exists(own / SessionFile)) return;
    const std::string ending = '-' + *pins->TrustedRootCertHashes.begin();
    std::filesystem::file_time_type newest = std::filesystem::file_time_type::min();
    for (const std::filesystem::path& folder : std::filesystem::directory_iterator(servers)) {
        if (!folder.native().ends_with(ending) || !exists(folder / SessionFile)) continue;
        const auto lastUsed = last_write_time(folder / SessionFile);
        if (lastUsed <= newest) continue;
        newest = lastUsed;
        serverId = folder.filename();
    }
}
