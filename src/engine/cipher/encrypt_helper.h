#pragma once

#include <string>
#include <string_view>

// The digests and ciphers of the game's own data, from text to text: digests as upper-case hexadecimal digits,
// enciphered texts as Base64. They find damage and show who shares the build's settings; they keep no secret.
// Where nothing else is said, a wrong key or text throws std::invalid_argument.
namespace EncryptHelper {

std::string MD5Encrypt(std::string_view text);
std::string SHA1(std::string_view text);

// The digest that saves and uploaded records carry: of the text and a suffix that the services know too.
std::string CustomHash(std::string_view text);

// The digest of a unit of packed data, and whether a unit has it.
std::string DataDigest(std::string_view text);
bool VerifyKey(std::string_view text, std::string_view digest);

// A data digest is stored with its characters exchanged in a way that depends on the unit's key.
std::string CustomConfuse(std::string_view digest, std::string_view key);
std::string CustomDeConfuse(std::string_view confused, std::string_view key);

// The key has 8 characters and is the initialisation vector too.
std::string DesEncrypt(std::string_view text, std::string_view key);
std::string DesDecrypt(std::string_view text, std::string_view key);

// For packed data. Spaces fill the last block, and stay when it is deciphered. A text that cannot be deciphered comes
// back as it is, so that data may also be plain.
std::string DesEncryptEcbMode(std::string_view text, std::string_view key);
std::string DesDecryptEcbMode(std::string_view text, std::string_view key);

// The key has 16, 24 or 32 characters.
std::string AESEncrypt(std::string_view text, std::string_view key);
std::string AESDecrypt(std::string_view text, std::string_view key);

// The Base64 of a text in another encoding, such as "GB18030". What that encoding cannot hold comes back as it is; an
// unknown encoding throws std::invalid_argument.
std::string EncodeBase64(const std::string& encoding, std::string_view text);
std::string DecodeBase64(const std::string& encoding, std::string_view text);

// Take punctuation out of a text, ReplaceSQLChar also whole words. That makes no text safe for a query: bind it.
std::string SqlTextClear(std::string_view text);
std::string ReplaceSQLChar(std::string_view text);

}  // namespace EncryptHelper
