/*
 * Checks the text ciphers, hashes and signatures against the openssl tool and against fixed
 * values. The fixture runs the tool in a temporary folder, and both sides then work on the same
 * input. Comparing with a foreign program finds mistakes that encryption and decryption share,
 * which a mere round trip would hide. The remaining tests pin down exact results, error messages
 * and what is logged.
 */
#include "engine/cipher/text_ciphers.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/cipher/crypt_util.h"
#include "engine/files/file_hash.h"
#include "engine/files/temporary_folder.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"
#include "support/expected_log.h"
#include "support/shell.h"

namespace text_ciphers_test {

using testing::StrEq;
using testing::ThrowsMessage;

struct AgainstOpenssl : testing::Test {
    // Runs the openssl tool in the test's folder and returns its output for this input.
    std::string Openssl(const std::string& arguments, std::string_view input = "") const {
        // The input goes through a file so that the shell never interprets its bytes. Errors get a
        // file of their own, which keeps them out of the returned output and lets a failure show
        // them.
        WriteFile(folder / "input", input);
        const ShellResult result =
            RunShell(fmt::format("cd {} && openssl {} <input 2>errors", Quoted(folder.Path()), arguments));
        EXPECT_EQ(result.exitCode, 0) << arguments << ": " << ReadFile(folder / "errors").value_or("");
        return result.output;
    }

