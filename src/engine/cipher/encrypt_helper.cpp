#include "engine/cipher/encrypt_helper.h"

#include <iconv.h>

#include <algorithm>
#include <cctype>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/cipher/cipher.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"
#include "engine/text/strings.h"
#include "settings.h"

namespace {

constexpr size_t DigestLength = 40;
constexpr std::string_view HexDigits = "0123456789ABCDEF";

std::string Hex(std::string_view bytes) { return Miscs::ToUpper(Miscs::ToHex(bytes)); }

// Hashes a text with MD5 and SHA-1 in turn. HashSteps has the number of rounds of each turn.
std::string HashChain(std::string text) {
    bool md5 = true;
    for (const int steps : Settings::HashSteps) {
        for (int step = 0; step < steps; ++step)
            text = md5 ? EncryptHelper::MD5Encrypt(text) : EncryptHelper::SHA1(text);
        md5 = !md5;
    }
    return text;
}

// Chooses one of the 16 orders in which CustomConfuse can shuffle a digest.
size_t HashKeyToInt(std::string_view key) {
    size_t sum = 0;
    for (const char digit : HashChain(std::string(key))) sum += HexDigits.find(digit);
    return sum % HexDigits.size();
}

// The position whose character is swapped with the one at `position`.
size_t Partner(size_t position, size_t order) { return (position * 7 + order * 11 + 3) % DigestLength; }

// Null if the text cannot be converted.
std::optional<std::string> Convert(std::string_view text, const std::string& from, const std::string& to) {
    const iconv_t converter = iconv_open(to.c_str(), from.c_str());
    if (converter == iconv_t(-1)) throw std::invalid_argument("unknown encoding");
    std::string converted(text.size() * 4 + 4, '\0');
    char* in = const_cast<char*>(text.data());
    char* out = converted.data();
    size_t inLeft = text.size(), outLeft = converted.size();
    const bool fits = iconv(converter, &in, &inLeft, &out, &outLeft) != size_t(-1);
    iconv_close(converter);
    converted.resize(converted.size() - outLeft);
    return fits ? std::optional(converted) : std::nullopt;
}

// Removes each occurrence of a word, ignoring case. The remaining text may form the word again.
void EraseAll(std::string& text, std::string_view word) {
    const auto sameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    auto from = text.begin();
    while ((from = std::search(from, text.end(), word.begin(), word.end(), sameLetter)) != text.end()) {
        from = text.erase(from, from + ptrdiff_t(word.size()));
    }
}

}  // namespace

std::string EncryptHelper::MD5Encrypt(std::string_view text) { return Hex(Md5(text)); }

std::string EncryptHelper::SHA1(std::string_view text) { return Hex(Sha1(text)); }

std::string EncryptHelper::CustomHash(std::string_view text) {
    return SHA1(std::string(text).append(Settings::HashSuffix));
}

std::string EncryptHelper::DataDigest(std::string_view text) {
    return HashChain(std::string(text).append(Settings::DataSalt));
}

bool EncryptHelper::VerifyKey(std::string_view text, std::string_view digest) { return DataDigest(text) == digest; }

std::string EncryptHelper::CustomConfuse(std::string_view digest, std::string_view key) {
    std::string text(digest);
    const size_t order = HashKeyToInt(key);
    for (size_t position = 0; position < DigestLength; ++position) {
        std::swap(text.at(position), text.at(Partner(position, order)));
    }
    return text;
}

std::string EncryptHelper::CustomDeConfuse(std::string_view confused, std::string_view key) {
    if (confused.size() < DigestLength) throw std::invalid_argument("too short for a digest");
    std::string text(confused.substr(0, DigestLength));
    const size_t order = HashKeyToInt(key);
    for (size_t position = DigestLength; position-- > 0;) std::swap(text[position], text[Partner(position, order)]);
    return text;
}

std::string EncryptHelper::DesEncrypt(std::string_view text, std::string_view key) {
    return ::EncodeBase64(EncryptDesCbc(text, key, key));
}

std::string EncryptHelper::DesDecrypt(std::string_view text, std::string_view key) {
    return DecryptDesCbc(::DecodeBase64(text), key, key);
}

std::string EncryptHelper::DesEncryptEcbMode(std::string_view text, std::string_view key) {
    constexpr size_t block = 8;
    std::string filled(text);
    filled.resize((text.size() + block - 1) / block * block, ' ');
    return ::EncodeBase64(EncryptDesEcb(filled, key));
}

std::string EncryptHelper::DesDecryptEcbMode(std::string_view text, std::string_view key) {
    try {
        return DecryptDesEcb(::DecodeBase64(text), key);
    } catch (const std::invalid_argument& error) {
        LogWarning("taken as plain text: {}", error.what());
        return std::string(text);
    }
}

std::string EncryptHelper::AESEncrypt(std::string_view text, std::string_view key) {
    return ::EncodeBase64(EncryptAesEcb(text, key));
}

std::string EncryptHelper::AESDecrypt(std::string_view text, std::string_view key) {
    return DecryptAesEcb(::DecodeBase64(text), key);
}

std::string EncryptHelper::EncodeBase64(const std::string& encoding, std::string_view text) {
    const auto bytes = Convert(text, "UTF-8", encoding);
    return bytes ? ::EncodeBase64(*bytes) : std::string(text);
}

std::string EncryptHelper::DecodeBase64(const std::string& encoding, std::string_view text) {
    return Convert(::DecodeBase64(text), encoding, "UTF-8").value_or(std::string(text));
}

std::string EncryptHelper::SqlTextClear(std::string_view text) {
    std::string clear(text);
    for (const char* mark : {",", "<", ">", "--", "'", "\"", "=", "%", " "}) EraseAll(clear, mark);
    return clear;
}

std::string EncryptHelper::ReplaceSQLChar(std::string_view text) {
    std::string clear(text);
    std::erase_if(clear, [](char character) {
        return std::string_view("';,?<>()@=+*&#%$").find(character) != std::string_view::npos;
    });
    for (const char* word :
         {"select",   "insert",   "delete from", "count",       "drop table",  "truncate",
          "asc",      "mid",      "char",        "xp_cmdshell", "exec master", "net localgroup administrators",
          "and",      "net user", "or",          "net",         "-",           "delete",
          "drop",     "script",   "update",      "and",         "chr",         "master",
          "truncate", "declare",  "mid"}) {
        EraseAll(clear, word);
    }
    return clear;
}
