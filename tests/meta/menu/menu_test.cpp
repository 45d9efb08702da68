#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "engine/ui/controls/button.h"
#include "meta/game_at_the_menu.h"
#include "meta/menu/menu_visit.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/story/normal_map_level.h"
#include "server/test_server.h"
#include "sim/core/consts.h"
#include "support/allocation_counter.h"
#include "support/expected_log.h"
#include "view/ui/framework/screens/unasked_screens.h"
#include "view/ui/widgets/menu_events.h"

namespace menu_test {

using Key = UserRemoteDataUtils::Key;

struct Menu : testing::Test, GameAtTheMenu {
    EUIViewManager& Views() { return app.Need<EUIViewManager>(); }
    std::string OpenPage() { return Views().GetTopPanel() ? Views().GetTopPanel()->Key : ""; }
    std::vector<std::string> Signs() {
        std::vector<std::string> shown;
        for (const Ref<Object>& sign : Named("signs").Children()) {
            if (sign->IsActive()) shown.push_back(sign->name);
        }
        return shown;
    }
    void ReturnToMenu() {
        app.Need<Scenes>().Load(MenuSceneName);
        Frame();
    }
};

TEST_F(Menu, TakesTapsAtOnceAndAllocatesNothingAtRest) {
    ReturnToMenu();
    Wait(0.3);
    Tap("main/start");
    Frame();
    EXPECT_EQ(OpenPage(), "game_mode_selection_panel");
    Wait(0.5);
    Tap("sheet/close");
    Wait(2);
    EXPECT_EQ(OpenPage(), "");
    Await(app.Need<Workers>().RunLong([] {}));  // Ends after the page has read what is saved.
    const AllocationCounter allocations;
    Frames(100);
    EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(Menu, HasTheSignsOfWhatHasOpened) {
    auto& remote = app.Need<UserRemoteDataUtils>();
    EXPECT_THAT(Signs(), testing::ElementsAre("home", "settings")) << "a new player's";
    MenuBus(app).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Achievement});
    EXPECT_EQ(OpenPage(), "");
    EXPECT_EQ(Hint(), "Wins still needed for Feats: 1");
    remote.SetDicInt(Key::FUNCTION_UNLOCK, 2, 1);
    ReturnToMenu();
    EXPECT_THAT(Signs(), testing::ElementsAre("home", "achievements", "settings"));
}

TEST_F(Menu, LeadsBackToItsMainPageFromEveryOther) {
    for (const char* way : {"main/start", "ways/story", "ways/endless", "signs/settings"}) {
        SCOPED_TRACE(way);
        ASSERT_TRUE(IsThere(way));
        TapTwice(way);
        Wait(0.5);
        ASSERT_NE(OpenPage(), "");
        EXPECT_EQ(Named<CanvasGroup>("menu/main").blocksRaycasts, false);
        Tap("signs/home");
        Wait(0.5);
        EXPECT_EQ(OpenPage(), "");
        EXPECT_EQ(Named<CanvasGroup>("menu/main").alpha, 1);
    }
}

// The player has unlocked all pages that this test opens.
TEST_F(Menu, LetsThePlayerInAndOutWhileTheServerIsSilent) {
    TestServer server;
    SignIn(server.Url());
    Account().Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 3);
    ReturnToMenu();
    ASSERT_TRUE(WaitFor([this] { return app.Need<Scenes>().Find<MenuVisit>()->IsAccountFresh(); }));
    Account().Need<AccountLevel>().SetLevelInfo({.Level = 5});
    for (const bool isSilent : {true, false}) {
        isSilent ? server.Stop() : server.Start();
        for (const char* way : {"signs/mall", "signs/cards", "signs/achievements", "signs/settings", "daily/attendance",
                                "daily/tasks", "daily/pass", "daily/mail", "daily/help", "profile/levels",
                                "division/help", "ways/story", "ways/endless", "main/start"}) {
            SCOPED_TRACE(way);
            ASSERT_TRUE(WaitFor([&] { return !Views().IsWaiting() && !Views().HasOpenViewOrPanel(); }));
            Tap(way);
            Wait(0.6);
            const Ref<EUIBaseView> page = Views().GetFrontScreen();
            ASSERT_TRUE(page);
            page->Close();
            Wait(0.3);
        }
    }
}

