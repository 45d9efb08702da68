#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What a server needs to speak TLS to players who have pinned its root.
struct ServerCertificate {
    std::string key, chain;  // PEM. The chain ends with the root, or no client could find its pin in it.
    std::string pin;         // The root's thumbprint: its SHA-1 in upper-case hexadecimal digits.
};

// A new certificate for these host names and addresses, signed by the root in `rootFile`. A missing root is
// made. An existing one is never replaced, for every player would need the new pin. Throws std::runtime_error.
ServerCertificate IssueCertificate(const std::filesystem::path& rootFile, const std::vector<std::string>& hosts);

// The host name first, then "localhost" and the addresses of all interfaces.
std::vector<std::string> HostsOfThisMachine();
