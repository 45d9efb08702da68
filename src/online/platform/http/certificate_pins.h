#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

// The certificates of the game's servers are valid for this name, whatever the servers' addresses are.
inline constexpr std::string_view OwnServerName = "ardentide.internal";

// One certificate of a chain, with the result of its check.
struct ChainElement {
    std::string thumbprint;  // The SHA-1 digest in upper-case hexadecimal.
    std::string subject;
    bool expired = false;
    bool unknownToSystem = false;  // The chain ends with this certificate, but it is not a root that the system trusts.
    bool faulty = false;           // Whether there is another error: a bad signature, a wrong purpose, not valid yet.
};

// Decides which certificates to accept. The hosts of `makerDomains` need a pinned certificate in their chain.
// Does not check whether a certificate is for the right host.
struct CertificatePins {
    std::vector<std::string> makerDomains;  // In lower case. Each includes its subdomains.
    std::set<std::string> TrustedRootCertHashes;
    std::set<std::string> TrustedIntermediateCertCertHashes;  // Accepted only directly below the chain's root.
    std::set<std::string> ExpiredTrustedRootCertX3Hashes;     // Certificates whose expiry is ignored.

    // `chain` starts with the server's own certificate.
    bool Accept(std::string_view host, const std::vector<ChainElement>& chain) const;

private:
    bool IsMakerHost(std::string_view host) const;
    bool IsPinned(std::string_view host, const std::vector<ChainElement>& chain) const;
};
