#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What a server needs to speak TLS to players who have pinned its root.
struct ServerCertificate {
    std::string key, chain;  // PEM. The chain ends with the root, which clients compare with their pin.
    std::string pin;         // The root's thumbprint: its SHA-1 in upper-case hexadecimal digits.
};

// Makes a certificate, signed by the root in `rootFile`. Creates that file if it is missing. Throws std::runtime_error.
ServerCertificate IssueCertificate(const std::filesystem::path& rootFile, const std::vector<std::string>& hosts);

// The host name first, then "localhost" and the addresses of all interfaces.
std::vector<std::string> HostsOfThisMachine();
