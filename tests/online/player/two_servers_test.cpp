#include "engine/files/preferences.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/guide_progress.h"
#include "online/player/mall/iap_manager.h"
#include "online/player/player_fixture.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/story/endless_data_manager.h"
#include "online/player/story/game_map_manager.h"

namespace two_servers_test {

using Key = UserRemoteDataUtils::Key;

// One device plays on two servers. Its player has the number 1 on both.
struct TwoServers : PlayerFixture {
    Scope& StartAt(const TestServer& there) {
        settings = &there == &friends ? std::optional(ServiceSettings::ForServer(friends.Url())) : std::nullopt;
        return Start();
    }

    static RunSave TownOf(const std::string& mayor) {
        RunSave save;
        save.SaveByKey("save.json", "mayor", SavedText(mayor));
        return save;
    }
    std::string Mayor() {
        const auto save = app->Await(app->Need<DataCenter>().LoadSaveAsync(GameSavePathType::Normal));
        return save ? *save->GetDocumentByKey("save.json", "mayor") : "";
    }

    // Changes some data on this device. The server does not have it yet.
    void Leave(Scope& account, const std::string& town, int number) {
        account.Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, number);
        app->Await(app->Need<DataCenter>().WriteSave(GameSavePathType::Normal, TownOf(town), true));
        auto& endless = account.Need<EndlessDataManager>();
        app->Await(endless.Init());
        app->Await(endless.OnFinishLevel({.startTime = number, .killCount = number}));
        auto& loading = app->Need<LoadingManager>();
        loading.SetFreeMapSeed(0, 1, number);
        loading.SetFreeMapRerollTimes(0, 1, number);
    }
    void ExpectLeft(Scope& account, const std::string& town, int number) {
        EXPECT_EQ(account.Need<UserRemoteDataUtils>().GetInt(Key::GAME_WIN_COUNT), number);
        EXPECT_EQ(Mayor(), town);
        auto& endless = account.Need<EndlessDataManager>();
        app->Await(endless.LoadSaveAsync());
        EXPECT_EQ(endless.EndlessLevelData() ? endless.EndlessLevelData()->KillCount : 0, number);
        EXPECT_EQ(app->Need<LoadingManager>().GetFreeMapSeed(0, 1), number);
        EXPECT_EQ(app->Need<LoadingManager>().GetFreeMapRerollTimes(0, 1), number);
    }

    TestServer friends;
};

TEST_F(TwoServers, EachKeepsWhatItsPlayerHas) {
    const std::string pack = tables.Get<IapConfig>().Rows().front().iap_id;
    Scope* account = &StartAt(server);
    EXPECT_TRUE(app->Await(account->Need<IapManager>().Purchase(pack)));
    server.Sql(R"(UPDATE players SET state = json_set(state, '$.assets.UserTreasureBoxes', json('[
        {"Id": "00000000-0000-0000-0000-000000000001", "ItemId": 15, "OpenTime": -1, "SlotIndex": -1, "StarCount": -1}]')))");
    FetchAll();
    auto& boxes = account->Need<TreasureBoxes>();
    EXPECT_TRUE(app->Await(boxes.OpenTreasureBox(boxes.GetBoxToOpenUnasked().value(), OpenTreasureBoxType::Default)));
    Leave(*account, "\"home\"", 5);

    account = &StartAt(friends);
    EXPECT_EQ(account->Need<PlayerProfile>().User()->PlayerId, 1);
    ExpectLeft(*account, "", 0);
    const auto& mall = account->Need<IapManager>();
    EXPECT_FALSE(mall.IsBought(*mall.GetIapConfigByIapId(pack)));
    EXPECT_FALSE(account->Need<TreasureBoxes>().GetUnseenResult());
    Leave(*account, "\"friends\"", 2);

    account = &StartAt(server);
    ExpectLeft(*account, "\"home\"", 5);
    const auto& homesMall = account->Need<IapManager>();
    EXPECT_TRUE(homesMall.IsBought(*homesMall.GetIapConfigByIapId(pack)));
    EXPECT_TRUE(account->Need<TreasureBoxes>().GetUnseenResult());
    ExpectLeft(StartAt(friends), "\"friends\"", 2);
}

