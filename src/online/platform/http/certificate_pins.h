#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

// The certificate that a server of our own creates is valid for this name, whatever the server's address is.
inline constexpr std::string_view OwnServerName = "ardentide.internal";

// One certificate of a chain, with the result of its check.
struct ChainElement {
    std::string thumbprint;  // The SHA-1 digest in upper-case hexadecimal.
    std::string subject;
    bool expired = false;
    bool unknownToSystem = false;  // The chain ends with this certificate, but it is not a root that the system trusts.
    bool faulty = false;           // Whether there is another error: a bad signature, a wrong purpose, not valid yet.
};

// Decides which certificates to accept. The maker's hosts need a pinned certificate in their chain, and the system need
// not trust it. Other hosts are validated as usual. The certificate's host name is checked elsewhere.
struct CertificatePins {
    std::vector<std::string> makerDomains;  // In lower case. Each includes its subdomains.
    std::set<std::string> TrustedRootCertHashes;
    std::set<std::string> TrustedIntermediateCertCertHashes;  // Accepted only directly below the chain's root.
    std::set<std::string> ExpiredTrustedRootCertX3Hashes;     // Accepted although they have expired.

    // `chain` starts with the server's own certificate.
    bool Accept(std::string_view host, const std::vector<ChainElement>& chain) const;

private:
    bool IsMakerHost(std::string_view host) const;
    bool IsPinned(std::string_view host, const std::vector<ChainElement>& chain) const;
};
