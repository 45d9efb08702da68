/*
 * Compares digests and block ciphers with fixed values and checks that enciphered texts come back
 * unchanged. The other tests cover texts in other encodings, the removal of SQL words, packed data
 * that may also arrive plain, and digests stored in a changed form. Keys of a wrong length and
 * unreadable input must end in std::invalid_argument, except where plain text is allowed.
 */
#include "engine/cipher/encrypt_helper.h"

#include <gmock/gmock.h>

#include "engine/cipher/cipher.h"
#include "support/expected_log.h"

namespace encrypt_helper_test {

using namespace std::string_literals;

std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (size_t at = 0; at < hex.size(); at += 2) bytes += char(std::stoi(std::string(hex.substr(at, 2)), nullptr, 16));
    return bytes;
}

TEST(EncryptHelper, DigestsAreUpperCaseHexadecimal) {
    EXPECT_EQ(EncryptHelper::MD5Encrypt(""), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(EncryptHelper::SHA1("abc"), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    EXPECT_EQ(EncryptHelper::CustomHash("abc").size(), 40);
    EXPECT_NE(EncryptHelper::CustomHash("abc"), EncryptHelper::SHA1("abc"));
}

TEST(EncryptHelper, EnciphersAsThePublishedAlgorithms) {
    EXPECT_EQ(EncryptDesEcb(FromHex("0123456789ABCDEF"), FromHex("133457799BBCDFF1")), FromHex("85E813540F0AB405"));
    // Only the first 16 bytes are compared. They are the one block that the input fills, and
    // whatever padding follows is left open.
    EXPECT_EQ(EncryptAesEcb(FromHex("00112233445566778899AABBCCDDEEFF"), FromHex("000102030405060708090A0B0C0D0E0F"))
                  .substr(0, 16),
              FromHex("69C4E0D86A7B0430D8CDB78070B4C55A"));

    // The texts are empty, shorter than a block, and longer than one with characters of several
    // bytes, so padding is tried at different lengths.
    for (const auto& text : {""s, "hero"s, "石器时代, twice as long as a block"s}) {
        EXPECT_EQ(EncryptHelper::DesDecrypt(EncryptHelper::DesEncrypt(text, "8letters"), "8letters"), text);
        EXPECT_EQ(EncryptHelper::AESDecrypt(EncryptHelper::AESEncrypt(text, "16 letters of it"), "16 letters of it"),
                  text);
    }
    EXPECT_THROW(EncryptHelper::DesEncrypt("text", "short"), std::invalid_argument);
    EXPECT_THROW(EncryptHelper::AESDecrypt("no Base64!", "16 letters of it"), std::invalid_argument);
}

TEST(EncryptHelper, EncodesTextsInOtherEncodings) {
    // In GB18030 this character is the two bytes CA AF, which give yq8=. Its UTF-8 form has three
    // bytes and would give another text.
    EXPECT_EQ(EncryptHelper::EncodeBase64("GB18030", "石"), "yq8=");
    EXPECT_EQ(EncryptHelper::DecodeBase64("GB18030", "yq8="), "石");
    // The input stands for the single byte FF, which is not valid UTF-8, so it comes back
    // undecoded.
    EXPECT_EQ(EncryptHelper::DecodeBase64("UTF-8", "/w=="), "/w==");
    EXPECT_THROW(EncryptHelper::EncodeBase64("no encoding", "石"), std::invalid_argument);
}

TEST(EncryptHelper, TakesWordsOutOfTexts) {
    // Blanks, quotes, the equals sign and the double hyphen go, while the single hyphen in c-d
    // stays.
    EXPECT_EQ(EncryptHelper::SqlTextClear("a = 'b' -- c-d"), "abc-d");
    EXPECT_EQ(EncryptHelper::ReplaceSQLChar("My Order; seSELECTlect"), "My der select");
}

TEST(EncryptHelper, PackedDataMayAlsoBePlain) {
    const ExpectedLog log("taken as plain text");
    const std::string json = R"({"config_list":[]})";
    // The JSON has 18 bytes. It is filled with 6 blanks to 24, three blocks of 8, and unpacking
    // leaves them in place.
    EXPECT_EQ(EncryptHelper::DesDecryptEcbMode(EncryptHelper::DesEncryptEcbMode(json, "8letters"), "8letters"),
              json + "      ");
    EXPECT_EQ(EncryptHelper::DesDecryptEcbMode(json, "8letters"), json);
    EXPECT_EQ(EncryptHelper::DesDecryptEcbMode("QUJD", "8letters"), "QUJD");  // Base64, but not whole blocks.
}

TEST(EncryptHelper, AStoredDigestIsThatOfItsTextAndKeyOnly) {
    const std::string digest = EncryptHelper::DataDigest("rows");
    const std::string stored = EncryptHelper::CustomConfuse(digest, "building_config");
    EXPECT_NE(stored, digest);
    // Text after the stored digest is ignored, but one too short to hold a digest is refused
    // below.
    EXPECT_TRUE(EncryptHelper::VerifyKey("rows", EncryptHelper::CustomDeConfuse(stored + "more", "building_config")));
    EXPECT_FALSE(EncryptHelper::VerifyKey("Rows", digest));
    EXPECT_THROW(EncryptHelper::CustomDeConfuse("short", "building_config"), std::invalid_argument);
}

}  // namespace encrypt_helper_test