TEST_F(Menu, KeepsAPageForWhoHasItsLevel) {
    const_cast<Parameters&>(app.Need<Configurator>().GetParameters()).COO_ROOM_UNLOCK_LEVEL = 2;
    auto& account = app.Get<AccountLevel>();
    for (const auto& [level, page] : {std::pair(1, ""), {2, "endless_panel"}}) {
        account.SetLevelInfo({.Level = level});
        Frame();
        EXPECT_EQ(IsThere("ways/endless/lock"), level < 2);
        Tap("ways/endless");
        Wait(0.5);
        EXPECT_EQ(OpenPage(), page);
    }
}

TEST_F(Menu, WhatOpensByItselfWaitsForTheMainPage) {
    Tap("signs/settings");
    Wait(0.5);
    app.Get<UnaskedScreens>().Add([this] { return Views().ShowUIPanel<EUIBaseView>("story_map_panel"); });
    Wait(1);
    EXPECT_EQ(OpenPage(), "system_settings_panel");
    Tap("signs/home");
    Wait(1);
    EXPECT_EQ(OpenPage(), "story_map_panel");
}

TEST_F(Menu, LeavesForOneMatchOnly) {
    auto& loading = app.Need<LoadingManager>();
    LoadNormalMapLevel(PlayerScope(app), 0, 0);
    const int games = app.Need<UserRemoteDataUtils>().GetInt(Key::GAME_COUNT);
    loading.SetSceneGameData({.MapType = GameMapType::EndlessMap, .MapId = 7});
    loading.LoadGameScene(GameSavePathType::Endless, LoadSceneArg{{5}});
    LoadNormalMapLevel(PlayerScope(app), 0, 0);
    EXPECT_EQ(loading.CurrentMapType(), GameMapType::FreeMap);
    EXPECT_EQ(loading.GameSavePathType(), GameSavePathType::Normal);
    EXPECT_EQ(app.Need<UserRemoteDataUtils>().GetInt(Key::GAME_COUNT), games);
    PassLoadingScene();
    EXPECT_EQ(SceneName(), MatchSceneName);
}

// A refused box or an unreadable result must not keep the other boxes closed.
TEST_F(Menu, OpensBoxesThatLieInNoSlot) {
    TestServer server;
    SignIn(server.Url());
    server.Sql(R"(UPDATE players SET state = json_set(state, '$.assets.UserTreasureBoxes', json('[
        {"Id": "00000000-0000-0000-0000-000000000001", "ItemId": 0, "OpenTime": -1, "SlotIndex": -1, "StarCount": -1},
        {"Id": "00000000-0000-0000-0000-000000000002", "ItemId": 15, "OpenTime": -1, "SlotIndex": -1, "StarCount": -1}]')))");
    const std::string result =
        fmt::format("{}_{}", Consts::OpenTreasureBoxCacheKey, Account().Need<PlayerProfile>().User()->PlayerId);
    app.Need<Preferences>().SetString(result, R"({"Quality": 1, "ItemList": [{"Id")");
    const ExpectedLog damage("What a box has brought cannot be read");
    auto& assets = Account().Need<GamePaymentManager>();
    ASSERT_TRUE(Await(assets.FetchUserAssets()));
    ASSERT_EQ(assets.TreasureBoxList().size(), 2);
    EXPECT_TRUE(WaitFor([&] { return IsThere("treasure_box_open_result_view"); }));
    EXPECT_EQ(assets.TreasureBoxList().size(), 1);
}

// An open page covers the plate that shows the player's level. The experience must fly to a visible copy of it.
TEST_F(Menu, ExperienceFliesToThePlayersPlateAlsoBehindAPage) {
    TestServer server;
    SignIn(server.Url());
    ReturnToMenu();
    MenuBus(app).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Setting});
    Wait(0.5);
    auto& level = Account().Need<AccountLevel>();
    level.TakeGainedScore();
    level.OnLevelChanged(0, 5);
    Wait(0.5);
    EXPECT_TRUE(IsThere("exp_flying_icon"));
    EXPECT_EQ(Named<CanvasGroup>("profile_copy").alpha, 1);
    Tap("signs/home");
    Wait(5);
    EXPECT_FALSE(IsThere("exp_flying_icon"));
    EXPECT_EQ(Named<CanvasGroup>("profile_copy").alpha, 0);
}

}  // namespace menu_test
