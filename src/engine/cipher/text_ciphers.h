#pragma once

#include <string>
#include <string_view>

// Ciphers for texts. They throw std::invalid_argument on failure.

// DES in CBC mode, as Base64. Password and vector are cut to 8 characters, or filled up with zero bytes.
namespace DESCrypt {

std::string Encrypt(std::string_view content, std::string_view password, std::string_view vector = "");

// Logs and throws if it fails. An empty text stays empty.
std::string Decrypt(std::string_view content, std::string_view password, std::string_view vector = "");
// Like Decrypt, but does not log a failure.
std::string DecryptQuietly(std::string_view content, std::string_view password, std::string_view vector);

}  // namespace DESCrypt

// RSA for texts that fit into one block, as Base64. Keys are XML: <RSAKeyValue><Modulus>...
namespace RSACrypt {

std::string Encrypt(std::string_view content, std::string_view publicKey);
std::string Decrypt(std::string_view content, std::string_view privateKey);

}  // namespace RSACrypt

// Scrambles a text without protecting it. Applied twice, it restores the text.
namespace XORCrypt {

std::string Encrypt(std::string_view content, std::string_view password);
inline std::string Decrypt(std::string_view content, std::string_view password) { return Encrypt(content, password); }

}  // namespace XORCrypt