    // Files stay here between calls of one test, so a later command can read the key.pem that an
    // earlier one wrote.
    TemporaryFolder folder;
};

TEST_F(AgainstOpenssl, DesCutsOrFillsKeyAndVector) {
    const struct {
        // The last two columns are the hexadecimal bytes that key and vector must turn into. Eight
        // bytes are used: quill_meadowpx is cut to quill_me, and key is filled with zeros. A
        // character outside ASCII becomes a question mark, 3f, as in the third row.
        const char *text, *key, *vector, *keyBytes, *vectorBytes;
    } cases[] = {
        {"", "key", "", "6b65790000000000", "0000000000000000"},
        {"12345678", "quill_meadowpx", "abc", "7175696c6c5f6d65", "6162630000000000"},
        {"玩家 of some length", "a玩b", "0123456789", "613f620000000000", "3031323334353637"},
    };
    for (const auto& each : cases) {
        // OpenSSL 3 keeps single DES in its legacy provider. Naming a provider stops the default
        // one from loading by itself, so both are named.
        const std::string theirs = Openssl(fmt::format("enc -des-cbc -provider legacy -provider default -K {} -iv {}",
                                                       each.keyBytes, each.vectorBytes),
                                           each.text);
        EXPECT_EQ(DESCrypt::Encrypt(each.text, each.key, each.vector), EncodeBase64(theirs));
        EXPECT_EQ(DESCrypt::Decrypt(EncodeBase64(theirs), each.key, each.vector), each.text);
    }
}

TEST_F(AgainstOpenssl, AesAndDigests) {
    // The key's size in bytes selects the cipher: 16 bytes give aes-128-ecb, 32 give aes-256-ecb.
    for (const size_t size : {16, 24, 32}) {
        const std::string key(size, 'k');
        const std::string theirs = Openssl(fmt::format("enc -aes-{}-ecb -K {}", size * 8, Miscs::ToHex(key)), "玩家");
        EXPECT_EQ(CryptUtil::DecryptAES(EncodeBase64(theirs), key), "玩家");
    }
    // The second round hashes the 32 raw bytes of the first and not their hexadecimal text, hence
    // -binary.
    const std::string twice = Openssl("dgst -sha256 -binary", Openssl("dgst -sha256 -binary", "abc"));
    EXPECT_EQ(GetHashFromString(HashKind::SHA256, "abc", 2), Miscs::ToUpper(Miscs::ToHex(twice)));
}

TEST_F(AgainstOpenssl, RsaWithAnXmlKey) {
    // The traditional format lists the key's numbers directly. The newer one wraps them in an
    // outer structure, and the line numbers used below would not fit.
    Openssl("genrsa -traditional -out key.pem 1024");
    const std::string listing = Openssl("asn1parse -in key.pem");
    // The key's numbers begin at line 2 of the listing. Lines 0 and 1 are a header.
    const auto lines = Miscs::Split(listing, '\n');
    // Takes the hexadecimal digits after the last colon of a listing line and wraps their bytes,
    // as Base64, in an XML element.
    const auto element = [&](const char* name, size_t line) {
        const std::string digits(lines.at(line).substr(lines.at(line).rfind(':') + 1));
        std::string bytes;
        for (size_t at = 0; at < digits.size(); at += 2) bytes += char(std::stoi(digits.substr(at, 2), nullptr, 16));
        return fmt::format("<{0}>{1}</{0}>", name, EncodeBase64(bytes));
    };
    const std::string publicKey = element("Modulus", 2) + element("Exponent", 3);
    // DP stands before D, so a search for D that matched only the beginning of a name would find
    // the wrong number.
    const std::string privateKey = publicKey + element("DP", 7) + element("D", 4);

    EXPECT_EQ(Openssl("pkeyutl -decrypt -inkey key.pem", DecodeBase64(RSACrypt::Encrypt("玩家", publicKey))), "玩家");
    const std::string theirs = EncodeBase64(Openssl("pkeyutl -encrypt -inkey key.pem", "abc"));
    EXPECT_EQ(RSACrypt::Decrypt(theirs, privateKey), "abc");
    EXPECT_THROW(RSACrypt::Decrypt(theirs, publicKey), std::invalid_argument);
    // A 1024-bit key handles 128 bytes, of which the padding needs at least 11. That leaves 117
    // for the text, one fewer than here.
    EXPECT_THROW(RSACrypt::Encrypt(std::string(118, 'x'), publicKey), std::invalid_argument);
    EXPECT_THROW(RSACrypt::Encrypt("abc", "no key"), std::invalid_argument);
}

TEST(TextCiphers, GiveTheValuesThatPeersRelyOn) {
    const std::string_view player = "玩家";
    EXPECT_EQ(StringHash::Hash("abc"), 0xF5D3E796);
    EXPECT_EQ(StringHash::Hash(player), 0xA3AA3BDD);
    // The same characters given as UTF-8 bytes have another hash than the string above, so the two
    // overloads cannot replace each other.
    EXPECT_EQ(StringHash::Hash(std::vector<uint8_t>(player.begin(), player.end())), 0xA7B0E3CC);
    // An MD5 digest of 16 bytes takes 22 Base64 characters. The two equals signs that would fill
    // them up to 24 are absent.
    EXPECT_EQ(GetBase64HashFromString("abc", 2), "r12p9Fr3owDjre2XL4/2hw");
    EXPECT_EQ(DESCrypt::Encrypt("abc", "key"), "mvgA6XUMhNk=");
    EXPECT_EQ(CryptUtil::DecryptAESBase64URL("kQW6uOr9YJVicpFBnrxiuw", "Kd0Cq9Re7Dz3Xn6V"), R"({"a":1})");
    EXPECT_EQ(CryptUtil::ConvertBase64URL2Base64("a-b_cd"), "a+b/cd==");
    // With zero rounds nothing is hashed. The text's own bytes, 616263, are filled with zeros on
    // the left to the 32 digits of an MD5 digest.
    EXPECT_EQ(GetHashFromString(HashKind::MD5, "abc", 0), "00000000000000000000000000616263");
    EXPECT_EQ(GetHashFromString(HashKind::SHA1, "abc"), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    // The pairs keep the order given, b before a. The secret enters as its own lower-case MD5
    // digest, and the whole line is then digested.
    EXPECT_EQ(CryptUtil::GetSignDefault({{"b", "1"}, {"a", "2"}}, "abc"),
              CryptUtil::GetMD5("b=1&a=2&900150983cd24fb0d6963f7d28e17f72"));

    const TemporaryFolder folder;
    EXPECT_EQ(GetMD5HashFromFile(folder / "file"), "");
    WriteFile(folder / "file", "abc");
    EXPECT_EQ(GetMD5HashFromFile(folder / "file"), "900150983CD24FB0D6963F7D28E17F72");
}

TEST(TextCiphers, OnlyTheCommonCipherLogsItsFailure) {
    const auto wrongKey = ThrowsMessage<std::invalid_argument>(StrEq("密钥错误,数据包解密失败."));
    EXPECT_THAT([] { CryptUtil::DecryptDES(CryptUtil::EncryptDES("abc", "one"), "other"); }, wrongKey);
    const ExpectedLog logged("Decrypt err ");
    EXPECT_THAT([] { DESCrypt::Decrypt("no Base64!", "key"); }, wrongKey);
}

TEST(TextCiphers, TheScramblerUndoesItself) {
    const std::string scrambled = XORCrypt::Encrypt("aaaaaa玩家", "k");
    // Equal letters must not give equal bytes, even with a key of one letter.
    EXPECT_NE(scrambled[1], scrambled[2]);
    EXPECT_EQ(XORCrypt::Decrypt(scrambled, "k"), "aaaaaa玩家");
    EXPECT_THROW(XORCrypt::Encrypt("abc", ""), std::invalid_argument);
}

}  // namespace text_ciphers_test
