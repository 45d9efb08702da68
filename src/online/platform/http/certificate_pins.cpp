#include "online/platform/http/certificate_pins.h"

#include <algorithm>

#include "engine/base/log.h"

bool CertificatePins::Accept(std::string_view host, const std::vector<ChainElement>& chain) const {
    const bool makerHost = IsMakerHost(host);
    const bool sound = std::ranges::none_of(chain, [&](const ChainElement& element) {
        return element.faulty || (element.unknownToSystem && !makerHost) ||
               (element.expired && !ExpiredTrustedRootCertX3Hashes.contains(element.thumbprint));
    });
    return sound && (makerHost ? IsPinned(host, chain) : !chain.empty());
}

bool CertificatePins::IsMakerHost(std::string_view host) const {
    if (host.ends_with('.')) host.remove_suffix(1);  // A final dot means the same host.
    return std::ranges::any_of(
        makerDomains, [&](const std::string& domain) { return host == domain || host.ends_with("." + domain); });
}

bool CertificatePins::IsPinned(std::string_view host, const std::vector<ChainElement>& chain) const {
    if (chain.size() >= 2) {
        const auto pinned = [&](const ChainElement& one) { return TrustedRootCertHashes.contains(one.thumbprint); };
        if (std::ranges::any_of(chain, pinned)) return true;
        if (chain.size() > 2) return TrustedIntermediateCertCertHashes.contains(chain[chain.size() - 2].thumbprint);
        LogWarning("Root Cert({}): {}, host: {}", chain.back().subject, chain.back().thumbprint, host);
    }
    LogWarning("Root Cert:false, ChainElements.Count:{} host: {}", chain.size(), host);
    return false;
}
