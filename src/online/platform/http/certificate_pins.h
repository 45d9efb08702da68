#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

// The name in the certificate that a server of our own creates, whatever its address is.
inline constexpr std::string_view OwnServerName = "ardentide.internal";

// One certificate of a chain, with the result of its check.
struct ChainElement {
    std::string thumbprint;  // The SHA-1 digest in upper-case hexadecimal.
    std::string subject;
    bool expired = false;
    bool unknownToSystem = false;  // The chain ends with this certificate, but it is not a root that the system trusts.
    bool faulty = false;           // Anything else: a bad signature, a wrong purpose, not valid yet.
};

// A chain of the maker's hosts must contain a pinned certificate, which the system need not trust. Other hosts are
// validated as usual. The host name in the certificate is checked elsewhere.
struct CertificatePins {
    std::vector<std::string> makerDomains;  // In lower case. Each includes its subdomains.
    std::set<std::string> TrustedRootCertHashes;
    std::set<std::string> TrustedIntermediateCertCertHashes;  // Trusted directly below a root that is not pinned.
    std::set<std::string> ExpiredTrustedRootCertX3Hashes;     // Accepted although they have expired.

    // `chain` starts with the server's own certificate.
    bool Accept(std::string_view host, const std::vector<ChainElement>& chain) const;

private:
    bool IsMakerHost(std::string_view host) const;
    bool IsPinned(std::string_view host, const std::vector<ChainElement>& chain) const;
};
