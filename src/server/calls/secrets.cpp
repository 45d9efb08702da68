#include "server/calls/secrets.h"

#include <fmt/format.h>
#include <sodium.h>

#include "engine/cipher/cipher.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"

std::string NewSecret(size_t bytes) {
    std::string secret(bytes, '\0');
    randombytes_buf(secret.data(), bytes);
    return EncodeBase64Url(secret);
}

std::string VerificationCodeOf(std::string_view secret) {
    uint64_t number = 0;
    for (const unsigned char byte : Sha256(secret).substr(0, sizeof number)) number = number << 8 | byte;
    return fmt::format("{:06}", number % 1'000'000);
}

std::string DigestOfSecret(std::string_view secret) { return Miscs::ToHex(Sha256(secret)); }
