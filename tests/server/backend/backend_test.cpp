#include <fmt/format.h>

#include <bit>
#include <climits>
#include <future>
#include <map>

#include "online/backend/test_client.h"
#include "online/payments/payment_messages.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "server/backend/backend_fixture.h"
#include "server/backend/treasure_box_contents.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/account_rows.h"

namespace backend_test {

using enum ErrorKind;

class Backend : public BackendFixture {
protected:
    void Enrich(int coins, int diamonds) const {
        server.Sql(
            fmt::format("UPDATE players SET state = json_set(state, '$.assets.CoinCount', {}, "
                        "'$.assets.DiamondCount', {}) WHERE player = 1",
                        coins, diamonds));
    }
};

TEST_F(Backend, ANewcomerNeedsANameOfHisOwn) {
    const RawClient newcomer = NewGuest();
    EXPECT_EQ(Call(newcomer, UserInfoApi::FetchUserInfo).Error(), int(NO_USER_RECORDS));
    const auto nameOf = [&](std::string name) {
        return Call(newcomer, UserInfoApi::AddUserInfo, {}, {.Name = std::move(name)}).Error();
    };
    for (const char* anns : {"Ann", " Ann ", "aNN", "Ａｎｎ", "Ann\u200B", "A\u2065nn", "Ann\uFFF0", "Ann\uFFFF",
                             "An\x01n", "\u2800Ann", "Ann\U0001D159", "Ann\U000E0FFF"})
        EXPECT_EQ(nameOf(anns), int(USER_NAME_ALREADY_EXIST)) << anns;
    EXPECT_EQ(nameOf("thirteen wide"), int(USER_NAME_LENGTH_LIMIT));
    EXPECT_EQ(nameOf("七个汉字太长了"), int(USER_NAME_LENGTH_LIMIT));
    EXPECT_EQ(nameOf("白痴白痴白痴白痴"), int(USER_NAME_LENGTH_LIMIT)) << "its words are looked at later";
    for (const char* name : {"An Idiot", "An I\u200Bdiot", "", "  ", "\n", "\u200B", "\u3164", "\uFFFF", "\u0410nn",
                             "An\u03BD", "\U0001D400nn"})
        EXPECT_EQ(nameOf(name), int(INVALID_USER_NAME)) << name;
    EXPECT_EQ(newcomer.Request("POST", UserInfoApi::AddUserInfo.path, "{\"name\":\"\xFF\"}").status, 400);
    EXPECT_EQ(nameOf(" 六个汉字正好"), Accepted);
    EXPECT_EQ(Call(newcomer, UserInfoApi::FetchUserInfo).Value().Name, "六个汉字正好");
    for (const char* name : {"Аня GG", "Ann丶", "Ann٥", "Moroni"})
        EXPECT_EQ(Call(NewGuest(), UserInfoApi::AddUserInfo, {}, {.Name = name}).Error(), Accepted) << name;
    EXPECT_EQ(Call(UserInfoApi::ChangeUserName, {}, {"ANN"}).Value().Name, "ANN");
    EXPECT_EQ(nameOf("Bob"), int(DUPLICATE_RECORDS));
    EXPECT_FALSE(Call(newcomer, UserPaymentApi::GetUserAssets).Value().UserCards.empty());
}

TEST_F(Backend, PeopleCanHaveTheirUsualNames) {
    for (const char* name :
         {"Zoë O'Neil", "Adébọ̀wálé", "Nguyễn",   "Ελένη", "Мария",   "Արամ",   "ნინო",   "שָׂרָה",    "محمد",
          "प्रिया",      "ਗੁਰਮੀਤ",     "કિરણ",     "தமிழ்",  "రవి",      "ಕಿರಣ",    "അനിൽ",   "สมชาย",  "ແກ້ວ",
          "မို့",          "តារា",      "བསོད",      "አበበ",   "민준",    "ひろし", "カズ",   "王小明", "ᏣᎳᎩ",
          "ᠪᠠᠲᠤ",       "Ann 🇩🇪",    "👍🏽", "ဝေဝေ",  "DJสมชาย", "DJרון",  "Tom小王"})
        EXPECT_EQ(Call(UserInfoApi::ChangeUserName, {}, {name}).Value().Name, name);

    const std::pair<const char*, const char*> stored[] = {{"مه\u200Cسا", "مهسا"},
                                                          {"ශ්\u200Dරී", "ශ්රී"},
                                                          {"❤\uFE0F", "❤"},
                                                          {"山田\u3000花子", "山田 花子"},
                                                          {"রা\u09DFহান", "রা\u09AF\u09BCহান"},
                                                          {"Jose\u0301", "José"}};
    for (const auto& [sent, name] : stored) EXPECT_EQ(Call(UserInfoApi::ChangeUserName, {}, {sent}).Value().Name, name);
    EXPECT_EQ(Call(NewGuest(), UserInfoApi::AddUserInfo, {}, {.Name = "José"}).Error(), int(USER_NAME_ALREADY_EXIST));

    server.Sql("UPDATE players SET name = 'Jose\u0301'");  // As earlier versions stored it.
    EXPECT_EQ(Call(NewGuest(), UserInfoApi::AddUserInfo, {}, {.Name = "Jose\u0301"}).Error(),
              int(USER_NAME_ALREADY_EXIST));
}

TEST_F(Backend, StarsReplaceBadWords) {
    const SensitiveWordResult result = Call(GameApi::ReplaceSensitiveWords, {"白痴! An iDiOt白痴."}).Value();
    EXPECT_TRUE(result.NeedReplace);
    EXPECT_EQ(result.Text, "**! An *******.");
    const AddUserInfoArg rude{.Name = "Bob", .Signature = "Ann is an idiot"};
    EXPECT_EQ(Call(NewGuest(), UserInfoApi::AddUserInfo, {}, rude).Value().Signature, "Ann is an *****");
    const ChangeSignatureReply turned = Call(UserInfoApi::ChangeSignature, {}, {"Line\nof \u202Enna\x01"}).Value();
    EXPECT_EQ(turned.Signature, "Line\nof nna");
    EXPECT_FALSE(turned.Senstive) << "no word was replaced";
    EXPECT_TRUE(Call(UserInfoApi::ChangeSignature, {}, {"idiot"}).Value().Senstive);
}

TEST_F(Backend, AMatchIsPaidOnceHoweverOftenItIsSent) {
    GameEndMessage match = WonMatch();
    const OnGameEndReply first = Send(client, match).Value();
    EXPECT_GT(first.ScoreTotal, 0);
    EXPECT_TRUE(first.DifficultyLevelChange);
    const UserAssets paid = Assets();
    EXPECT_GT(paid.CoinCount, 0);
    ASSERT_EQ(paid.UserTreasureBoxes.size(), 1u);
    EXPECT_EQ(paid.UserTreasureBoxes[0].ItemId, tables.GetParameters().FIRST_GAME_TREASURE_BOX_ID);
    EXPECT_EQ(paid.TicketCount, tables.GetParameters().MAX_TICKET_COUNT - 1);

    server.clock.Advance(std::chrono::hours(1));
    match.TimeStamp = Now();
    EXPECT_EQ(Send(client, match).Value().ScoreTotal, first.ScoreTotal);
    EXPECT_EQ(Assets().CoinCount, paid.CoinCount);
    EXPECT_EQ(Assets().UserTreasureBoxes.size(), 1u);

    const EndlessGameEndMessage run{.TimeStamp = Now(), .KillCount = 4000, .GameStartTime = match.GameStartTime};
    const auto sendRun = [&] { return Call(GameApi::OnEndlessGameEnd, Seal(PackMessage(run))).Value().ScoreTotal; };
    const int runScore = sendRun();
    const int coins = Assets().CoinCount;
    EXPECT_GT(coins, paid.CoinCount);
    EXPECT_EQ(sendRun(), runScore);
    EXPECT_EQ(Assets().CoinCount, coins);
}

TEST_F(Backend, AVeryLongEndlessRunIsPaidAsTheLongestThatCounts) {
    for (const int kills : {10'000'000, INT_MAX}) {
        const EndlessGameEndMessage run{.TimeStamp = Now(), .KillCount = kills, .GameStartTime = kills};
        const OnGameEndReply reply = Call(GameApi::OnEndlessGameEnd, Seal(PackMessage(run))).Value();
        EXPECT_FALSE(reply.GeneralReward.value().ItemList.empty());
        EXPECT_EQ(server.Sql("SELECT score FROM endless_ranks"), "10000000\n");
    }
}

// The game keeps the refused results and sends them again later.
TEST_F(Backend, ResultsThatComeTooFastArePutOff) {
    GameEndMessage match;
    const auto errorOf = [&](const RawClient& player, int number) {
        match.TimeStamp = Now();
        match.GameStartTime = number;
        return Send(player, match).Error();
    };
    for (int number = 1; number <= 100; ++number) ASSERT_EQ(errorOf(client, number), Accepted) << number;
    EXPECT_EQ(errorOf(client, 101), int(NOT_READY_FOR_CLAIM));
    EXPECT_EQ(errorOf(client, 100), Accepted) << "it is known";
    EXPECT_EQ(errorOf(NewPlayer("Bob"), 101), Accepted);
    server.clock.Advance(std::chrono::minutes(1));
    EXPECT_EQ(errorOf(client, 101), Accepted);
    EXPECT_EQ(errorOf(client, 102), int(NOT_READY_FOR_CLAIM));
}

TEST_F(Backend, DetailsThatNoMatchHasAreNotKept) {
    GameEndMessage match = WonMatch();
    for (const std::string& details : {std::string(2000, '"'), std::string(2000, '\x01')}) {
        ++match.GameStartTime;
        match.DynamicInfo = details;
        EXPECT_GT(Send(client, match).Value().ScoreTotal, 0);
    }
    const auto histories = *Call(UserInfoApi::FetchUserInfo).Value().Histories;
    EXPECT_EQ(histories.at(0).DynamicInfo, "");
    EXPECT_EQ(histories.at(1).DynamicInfo, std::string(2000, '"'));
    EXPECT_EQ(Call(UserCustomDataApi::SetUserStringData, {std::string(12'000, '\x01')}).status, 400);
}

TEST_F(Backend, TheRanksShowAPlayerAsHeIsNow) {
    Send(client, WonMatch());
    Call(UserInfoApi::ChangeSignature, {}, {"Tea?"});
    Call(UserInfoApi::ChangeUserIcon, {}, {3});
    const UserInfo shown = *Call(DivisionApi::GetTotalRankTop50).Value().UserList.at(0).UserInfo;
    EXPECT_EQ(WriteJson(shown), WriteJson(UserInfo{1, "Ann", "Tea?", 3}));
}

// Only wins at the highest open level open the next one.
TEST_F(Backend, AWinWithOthersCountsTowardsTheNextStep) {
    GameEndMessage match = WonMatch();
    match.MapType = GameMapType::OnlineMap;
    EXPECT_TRUE(Send(client, match).Value().DifficultyLevelChange);
    ++match.GameStartTime;
    EXPECT_FALSE(Send(client, match).Value().DifficultyLevelChange);
}

TEST_F(Backend, AScoreCountsTheRulesThatHeldInTheMatch) {
    OpenDifficulties("[0, 0, 0]");
    GameEndMessage match = WonMatch();
    match.Difficulty = 2;
    const auto countRules = [&] {
        const std::vector<ScoreUnit> lines = Send(client, match).Value().Scores;
        return std::ranges::count_if(lines, [](const ScoreUnit& line) { return line.Key.starts_with("selection_"); });
    };
    EXPECT_EQ(countRules(), 3);
    match.MapType = GameMapType::OnlineMap;
    ++match.GameStartTime;
    EXPECT_EQ(countRules(), 2) << "enemies smell no want there";
}

TEST_F(Backend, AMatchScoresNoMoreThanItsPlayersOwnDifficulty) {
    OpenDifficulties("[2, 1]");
    GameEndMessage match = WonMatch();
    const auto scoreAt = [&](int difficulty, int level) {
        ++match.GameStartTime;
        match.Difficulty = difficulty;
        match.DifficultyLevel = level;
        return Send(client, match).Value().ScoreTotal;
    };
    const int easy = scoreAt(0, 1), hardest = scoreAt(1, 1);
    EXPECT_LT(easy, hardest);
    EXPECT_EQ(scoreAt(1, 2), hardest);
    EXPECT_EQ(scoreAt(3, 9'999), hardest);
    match.MapType = GameMapType::OnlineMap;
    EXPECT_EQ(scoreAt(3, 9'999), hardest);
}

TEST_F(Backend, ForgedCountsNeitherOverflowNorTakeProgressBack) {
    GameEndMessage match = WonMatch();
    match.AchievementRecords = {{"enemy_kill", "enemy_0", INT_MAX},
                                {"enemy_kill", "enemy_0", INT_MAX},
                                {"enemy_kill", "enemy_0", INT_MIN},
                                {"enemy_kill", "nobody", 1},
                                {"nothing", "enemy_0", 1}};
    const auto changes = Send(client, match).Value().AchievementChange;
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_EQ(changes[0].Progress, INT_MAX);
}

TEST_F(Backend, StoryMapsArePaidAsOneLeadsToAnother) {
    const auto claim = [&](int map) {
        return Call(GameApi::ClaimStoryMapRewardWithoutScore, {.storyMapId = map}).Error();
    };
    EXPECT_EQ(claim(8), int(NOT_READY_FOR_CLAIM));
    EXPECT_EQ(claim(1), int(NOT_READY_FOR_CLAIM));
    for (const int map : {0, 1, 3, 4, 2, 6, 7, 8, 5}) EXPECT_EQ(claim(map), Accepted) << map;
    EXPECT_EQ(claim(8), int(REWARD_CLAIMED));
    EXPECT_EQ(claim(9), int(NO_STORY_MAP_CONFIG));
}

TEST_F(Backend, AMatchIsPaidThoughTheClockWasSetBackMeanwhile) {
    GameEndMessage match = WonMatch();
    server.clock.Advance(-std::chrono::hours(8));
    match.TimeStamp = Now();
    EXPECT_GT(Send(client, match).Value().ScoreTotal, 0);
}

// The menu's guide shows new players how to open this box.
TEST_F(Backend, TheFirstWinBringsItsBoxOnAnyMap) {
    GameEndMessage story = WonMatch();
    story.MapType = GameMapType::StoryMap;
    story.TypedMapId = 0;
    Send(client, story);
    EXPECT_EQ(Assets().UserTreasureBoxes.at(0).ItemId, tables.GetParameters().FIRST_GAME_TREASURE_BOX_ID);
    EXPECT_EQ(Call(GameApi::ClaimStoryMapRewardWithoutScore, {.storyMapId = 0}).Error(), int(REWARD_CLAIMED));
    const int diamonds = Assets().DiamondCount;
    EXPECT_GT(diamonds, 0);
    ++story.GameStartTime;
    Send(client, story);
    EXPECT_EQ(Assets().DiamondCount, diamonds) << "the map is paid once";
    EXPECT_EQ(Assets().UserTreasureBoxes.size(), 1u);
}

TEST_F(Backend, RecordsThatNoMatchGivesAreRefused) {
    const auto errorOf = [&](auto spoil) {
        GameEndMessage match = WonMatch();
        spoil(match);
        return Send(client, match).Error();
    };
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.KillCount = -1; }), int(WRONG_GAME_SCORE));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.KillCount = 500'001; }), int(WRONG_GAME_SCORE));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.GameTime = INFINITY; }), int(WRONG_GAME_SCORE));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.TimeStamp -= 3600; }), int(MESSAGE_INVALID));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.TimeStamp = INT64_MIN; }), int(MESSAGE_INVALID));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.MapType = GameMapType(77); }), int(WRONG_GAME_SCORE));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.DynamicInfo = "\xFF"; }), int(BAD_MESSAGE_FORMAT));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.DifficultyLevel = 99; }), int(NO_DIFFICULTY_CONFIG));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.MapId = 999; }), int(NO_MAP_CONFIG));
    EXPECT_EQ(errorOf([](GameEndMessage& match) { match.Difficulty = 99; }), int(NO_DIFFICULTY_CONFIG));
    GameEndQuery forged = Seal(PackMessage(WonMatch()));
    forged.hash->front() ^= 1;
    EXPECT_EQ(Call(GameApi::OnGameEnd, forged).Error(), int(HASH_VERIFY_FAILED));
    EXPECT_EQ(Assets().CoinCount, 0);
}

TEST_F(Backend, TwentyPurchasesAtOnceSpendNoMoreThanThereIs) {
    Enrich(0, 45);
    std::vector<std::future<int>> taps;
    for (int tap = 0; tap < 20; ++tap) {
        taps.push_back(std::async(std::launch::async, [&] {
            return Call(UserPaymentApi::BuyCommodity, {.commodityId = 0, .payType = 1}).Error();
        }));
    }
    int bought = 0;
    for (auto& tap : taps) bought += tap.get() == Accepted;
    EXPECT_EQ(bought, 4);
    EXPECT_EQ(Assets().DiamondCount, 5);
    EXPECT_EQ(Call(UserPaymentApi::BuyCommodity, {.commodityId = 0, .payType = 0}).Error(), int(WRONG_PAYMENT_OPTION));
    EXPECT_EQ(Call(UserPaymentApi::UseItems, {}, {{.Id = 5, .Count = -3}}).Error(), int(INVALID_ARGUMENT));
}

TEST_F(Backend, NobodyBuysBoxesThatHeDoesNotOpen) {
    Enrich(10'000, 0);
    const auto buy = [&] { return Call(UserPaymentApi::BuyCommodity, {.commodityId = 3, .payType = 0}).Error(); };
    EXPECT_EQ(buy(), Accepted);
    server.Sql(
        "WITH RECURSIVE box(number) AS (SELECT 1 UNION ALL SELECT number + 1 FROM box WHERE number < 500) "
        "UPDATE players SET state = json_set(state, '$.assets.UserTreasureBoxes', "
        "(SELECT json_group_array(json('{}')) FROM box))");
    EXPECT_EQ(buy(), int(TREASURE_BOX_NOT_UNLOCK));
    EXPECT_EQ(Assets().CoinCount, 9'100);
}

TEST_F(Backend, ABoxOpensWhenItsTimeHasCome) {
    Send(client, WonMatch());
    const Guid box = Assets().UserTreasureBoxes.at(0).Id;
    const auto open = [&](const RawClient& player) {
        return Call(player, UserPaymentApi::OpenTreasureBox, {}, {.Id = box});
    };
    EXPECT_EQ(open(client).Error(), int(TREASURE_BOX_NOT_UNLOCK));
    EXPECT_EQ(Call(UserPaymentApi::UnlockTreasureBox, {.id = box}).Value(), Now());
    EXPECT_EQ(open(client).Error(), int(TREASURE_BOX_NOT_TIME_YET));
    server.clock.Advance(std::chrono::seconds(10));
    EXPECT_EQ(open(NewPlayer("Bob")).Error(), int(ITEM_NOT_ENOUGH));
    const auto opened = open(client).Value();
    EXPECT_FALSE(opened.RewardList.empty());
    const auto toldAgain = open(client).Value();  // The first answer may have been lost.
    EXPECT_EQ(WriteJson(toldAgain.RewardList), WriteJson(opened.RewardList));
    EXPECT_EQ(toldAgain.AssetsChange->NewCoin, opened.AssetsChange->NewCoin) << "but granted once";
    EXPECT_TRUE(Assets().UserTreasureBoxes.empty());
}

TEST(TreasureBox, HoldsAsManyOfEachFixedCardAsItsRowSays) {
    const Configurator noTables;
    UserAssets assets;
    Random random;
    const TreasureBoxConfig box{
        .box_type = TreasureBoxType::FixedCardAndCount, .fixed_card_pool = {7, 8}, .fixed_card_count_list = {4, 2}};
    EXPECT_EQ(WriteJson(DrawTreasureBox(noTables, box, AssetBook(noTables, assets, 0), random)),
              R"([{"Id":7,"Count":4},{"Id":8,"Count":2}])");
}

// Two cards of each quality still need copies. The others need none.
TEST_F(Backend, CopiesWithoutUseComeLast) {
    std::map<ItemQuality, std::vector<int>> needy;
    std::vector<UserCard> cards;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (!item.IsCard()) continue;
        const bool needsCopies = needy[item.quality].size() < 2;
        if (needsCopies) needy[item.quality].push_back(item.id);
        cards.push_back({.CardId = item.id, .CardExp = needsCopies ? 0 : 10'000});
        if (!needsCopies && item.id % 2 == 0) cards.back() = {.CardId = item.id, .CardLevel = 7};
    }
    const auto own = [&] {
        server.Sql(fmt::format("UPDATE players SET state = json_set(state, '$.assets.UserCards', json('{}'))",
                               WriteJson(cards)));
    };
    const auto isNeedy = [&](int item) {
        return std::ranges::count(needy[tables.Get<ItemConfig>().At(item)->quality], item) == 1;
    };
    const auto offers = [&] {
        return Call(UserPaymentApi::FetchCommodityList, {.timeZoneOffset = 0}).Value().DailyStoreItems;
    };
    own();
    for (const UserDailyStoreItem& offer : offers()) EXPECT_TRUE(isNeedy(offer.ItemId)) << offer.ItemId;
    for (int box = 1; box <= 5; ++box) {
        const Guid id = {{uint8_t(box)}};
        server.Sql(fmt::format("UPDATE players SET state = json_set(state, '$.assets.UserTreasureBoxes', json('{}'))",
                               WriteJson(std::vector{UserTreasureBox{.Id = id, .ItemId = 15}})));
        for (const RewardItemData& reward : Call(UserPaymentApi::OpenTreasureBox, {}, {.Id = id}).Value().RewardList)
            EXPECT_TRUE(reward.Id == int(MoneyType::Coin) || isNeedy(reward.Id)) << reward.Id;
    }

    for (UserCard& card : cards) card.CardExp = 10'000;
    own();
    server.clock.Advance(std::chrono::hours(24));
    EXPECT_EQ(offers().size(), tables.Get<DailyStoreConfig>().Rows().size()) << "where no card needs any";
}

TEST_F(Backend, ADayIsAttendedOnceAndAClockSetBackGainsNothing) {
    const auto attend = [&](int zone) {
        return Call(UserAttendanceApi::GetUserAttendanceRecord, {.timeZoneOffset = zone}).Value().LoginStatus;
    };
    EXPECT_EQ(attend(0), 1);
    EXPECT_EQ(attend(0), 1);
    EXPECT_EQ(Call(UserAttendanceApi::TakeAttendance, {.dayIndex = 0}).Error(), Accepted);
    EXPECT_EQ(Call(UserAttendanceApi::TakeAttendance, {.dayIndex = 0}).Error(), int(ALREADY_TOOK_ATTENDANCE));
    EXPECT_EQ(Call(UserAttendanceApi::TakeAttendance, {.dayIndex = 1}).Error(), int(NOT_READY_FOR_CLAIM));
    server.clock.Advance(std::chrono::hours(24));
    EXPECT_EQ(attend(0), 3);
    EXPECT_EQ(attend(-12 * 3600), 3);
    EXPECT_EQ(attend(0), 3);
}

TEST_F(Backend, AClockThatWasAheadLocksNothing) {
    constexpr std::chrono::hours Day(24), FarAhead = 20 * Day;
    const auto attendedDays = [&] {
        const UserAttendance record = Call(UserAttendanceApi::GetUserAttendanceRecord, {.timeZoneOffset = 0}).Value();
        return std::popcount(unsigned(record.LoginStatus));
    };
    const auto takeFreeOffer = [&] {
        for (const auto& offer :
             Call(UserPaymentApi::FetchCommodityList, {.timeZoneOffset = 0}).Value().DailyStoreItems)
            if (offer.Price == 0) return Call(UserPaymentApi::BuyDailyStoreItem, {.itemId = offer.ItemId}).Error();
        return 0;
    };
    const auto seasonPass = [&] { return *Call(UserBattlePassApi::FetchBattlePassInfo).Value().BattlePass; };
    Call(UserPaymentApi::FakePurchase, {.iapId = "com.pandrel.vellaro.battlepass0"});
    Send(client, WonMatch());
    const Guid box = Assets().UserTreasureBoxes.at(0).Id;

    server.clock.Advance(FarAhead);
    Call(UserPaymentApi::UnlockTreasureBox, {.id = box});
    takeFreeOffer();
    const int attended = attendedDays();
    EXPECT_EQ(seasonPass().SuperPassLevel, 0);
    server.clock.Advance(-FarAhead);
    EXPECT_EQ(seasonPass().SuperPassLevel, 1);
    for (int day = 1; day <= 3; ++day) {
        server.clock.Advance(Day);
        EXPECT_EQ(attendedDays(), attended + day);
        EXPECT_EQ(takeFreeOffer(), Accepted);
    }
    EXPECT_EQ(Call(UserPaymentApi::OpenTreasureBox, {}, {.Id = box}).Error(), Accepted);
}

// The clock is set back by two seasons, then set right. The player still has his pass.
TEST_F(Backend, ASeasonsPassOutlivesWrongDates) {
    constexpr std::chrono::hours Season(30 * 24);
    const auto pass = [&] { return *Call(UserBattlePassApi::FetchBattlePassInfo).Value().BattlePass; };
    Call(UserPaymentApi::FakePurchase, {.iapId = "com.pandrel.vellaro.battlepass0"});
    const int id = pass().PassId;
    for (int wrong = 0; wrong < 2; ++wrong) {
        server.clock.Advance(-Season);
        EXPECT_EQ(pass().SuperPassLevel, 0);
    }
    server.clock.Advance(2 * Season);
    EXPECT_EQ(pass().PassId, id);
    EXPECT_EQ(pass().SuperPassLevel, 1);
}

// Earlier versions of the server saved only one former pass.
TEST_F(Backend, ASeasonsPassOutlivesAnEarlierServer) {
    Call(UserPaymentApi::FakePurchase, {.iapId = "com.pandrel.vellaro.battlepass0"});
    server.Sql(
        "UPDATE players SET state = json_set(json_remove(state, '$.otherPasses'), "
        "'$.formerSeason', state ->> '$.season', '$.formerPass', json_extract(state, '$.seasonPass'), "
        "'$.season', (state ->> '$.season') + 1, '$.seasonPass.SuperPassLevel', 0)");
    EXPECT_EQ(Call(UserBattlePassApi::FetchBattlePassInfo).Value().BattlePass->SuperPassLevel, 1);
}

// A clock that is ahead for a moment ends the season early, but pays nothing twice.
TEST_F(Backend, WhatASeasonsPassHasLeftComesOnceByLetter) {
    const std::chrono::seconds untilTheNext(GetBattlePassSeason(tables, Now()).end - Now());
    const auto pass = [&] { return *Call(UserBattlePassApi::FetchBattlePassInfo).Value().BattlePass; };
    const auto claim = [&](int level) {
        return Call(UserBattlePassApi::ClaimBattlePassRewards,
                    {.firstPass = false, .passLevel = level, .superPassLevel = 0})
            .Error();
    };
    const auto letters = [&] { return server.Sql("SELECT letter ->> '$.items' FROM mails ORDER BY rowid"); };
    const std::string welcome = letters();
    const std::vector<const BattlePassConfig*> levels = GetBattlePassConfig(tables, pass().PassId);
    server.Sql(fmt::format("UPDATE players SET state = json_set(state, '$.seasonPass.Exp', {})", levels.at(2)->exp));
    EXPECT_EQ(claim(0), Accepted);
    const std::string left =
        fmt::format(R"([{{"item":{},"count":{}}},{{"item":{},"count":{}}}])", levels[1]->item_list[0],
                    levels[1]->count_list[0], levels[2]->item_list[0], levels[2]->count_list[0]);
    const PaymentService::PurchaseRequest order{client.Call(PaymentService::ListSKU).Value().Skus.at(0).Id, 1};
    for (const int direction : {1, -1, 1}) {
        server.clock.Advance(direction * untilTheNext);
        EXPECT_EQ(client.Call(PaymentService::Purchase, order).status, 200) << "only looks at what he has";
        pass();
        EXPECT_EQ(letters(), welcome + left + "\n");
        EXPECT_NE(claim(1), Accepted);
    }
}

TEST_F(Backend, AnOfferKeepsItsPriceUntilTheNextOnesAreListed) {
    const auto offers = Call(UserPaymentApi::FetchCommodityList, {.timeZoneOffset = 0}).Value().DailyStoreItems;
    const auto free = std::ranges::find(offers, 0, &UserDailyStoreItem::Price);
    server.clock.Advance(std::chrono::hours(24));
    EXPECT_EQ(Call(UserPaymentApi::BuyDailyStoreItem, {.itemId = free->ItemId}).Value().AssetsChange->NewCoin, 0);
    EXPECT_EQ(Call(UserPaymentApi::BuyDailyStoreItem, {.itemId = free->ItemId}).Error(), int(REPEAT_BUYING));
}

TEST_F(Backend, AnAccountIsSettledOnceForEachPeriodItPlayed) {
    Send(client, WonMatch());
    EXPECT_FALSE(Call(DivisionApi::CheckDivisionReward).Value().NotifyDivisionChange);
    const int coins = Assets().CoinCount;
    server.clock.Advance(std::chrono::hours(48));
    EXPECT_EQ(NewClient().Request("GET", RefreshDivisionScoreApi::RefreshDivision.path).status, 200);
    EXPECT_GT(Assets().CoinCount, coins);
    const int settled = Assets().CoinCount;
    const CheckDivisionRewardResponse news = Call(DivisionApi::CheckDivisionReward).Value();
    EXPECT_TRUE(news.NotifyDivisionChange && news.HaveReward);
    EXPECT_EQ(news.LastDivisionRank, 0);
    EXPECT_EQ(Assets().CoinCount, settled);
    EXPECT_GT(Call(DivisionApi::GetUserDivisionInfo).Value().DivisionScore, 0);
    EXPECT_TRUE(Call(DivisionApi::CheckDivisionReward).Value().HaveReward) << "the first answer may have been lost";
    const int64_t periodEnd = GetNextDivisionSettlement(server.clock.UtcNow().UnixSeconds());
    const int noted = int(UserRemoteDataUtils::Key::LAST_SEEN_SETTLEMENT);
    Call(UserCustomDataApi::SetUserIntData, {.userData = fmt::format("{}|{}", noted, periodEnd / 86'400)});
    EXPECT_FALSE(Call(DivisionApi::CheckDivisionReward).Value().NotifyDivisionChange);
}

// DivisionRankLine has one row for each place in a group.
TEST_F(Backend, AGroupHasNoMorePlayersThanItsTableHasPlaces) {
    const size_t places = tables.Get<DivisionRankLine>().Rows().size();
    server.RestartWithTestCalls();
    Call(TestApi::MakeFakeUserData, {}, {.StartId = 2, .EndId = int(places) + 3});
    Call(TestApi::MakeFakeRankData);
    Call(TestApi::MakeFakeRankData);
    EXPECT_EQ(server.Sql("SELECT group_id, count(*) FROM ranks GROUP BY group_id"), fmt::format("0|{}\n1|3\n", places));
    EXPECT_EQ(Call(DivisionApi::GetUserDivisionGroup).Value().UserList.size(), places);
    EXPECT_EQ(Call(DivisionApi::GetUserRankInfo).Value().UserRank->GroupId, 0);
}

TEST_F(Backend, ACardTakesItsCopiesAndCoins) {
    Enrich(100'000, 0);
    const UserCard card = Assets().UserCards.at(0);
    EXPECT_EQ(Call(UserCardApi::UpgradeCard, {.cardId = card.CardId}).Error(), int(EXP_NOT_ENOUGH));
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.UserCards[0].CardExp', 1000) WHERE player = 1");
    const UpgradeCardReply upgraded = Call(UserCardApi::UpgradeCard, {.cardId = card.CardId, .oneKey = true}).Value();
    EXPECT_GT(upgraded.CardChange->ModifyList.at(0).CardLevel, 1);
    EXPECT_LT(upgraded.NewCoinCount, 100'000);
    EXPECT_EQ(Call(UserCardApi::UpgradeCard, {.cardId = 999}).Error(), int(INVALID_ARGUMENT));
}

TEST_F(Backend, TheFirstDayHasItsPoolOfCardsLikeAnyOther) {
    EXPECT_EQ(Call(client, UserCardApi::GetDailyCardPool, {0}).Value().size(), 4u);
}

TEST_F(Backend, TestCallsAreAnsweredOnlyWhereTheyAreAllowed) {
    EXPECT_EQ(Call(TestApi::MakeFakeUserAssets).status, 404);
    server.RestartWithTestCalls();
    EXPECT_TRUE(Call(TestApi::MakeFakeUserAssets).Value());
    EXPECT_GT(Assets().DiamondCount, 1000);

    EXPECT_TRUE(Call(TestApi::MakeFakeUserData, {}, {.StartId = 50, .EndId = 52}).Value());
    EXPECT_TRUE(Call(TestApi::SetUserHeroes, {.playerId = 51}, {0, 2}).Value());
    const int box = tables.GetParameters().EXPLORE_EVENT_QUALITY_BOX_LIST.at(0);
    EXPECT_EQ(Call(TestApi::AddTreasureBox, {.playerId = 51, .itemId = box, .starCount = 3}).Value().StarCount, 3);
    EXPECT_EQ(server.Sql("SELECT json_extract(state, '$.assets.Heroes'), json_array_length(state, "
                         "'$.assets.UserTreasureBoxes') FROM players WHERE player = 51"),
              "[0,2]|1\n");
    Call(TestApi::MakeFakeRankData);
    EXPECT_EQ(Call(DivisionApi::GetTotalRankTop50).Value().UserList.size(), 4u);
    EXPECT_EQ(Call(DivisionApi::GetUserDivisionGroup).Value().UserList.size(), 4u);

    const std::string query = Call(TestApi::MakeFakeGameEndMessage, {.content = R"({"KillCount":7})"}).Value();
    EXPECT_EQ(client.Request("POST", std::string(GameApi::OnGameEnd.path) + query).status, 200);
    EXPECT_EQ(Call(TestApi::CacheGetTest).Error(), int(NO_ROOM));
}

}  // namespace backend_test
