/*
 * Computes MD5 digests as hexadecimal or Base64 text.
 */
#include "online/services/core_md5.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/cipher/cipher.h"
#include "engine/files/files.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"

namespace {

// Each round hashes the raw digest of the round before, not its text. With `times` at 0 or below,
// the input comes back unhashed.
std::string RepeatedMd5(std::string_view bytes, int times) {
    std::string digest(bytes);
    while (times-- > 0) digest = Md5(digest);
    return digest;
}

}  // namespace

std::string Core::MD5::GetHashFromString(std::string_view bytes, int hashTime) {
    return fmt::format("{:0>32}", Miscs::ToHex(RepeatedMd5(bytes, hashTime)));
}

std::string Core::MD5::GetHashFromFile(const std::filesystem::path& file, int hashTime) {
    const auto bytes = ReadFile(file);
    return bytes ? GetHashFromString(*bytes, hashTime) : "";
}

std::string Core::MD5::GetBase64HashFromString(std::string_view bytes, int hashTime, size_t padLeft) {
    const std::string text = EncodeBase64(RepeatedMd5(bytes, hashTime));
    // Despite its name, `padLeft` drops characters from the end: 2 removes the "==" of a 16-byte
    // digest and leaves 22 characters.
    return text.substr(0, text.size() - std::min(padLeft, text.size()));
}
