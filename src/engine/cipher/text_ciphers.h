#pragma once

#include <string>
#include <string_view>

// Ciphers from text to text, in the forms of the services' files. What fails throws std::invalid_argument.

// DES in CBC mode, as Base64. Key and vector are cut to 8 characters or filled up with zeros.
namespace DESCrypt {

std::string Encrypt(std::string_view content, std::string_view password, std::string_view vector = "");

// An empty text stays empty. Decrypt also logs why it fails.
std::string Decrypt(std::string_view content, std::string_view password, std::string_view vector = "");
std::string DecryptQuietly(std::string_view content, std::string_view password, std::string_view vector);

}  // namespace DESCrypt

// One block with the padding of PKCS#1 1.5, as Base64. A key is XML: <RSAKeyValue><Modulus>...
namespace RSACrypt {

std::string Encrypt(std::string_view content, std::string_view publicKey);
std::string Decrypt(std::string_view content, std::string_view privateKey);

}  // namespace RSACrypt

// A scrambler, no protection. Applied twice it gives the text back.
namespace XORCrypt {

std::string Encrypt(std::string_view content, std::string_view password);
inline std::string Decrypt(std::string_view content, std::string_view password) { return Encrypt(content, password); }

}  // namespace XORCrypt
