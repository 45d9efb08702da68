#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/cipher/hashes.h"
#include "engine/cipher/text_ciphers.h"
#include "engine/containers/ordered_map.h"
#include "settings.h"

// Ciphers for the files and messages of the services. They throw std::invalid_argument on failure.
namespace CryptUtil {

// The encrypted text is Base64.
inline std::string EncryptDES(std::string_view text, std::string_view password) {
    return DESCrypt::Encrypt(text, password, Settings::KitVector);
}
inline std::string DecryptDES(std::string_view base64, std::string_view password) {
    return DESCrypt::DecryptQuietly(base64, password, Settings::KitVector);
}

// In ECB mode, with a key of 16, 24 or 32 bytes.
std::string DecryptAES(std::string_view base64, std::string_view key);
std::string DecryptAESBase64URL(std::string_view base64Url, std::string_view key);

std::string ConvertBase64URL2Base64(std::string_view base64Url);

// Returns nullopt and logs an error if the text is empty or not valid Base64.
std::optional<std::string> DecodeBase64(std::string_view base64);

inline std::string GetMD5(std::string_view text) { return GetHashFromString(HashKind::MD5, text); }
inline std::string GetSHA256(std::string_view text) { return GetHashFromString(HashKind::SHA256, text); }

// Returns the MD5 of a text that has "key=value&" for each entry and ends with the secret's MD5.
std::string GetSignDefault(const OrderedMap<std::string, std::string>& values, std::string_view secret);

}  // namespace CryptUtil
