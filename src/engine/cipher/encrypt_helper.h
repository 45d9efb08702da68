#pragma once

#include <string>
#include <string_view>

// Digests are upper-case hexadecimal, enciphered texts are Base64.
// Ciphers can throw std::invalid_argument for a wrong key or text. Do not protect secrets with them.
namespace EncryptHelper {

std::string MD5Encrypt(std::string_view text);
std::string SHA1(std::string_view text);

// Appends a suffix that the services also know, and returns the digest.
std::string CustomHash(std::string_view text);

// Compute and check the digest of a piece of packed data.
std::string DataDigest(std::string_view text);
bool VerifyKey(std::string_view text, std::string_view digest);

// Shuffle a digest for storage, and restore it. The order depends on `key`.
std::string CustomConfuse(std::string_view digest, std::string_view key);
std::string CustomDeConfuse(std::string_view confused, std::string_view key);

// `key` has 8 characters and is also the initialisation vector.
std::string DesEncrypt(std::string_view text, std::string_view key);
std::string DesDecrypt(std::string_view text, std::string_view key);

// Fills the text up with spaces to whole blocks of 8 bytes, and encrypts it.
std::string DesEncryptEcbMode(std::string_view text, std::string_view key);
// Returns the text unchanged if it is not the Base64 of whole blocks, or if the key's length is wrong.
std::string DesDecryptEcbMode(std::string_view text, std::string_view key);

// The key has 16, 24 or 32 characters.
std::string AESEncrypt(std::string_view text, std::string_view key);
std::string AESDecrypt(std::string_view text, std::string_view key);

// Convert a text to another encoding, such as "GB18030", as Base64, and back.
// Return the text unchanged if its characters cannot be converted.
std::string EncodeBase64(const std::string& encoding, std::string_view text);
std::string DecodeBase64(const std::string& encoding, std::string_view text);

// Remove characters and words that SQL uses. The result is still not safe in a query.
std::string SqlTextClear(std::string_view text);
std::string ReplaceSQLChar(std::string_view text);

}  // namespace EncryptHelper