TEST_F(TwoServers, TheSameOneAtAnotherAddressIsNoSecond) {
    const TestServer far("0.0.0.0");
    const auto startAt = [&](const char* host) -> Scope& {
        settings = ServiceSettings::ForServer(fmt::format("https://{}:{}", host, far.Port()), far.Pin());
        return Start();
    };
    Leave(startAt("127.0.0.1"), "\"friends\"", 2);
    far.Sql("UPDATE accounts SET created_at = 0");  // The account is too old to be found by the device's id.
    ExpectLeft(startAt("localhost"), "\"friends\"", 2);
    EXPECT_EQ(far.Sql("SELECT count(*) FROM accounts"), "1\n");
}

TEST_F(TwoServers, ATownThatIsBeingSavedStaysWithItsPlayer) {
    StartAt(server);
    auto& runs = app->Need<DataCenter>();
    runs.WriteSave(GameSavePathType::Normal, TownOf("\"home\""), true);
    app->Await(runs.OpenFor("Player_2"));
    EXPECT_EQ(Mayor(), "");
    app->Await(runs.OpenFor("Player_1"));
    EXPECT_EQ(Mayor(), "\"home\"");
}

// Earlier versions stored data without naming its server.
TEST_F(TwoServers, WhatEarlierVersionsLeftIsHomes) {
    {
        Scope& account = StartAt(server);
        app->Await(app->Need<DataCenter>().WriteSave(GameSavePathType::Normal, TownOf("\"old\""), true));
        auto& preferences = account.Need<Preferences>();
        preferences.SetString("REMOTE_VALUE_BACKUP_INT_1", "28|7");
        preferences.SetInt("FREE_MAP_RANDOM_SEED_KEY_0_1", 33);
    }
    app.reset();
    std::filesystem::remove(machine / "player/Save/Owner");
    Scope& account = StartAt(server);
    EXPECT_EQ(account.Need<UserRemoteDataUtils>().GetInt(Key::GAME_WIN_COUNT), 7);
    EXPECT_EQ(Mayor(), "\"old\"");
    EXPECT_EQ(app->Need<LoadingManager>().GetFreeMapSeed(0, 1), 33);
    StartAt(friends);
    EXPECT_EQ(Mayor(), "");
    EXPECT_EQ(app->Need<LoadingManager>().GetFreeMapSeed(0, 1), 0);
}

TEST_F(TwoServers, WhoKnowsTheGameIsNotTaughtItAtAFriends) {
    StartAt(server);
    EXPECT_EQ(GuideProgress(*app), 0);
    StartAt(friends);
    EXPECT_EQ(GuideProgress(*app), 0) << "he has learnt nothing yet";
    StartAt(server);
    SetGuideProgress(*app, GuideDone);

    Scope& account = StartAt(friends);
    EXPECT_EQ(GuideProgress(*app), GuideDone);
    EXPECT_EQ(account.Need<UserRemoteDataUtils>().GetInt(Key::KNOWS_THE_GAME), 1);
    EXPECT_EQ(account.Need<UserRemoteDataUtils>().GetDicInt(Key::ALL_GAME_GUIDE_FINISHING_STATUS, 80), 1);
    EXPECT_EQ(account.Need<GameMapManager>().GetStoryMapUnlockState(0), StoryMapUnlockState::CanPlay);
    app->Need<Preferences>().Erase("REMOTE_VALUE_BACKUP_INT_1");
    server.Wipe();  // The next sign-in at this server creates a new player.
    StartAt(server);
    EXPECT_EQ(GuideProgress(*app), 0);
}

}  // namespace two_servers_test
