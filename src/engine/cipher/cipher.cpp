/*
 * Computes digests and runs DES and AES through OpenSSL. Digests and enciphered text are raw bytes
 * in a string, not hex. DES in CBC mode and AES go through Run, which adds padding when it
 * encrypts and removes it when it decrypts. DES in ECB mode goes through RunDesEcb, which handles
 * whole blocks and leaves padding to the caller. Keys of a wrong length throw
 * std::invalid_argument.
 */
#include "engine/cipher/cipher.h"

#include <openssl/des.h>
#include <openssl/evp.h>

#include <algorithm>
#include <istream>
#include <memory>
#include <stdexcept>
#include <vector>

namespace {

// The order matters: Run passes the value to OpenSSL, where 0 decrypts and 1 encrypts.
enum class Direction { Decrypt, Encrypt };

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string digest(EVP_MD_get_size(kind), '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr);
    return digest;
}

std::string Run(const EVP_CIPHER* cipher, Direction direction, std::string_view bytes, std::string_view key,
                std::string_view start = {}) {
    // An ECB cipher has a start of length 0, so the default passes. DES in CBC mode needs 8 bytes.
    if (key.size() != size_t(EVP_CIPHER_get_key_length(cipher)) ||
        start.size() != size_t(EVP_CIPHER_get_iv_length(cipher))) {
        throw std::invalid_argument("a key of the wrong length");
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // Leaves room for the padding, which adds between one byte and a whole block. With AES, 10
    // bytes become 16, and 16 bytes become 32.
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    // Update writes the blocks that are complete, and Final writes the rest behind them. When
    // decrypting, Final checks and removes the padding, so this is where a wrong key usually
    // shows.
    if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(start), int(direction)) ||
        !EVP_CipherUpdate(context.get(), out, &size, Bytes(bytes), int(bytes.size())) ||
        !EVP_CipherFinal_ex(context.get(), out + size, &rest)) {
        throw std::invalid_argument("not whole blocks, or enciphered with another key");
    }
    result.resize(size + rest);
    return result;
}

// With the returned key, triple DES gives the same result as single DES.
// OpenSSL's EVP functions offer single DES only as a legacy cipher.
std::string Thrice(std::string_view key) { return std::string(key).append(key).append(key); }

// Uses single DES because it is three times as fast as triple DES.
std::string RunDesEcb(int direction, std::string_view bytes, std::string_view key) {
    constexpr size_t Block = sizeof(DES_cblock);
    if (key.size() != Block) throw std::invalid_argument("a key of the wrong length");
    // The result is as long as the input: 16 bytes stay 16, 20 bytes throw, and empty input gives
    // an empty result.
    if (bytes.size() % Block != 0) throw std::invalid_argument("not whole blocks");
    std::string result(bytes);
    DES_cblock keyBytes;
    std::ranges::copy(key, keyBytes);
    DES_key_schedule schedule;
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"
    // Accepts a key whatever its parity bits are, while the checked variant would refuse some
    // keys.
    DES_set_key_unchecked(&keyBytes, &schedule);
    for (size_t at = 0; at < result.size(); at += Block) {
        auto* block = reinterpret_cast<DES_cblock*>(&result[at]);
        // Works in place. In ECB mode no block depends on another, so overwriting one does not
        // affect the next.
        DES_ecb_encrypt(block, block, &schedule, direction);
    }
#pragma GCC diagnostic pop
    return result;
}

// Any length other than 32 or 24 selects AES-128, and Run then throws unless the key has 16 bytes.
const EVP_CIPHER* AesFor(std::string_view key) {
    return key.size() == 32 ? EVP_aes_256_ecb() : key.size() == 24 ? EVP_aes_192_ecb() : EVP_aes_128_ecb();
}

}  // namespace

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string Md5OfStream(std::istream& stream) {
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
    std::vector<char> piece(64 << 10);
    // A short last read fails but still delivers bytes, so gcount decides. A stream of 100 KiB
    // gives 64 KiB, then 36 KiB with a failed read, then nothing, which ends the loop. Hashing
    // starts at the stream's current position.
    while (stream.read(piece.data(), std::streamsize(piece.size())) || stream.gcount() > 0)
        EVP_DigestUpdate(context.get(), piece.data(), size_t(stream.gcount()));
    std::string digest(size_t(EVP_MD_get_size(EVP_md5())), '\0');
    EVP_DigestFinal_ex(context.get(), reinterpret_cast<unsigned char*>(digest.data()), nullptr);
    return digest;
}

std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }

std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }

// The key has 8 bytes, which Thrice turns into the 24 that the cipher needs. A key of 7 would give
// 21 and throw in Run.
std::string EncryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(EVP_des_ede3_cbc(), Direction::Encrypt, bytes, Thrice(key), start);
}

std::string DecryptDesCbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(EVP_des_ede3_cbc(), Direction::Decrypt, bytes, Thrice(key), start);
}

std::string EncryptDesEcb(std::string_view bytes, std::string_view key) { return RunDesEcb(DES_ENCRYPT, bytes, key); }

std::string DecryptDesEcb(std::string_view bytes, std::string_view key) { return RunDesEcb(DES_DECRYPT, bytes, key); }

std::string EncryptAesEcb(std::string_view bytes, std::string_view key) {
    return Run(AesFor(key), Direction::Encrypt, bytes, key);
}

std::string DecryptAesEcb(std::string_view bytes, std::string_view key) {
    return Run(AesFor(key), Direction::Decrypt, bytes, key);
}
