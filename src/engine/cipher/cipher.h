#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

// Digests and block ciphers on raw bytes. A wrong key or damaged bytes can throw std::invalid_argument.
// MD5, SHA-1 and DES are no longer secure.

std::string Md5(std::string_view bytes);
std::string Md5OfStream(std::istream& stream);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);

// CBC mode with PKCS#7 padding. `key` and the initialisation vector `start` have 8 bytes each.
std::string EncryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start);
std::string DecryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start);

// ECB mode without padding: whole blocks of 8 bytes.
std::string EncryptDesEcb(std::string_view bytes, std::string_view key);
std::string DecryptDesEcb(std::string_view bytes, std::string_view key);

// ECB mode with PKCS#7 padding. The key has 16, 24 or 32 bytes.
std::string EncryptAesEcb(std::string_view bytes, std::string_view key);
std::string DecryptAesEcb(std::string_view bytes, std::string_view key);
