#include "online/backend/game_end_records.h"

#include <gmock/gmock.h>

#include "engine/cipher/encrypt_helper.h"
#include "engine/text/base64.h"
#include "online/services/message_text.h"

namespace game_end_records_test {

using namespace std::string_literals;

// The Base64 and the cipher text come from other programs: python3-msgpack and openssl enc.
TEST(GameEndRecords, HaveTheFormThatOthersRead) {
    const AchievementRecord achievement{"a", {}, 300};
    EXPECT_EQ(EncodeBase64(PackMessage(achievement)), "k6FhwM0BLA==");
    EXPECT_EQ(EscapeUriData(EncryptHelper::DesEncrypt("k6FhwM0BLA==", "abcdefgh")), "DA91pbJaGmjiNGgjKu6Vrg%3D%3D");

    const EndlessGameEndMessage run{1'700'000'000, -18'000, {achievement}, {}, 25, 60, 1.5f, 1'699'999'000, "{}"};
    EXPECT_EQ(EncodeBase64(PackMessage(run)), "mc5lU/EA0bmwkZOhYcDNASyQGcpCcAAAyj/AAADOZVPtGKJ7fQ==");
    EXPECT_EQ(PackMessage(GameEndMessage{.MapType = GameMapType::EndlessMap}).substr(0, 3), "\xDC\0\x16"s);
}

TEST(GameEndRecords, AreSealedAndOpened) {
    const GameEndMessage match{.BuildingList = {{5, 7, 2, 1}}, .ExpScoreList = {{5, 2.5f}}, .Win = true, .MapId = 3};
    const GameEndQuery sealed = Seal(PackMessage(match));
    const auto opened = UnpackMessage<GameEndMessage>(OpenSealed(sealed));
    EXPECT_EQ(PackMessage(opened), PackMessage(match));
    EXPECT_EQ(sealed.hash->size(), 40u);

    const auto refusal = [](const GameEndQuery& sent) {
        try {
            OpenSealed(sent);
            return ErrorKind::SUCCESS;
        } catch (const SealError& error) {
            return error.kind;
        }
    };
    EXPECT_EQ(refusal({sealed.message, std::string(40, '0')}), ErrorKind::HASH_VERIFY_FAILED);
    EXPECT_EQ(refusal({"no cipher", sealed.hash}), ErrorKind::BAD_MESSAGE_FORMAT);
    EXPECT_EQ(refusal({}), ErrorKind::BAD_MESSAGE_FORMAT);
}

}  // namespace game_end_records_test
