#pragma once

#include <string>
#include <string_view>

// Digests and ciphers for the game's own data. Digests are upper-case hexadecimal, enciphered texts are Base64. Nothing
// here protects a secret. Unless a comment says otherwise, the ciphers throw std::invalid_argument for a wrong key or
// text.
namespace EncryptHelper {

std::string MD5Encrypt(std::string_view text);
std::string SHA1(std::string_view text);

// The digest of the text and a suffix that the services also know.
std::string CustomHash(std::string_view text);

// Compute and check the digest of a piece of packed data.
std::string DataDigest(std::string_view text);
bool VerifyKey(std::string_view text, std::string_view digest);

// CustomConfuse shuffles a digest of DataDigest for storage, in an order that depends on `key`. CustomDeConfuse
// restores it.
std::string CustomConfuse(std::string_view digest, std::string_view key);
std::string CustomDeConfuse(std::string_view confused, std::string_view key);

// `key` has 8 characters and is also the initialisation vector.
std::string DesEncrypt(std::string_view text, std::string_view key);
std::string DesDecrypt(std::string_view text, std::string_view key);

// Encrypt and decrypt the game's packed table files. Encrypting pads the text with spaces, and decrypting keeps them.
// Decrypting returns a text unchanged if it cannot be deciphered.
std::string DesEncryptEcbMode(std::string_view text, std::string_view key);
std::string DesDecryptEcbMode(std::string_view text, std::string_view key);

// The key has 16, 24 or 32 characters.
std::string AESEncrypt(std::string_view text, std::string_view key);
std::string AESDecrypt(std::string_view text, std::string_view key);

// Convert a text to another encoding, such as "GB18030", and to Base64, and back. A text that cannot be converted is
// returned unchanged; an unknown encoding and invalid Base64 throw std::invalid_argument.
std::string EncodeBase64(const std::string& encoding, std::string_view text);
std::string DecodeBase64(const std::string& encoding, std::string_view text);

// Remove certain characters from a text. ReplaceSQLChar also removes SQL keywords. Neither makes a text safe for a
// query.
std::string SqlTextClear(std::string_view text);
std::string ReplaceSQLChar(std::string_view text);

}  // namespace EncryptHelper
