#include "engine/cipher/cipher.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

namespace {

enum class Direction { Decrypt, Encrypt };
enum class Padding { None, Pkcs7 };

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string digest(EVP_MD_get_size(kind), '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr);
    return digest;
}

std::string Run(const EVP_CIPHER* cipher, Direction direction, Padding padding, std::string_view bytes,
                std::string_view key, std::string_view start = {}) {
    if (key.size() != size_t(EVP_CIPHER_get_key_length(cipher)) ||
        start.size() != size_t(EVP_CIPHER_get_iv_length(cipher))) {
        throw std::invalid_argument("a key of the wrong length");
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(start), int(direction)) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), padding == Padding::Pkcs7) ||
        !EVP_CipherUpdate(context.get(), out, &size, Bytes(bytes), int(bytes.size())) ||
        !EVP_CipherFinal_ex(context.get(), out + size, &rest)) {
        throw std::invalid_argument("not whole blocks, or enciphered with another key");
    }
    result.resize(size + rest);
    return result;
}

// The library keeps single DES among its outdated parts. Triple DES with one key three times is the same.
std::string Thrice(std::string_view key) { return std::string(key).append(key).append(key); }

const EVP_CIPHER* AesFor(std::string_view key) {
    return key.size() == 32 ? EVP_aes_256_ecb() : key.size() == 24 ? EVP_aes_192_ecb() : EVP_aes_128_ecb();
}

}  // namespace

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }

std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }

std::string EncryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(EVP_des_ede3_cbc(), Direction::Encrypt, Padding::Pkcs7, bytes, Thrice(key), start);
}

std::string DecryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(EVP_des_ede3_cbc(), Direction::Decrypt, Padding::Pkcs7, bytes, Thrice(key), start);
}

std::string EncryptDesEcb(std::string_view bytes, std::string_view key) {
    return Run(EVP_des_ede3_ecb(), Direction::Encrypt, Padding::None, bytes, Thrice(key));
}

std::string DecryptDesEcb(std::string_view bytes, std::string_view key) {
    return Run(EVP_des_ede3_ecb(), Direction::Decrypt, Padding::None, bytes, Thrice(key));
}

std::string EncryptAesEcb(std::string_view bytes, std::string_view key) {
    return Run(AesFor(key), Direction::Encrypt, Padding::Pkcs7, bytes, key);
}

std::string DecryptAesEcb(std::string_view bytes, std::string_view key) {
    return Run(AesFor(key), Direction::Decrypt, Padding::Pkcs7, bytes, key);
}
