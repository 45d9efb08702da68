#include "engine/cipher/text_ciphers.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/cipher/cipher.h"
#include "engine/text/base64.h"
#include "engine/text/unicode.h"

namespace {

std::string EightAsciiBytes(std::string_view text) {
    std::string bytes;
    for (const char16_t unit : ToUtf16(text)) bytes += unit < 0x80 ? char(unit) : '?';
    bytes.resize(8);
    return bytes;
}

std::string DecryptDesText(std::string_view content, std::string_view password, std::string_view vector, bool logs) {
    if (content.empty()) return "";
    try {
        const std::string text =
            DecryptDesCbc(DecodeBase64(content), EightAsciiBytes(password), EightAsciiBytes(vector));
        return std::string(WithoutByteOrderMark(text));
    } catch (const std::invalid_argument& failure) {
        if (logs) LogError("Decrypt err {}", failure.what());
        throw std::invalid_argument("密钥错误,数据包解密失败.");
    }
}

void CheckRsa(bool succeeded) {
    if (!succeeded) throw std::invalid_argument("not an RSA key, or none for this text");
}

template <typename T>
std::shared_ptr<T> HeldRsaPart(T* part, void (*release)(T*)) {
    CheckRsa(part);
    return {part, release};
}

std::string_view XmlElement(std::string_view xml, std::string_view name) {
    const std::string opening = fmt::format("<{}>", name);
    const size_t start = xml.find(opening);
    if (start == xml.npos) return "";
    xml.remove_prefix(start + opening.size());
    return xml.substr(0, xml.find('<'));
}

std::shared_ptr<EVP_PKEY> ReadRsaKey(std::string_view xml) {
    constexpr std::pair<const char*, const char*> Elements[] = {
        {"Modulus", OSSL_PKEY_PARAM_RSA_N}, {"Exponent", OSSL_PKEY_PARAM_RSA_E}, {"D", OSSL_PKEY_PARAM_RSA_D}};
    const auto builder = HeldRsaPart(OSSL_PARAM_BLD_new(), OSSL_PARAM_BLD_free);
    std::vector<std::shared_ptr<BIGNUM>> numbers;  // Kept alive for the builder, which only points at them.
    for (const auto& [element, parameter] : Elements) {
        const std::string bytes = DecodeBase64(XmlElement(xml, element));
        if (bytes.empty()) continue;
        numbers.push_back(HeldRsaPart(
            BN_bin2bn(reinterpret_cast<const uint8_t*>(bytes.data()), int(bytes.size()), nullptr), BN_clear_free));
        OSSL_PARAM_BLD_push_BN(builder.get(), parameter, numbers.back().get());
    }
    const auto parameters = HeldRsaPart(OSSL_PARAM_BLD_to_param(builder.get()), OSSL_PARAM_free);
    const auto context = HeldRsaPart(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr), EVP_PKEY_CTX_free);
    EVP_PKEY* key = nullptr;
    CheckRsa(EVP_PKEY_fromdata_init(context.get()) > 0 &&
             EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_KEYPAIR, parameters.get()) > 0);
    return HeldRsaPart(key, EVP_PKEY_free);
}

std::string RunRsa(decltype(EVP_PKEY_encrypt_init) begin, decltype(EVP_PKEY_encrypt) run, std::string_view bytes,
                   std::string_view xmlKey) {
    const auto key = ReadRsaKey(xmlKey);
    const auto context = HeldRsaPart(EVP_PKEY_CTX_new(key.get(), nullptr), EVP_PKEY_CTX_free);
    size_t size = size_t(EVP_PKEY_get_size(key.get()));
    std::string result(size, '\0');
    CheckRsa(begin(context.get()) > 0 && EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
             run(context.get(), reinterpret_cast<uint8_t*>(result.data()), &size,
                 reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()) > 0);
    result.resize(size);
    return result;
}

}  // namespace

std::string DESCrypt::Encrypt(std::string_view content, std::string_view password, std::string_view vector) {
    return EncodeBase64(EncryptDesCbc(content, EightAsciiBytes(password), EightAsciiBytes(vector)));
}

std::string DESCrypt::Decrypt(std::string_view content, std::string_view password, std::string_view vector) {
    return DecryptDesText(content, password, vector, true);
}

std::string DESCrypt::DecryptQuietly(std::string_view content, std::string_view password, std::string_view vector) {
    return DecryptDesText(content, password, vector, false);
}

std::string RSACrypt::Encrypt(std::string_view content, std::string_view publicKey) {
    return EncodeBase64(RunRsa(EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, content, publicKey));
}

std::string RSACrypt::Decrypt(std::string_view content, std::string_view privateKey) {
    return RunRsa(EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, DecodeBase64(content), privateKey);
}

std::string XORCrypt::Encrypt(std::string_view content, std::string_view password) {
    const std::u16string key = ToUtf16(password);
    if (key.empty()) throw std::invalid_argument("an empty key");
    std::string bytes(content);
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = char(bytes[i] ^ key[i % key.size()] ^ (i % 7) * (i % 11));
    return bytes;
}
