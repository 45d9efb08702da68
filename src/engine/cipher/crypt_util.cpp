#include "engine/cipher/crypt_util.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/cipher/cipher.h"
#include "engine/text/base64.h"

std::string CryptUtil::DecryptAES(std::string_view base64, std::string_view key) {
    return DecryptAesEcb(::DecodeBase64(base64), key);
}

std::string CryptUtil::DecryptAESBase64URL(std::string_view base64Url, std::string_view key) {
    return DecryptAES(ConvertBase64URL2Base64(base64Url), key);
}

std::string CryptUtil::ConvertBase64URL2Base64(std::string_view base64Url) {
    std::string text(base64Url);
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    return text.append((4 - text.size() % 4) % 4, '=');
}

std::optional<std::string> CryptUtil::DecodeBase64(std::string_view base64) {
    if (base64.empty()) {
        LogError("输入字符串为空或null。");
        return std::nullopt;
    }
    try {
        return ::DecodeBase64(base64);
    } catch (const std::invalid_argument&) {
        LogError("输入的字符串不是有效的Base64格式。");
        return std::nullopt;
    }
}

std::string CryptUtil::GetSignDefault(const OrderedMap<std::string, std::string>& values, std::string_view secret) {
    std::string text;
    for (const auto& [key, value] : values) text += fmt::format("{}={}&", key, value);
    return GetMD5(text + GetMD5(secret));
}
