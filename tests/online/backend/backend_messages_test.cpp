#include <gmock/gmock.h>

#include "online/backend/division_messages.h"
#include "online/backend/error_kind.h"
#include "online/backend/game_messages.h"
#include "online/services/message_text.h"

namespace backend_messages_test {

TEST(BackendMessages, StandOnTheWireAsThePeersWriteThem) {
    const UserInfo profile{.PlayerId = 42, .Name = "Ann"};
    EXPECT_EQ(WriteJson(profile, BackendJson), R"({"playerId":"42","name":"Ann","iconIndex":0})");
    EXPECT_EQ(WriteJson(std::vector<int64_t>{5, 6}, BackendJson), R"(["5","6"])");
    EXPECT_EQ(WriteJson(CommodityConfig{.id = 3, .icon_key = "a"}, BackendJson).substr(0, 35),
              R"({"id":3,"key":"","icon_key":"a","co)");

    const Guid box = *Guid::Parse("0123456789ABCDEF0123456789ABCDEF");
    EXPECT_EQ(WriteJson(OpenTreasureBoxArg{box, OpenTreasureBoxType::Diamond}, BackendJson),
              R"({"id":"01234567-89ab-cdef-0123-456789abcdef","openType":1})");
    EXPECT_EQ(QueryString(UnlockTreasureBoxQuery{box}), "?id=01234567-89ab-cdef-0123-456789abcdef");
    EXPECT_EQ(QueryString(ClaimBattlePassRewardsQuery{true, 3, {}}), "?firstPass=true&passLevel=3");
    EXPECT_EQ(QueryString(GetAchievementRewardQuery{-3, ""}), "?configId=-3&target=");
}

TEST(BackendMessages, AreReadWhateverIsMissing) {
    const auto read = [](const char* json) { return ReadMessage<UserRank>(json, BackendJson)->GroupId; };
    EXPECT_EQ(read(R"({"groupId":7})"), 7);
    EXPECT_EQ(read(R"({"groupId":"7","division":null})"), 7);

    const auto change = ReadMessage<UserAssetsChange>(R"({"newCoin":5,"itemChange":{"removeList":[3]}})", BackendJson);
    EXPECT_EQ(change->NewCoin, 5);
    EXPECT_THAT(change->ItemChange->RemoveList, testing::ElementsAre(3));
    EXPECT_FALSE(change->CardChange);
}

TEST(ErrorKinds, SpeakToThePlayerWhenThereIsSomethingToSay) {
    EXPECT_EQ(int(ErrorKind::IAP_ALREADY_PURCHASED), 30001);
    EXPECT_EQ(ErrorHandler::GetErrorMessage(ErrorKind::COIN_NOT_ENOUGH), "所需钱币不足");
    EXPECT_EQ(ErrorHandler::GetErrorMessage(ErrorKind::CARD_EXP_FULL), "");
    EXPECT_EQ(ErrorHandler::GetErrorMessage(ErrorKind(29999)), "");
    EXPECT_EQ(EnumName(ErrorKind(29999)), "29999");
}

}  // namespace backend_messages_test
