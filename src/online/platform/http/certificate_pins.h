#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

// The name that a server of our own has in the certificate that it makes, whatever address it is reached by.
inline constexpr std::string_view OwnServerName = "ardentide.internal";

// What the TLS library found out about a certificate that a server has shown, or that the system added above it.
struct ChainElement {
    std::string thumbprint;  // Its SHA-1 in upper-case hexadecimal.
    std::string subject;
    bool expired = false;
    bool unknownToSystem = false;  // The chain ends here, and not in a root that the system trusts.
    bool faulty = false;           // Anything else: its signature, its right to sign, its purpose, not valid yet.
};

// The strict check of certificates. The maker's hosts must chain to a pinned one, which the system need not know; all
// other hosts are validated as usual. The host's name in the certificate is checked apart from this, and always.
struct CertificatePins {
    std::vector<std::string> makerDomains;  // In lower case, each with all names below it.
    std::set<std::string> TrustedRootCertHashes;
    std::set<std::string> TrustedIntermediateCertCertHashes;  // Trusted right below a root that is not pinned.
    std::set<std::string> ExpiredTrustedRootCertX3Hashes;     // Whose end is forgiven.

    // `chain` begins with the server's own certificate.
    bool Accept(std::string_view host, const std::vector<ChainElement>& chain) const;

private:
    bool IsMakerHost(std::string_view host) const;
    bool IsPinned(std::string_view host, const std::vector<ChainElement>& chain) const;
};
