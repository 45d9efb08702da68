#include <gmock/gmock.h>

#include <chrono>
#include <thread>

#include "engine/ui/text/label.h"
#include "engine/ui/ui_fixture.h"
#include "meta/game_at_the_menu.h"
#include "meta/roads/random_buff_node.h"
#include "meta/roads/random_buff_panel.h"
#include "meta/screens/levels/game_mode_selection_panel.h"
#include "meta/screens/levels/level_selection_panel.h"
#include "online/backend/server_time_manager.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "server/test_server.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/match/data_center.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/menu_events.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

namespace levels_test {

using Key = UserRemoteDataUtils::Key;

// The page on which the player chooses a mode.
struct WaysToPlay : UiFixture {
    static void Start(Scope& app) {
        StartView(app);
        StartMeta(app);
        app.Get<Analytics>();
        app.Get<ServerTimeManager>();
    }

    WaysToPlay() : UiFixture(Start) {
        Describe("endless_view", R"({"Image": {}})");
        Show(R"({"name": "menu", "Canvas": {}, "CanvasUtil": {}})");
        panel = app.Need<EUIViewManager>().ShowUIPanel<GameModeSelectionPanel>("game_mode_selection_panel");
        Wait(0.5);
    }

    Ref<GameModeSelectionPanel> panel;
    AccountLevel& account = app.Get<AccountLevel>();
};

TEST_F(WaysToPlay, OpenWithTheAccountsLevel) {
    const_cast<Parameters&>(app.Need<Configurator>().GetParameters()).COO_ROOM_UNLOCK_LEVEL = 2;
    const auto town = panel->GetContent<LevelSelectionPanel>();
    ASSERT_TRUE(town);
    account.SetLevelInfo({.Level = 1});
    Tap("tabs/endless");
    EXPECT_TRUE(panel->GetContent<LevelSelectionPanel>());
    EXPECT_TRUE(app.Need<Scenes>().Find("hint_text_external"));
    account.SetLevelInfo({.Level = 2});
    Tap("tabs/endless");
    Frame();
    EXPECT_FALSE(town);
    EXPECT_FALSE(panel->GetContent<LevelSelectionPanel>());
    EXPECT_TRUE(panel->GetContent<Image>());
    EXPECT_FALSE(Named("endless/lock").IsActiveItself());
    Tap("tabs/town");
    EXPECT_TRUE(panel->GetContent<LevelSelectionPanel>());
}

TEST_F(WaysToPlay, EndAtTheLastDifficultyThatTheTableStillHas) {
    constexpr int Gone = 19;
    app.Get<DifficultyManager>().SetUnlockInfo(std::vector<int>(Gone + 1), {});
    app.Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 2);
    app.Need<UserRemoteDataUtils>().SetInt(Key::LAST_SELECTED_DIFFICULTY, Gone);
    panel->RefreshContent();
    Frame();
    EXPECT_EQ(panel->GetContent<LevelSelectionPanel>()->difficultySelection->CurrentDifficulty(),
              app.Need<Configurator>().Get<DifficultyConfig>().Rows().back().level);
}

// Experience from lost matches can unlock the second difficulty before the player's second win.
TEST_F(WaysToPlay, KeepANewcomerAtTheFirstDifficulty) {
    auto& progress = app.Get<DifficultyManager>();
    progress.SetUnlockInfo({0}, {0});
    progress.SetUnlockInfo({0, 0}, {0, 0});
    const auto chooser = [&] {
        panel->RefreshContent();
        Frame();
        return panel->GetContent<LevelSelectionPanel>()->difficultySelection;
    };
    EXPECT_FALSE(chooser()->CanChangeDifficulty());
    EXPECT_EQ(chooser()->CurrentDifficulty(), 0);
    app.Need<UserRemoteDataUtils>().SetInt(Key::GAME_FINISH_COUNT, 1);
    EXPECT_FALSE(chooser()->CanChangeDifficulty()) << "there is no level before the first";
    app.Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 1);
    app.Need<UserRemoteDataUtils>().SetInt(Key::GAME_FINISH_COUNT, 2);
    EXPECT_TRUE(chooser()->CanChangeDifficulty()) << "who has lost may go back to what he can manage";
    EXPECT_EQ(chooser()->CurrentDifficulty(), 0);
    app.Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 2);
    EXPECT_TRUE(chooser()->CanChangeDifficulty());
    EXPECT_EQ(chooser()->CurrentDifficulty(), 1);
}

// In a friend's room, the player may see a level that he has not unlocked yet.
TEST_F(WaysToPlay, PromiseTheNextLevelOnlyWhereAWinCounts) {
    app.Get<DifficultyManager>().SetUnlockInfo({0}, {0});
    DifficultySelectionComponent& chooser = *panel->GetContent<LevelSelectionPanel>()->difficultySelection;
    std::vector<int> promised;
    for (const int level : {2, 1, 0}) {
        chooser.SetDifficulty(0, level);
        if (chooser.DifficultyHelpText->Text().find("level_star") != std::string::npos) promised.push_back(level);
    }
    EXPECT_THAT(promised, testing::ElementsAre(0));
}

TEST_F(WaysToPlay, NameTheLandsOfEachDifficulty) {
    const auto lands = [this](int difficulty) {
        DifficultyInfoComponent& info = *panel->GetContent<LevelSelectionPanel>()->difficultyInfo;
        info.Init(difficulty);
        Frame();
        std::vector<std::string> names;
        for (const auto& land : info.MapHolder->Children())
            names.push_back(land->Get<CommonIconNode>()->_nameText->Text());
        return names;
    };
    EXPECT_THAT(lands(0), testing::ElementsAre("Lowmarsh", "Rainmead", "Woodland"));
    EXPECT_THAT(lands(3), testing::ElementsAre("Woodland", "Crossways", "Saltings", "Cinder Hills"));
}

TEST_F(WaysToPlay, TellOnceThatAKeptTownCannotBeOpenedOrGo) {
    std::filesystem::create_symlink("NormalGameSave", kept.Path() / "NormalGameSave");  // Makes the save unreadable.
    app.Make<DataCenter>(kept.Path(), app.Need<Workers>());
    const auto town = panel->GetContent<LevelSelectionPanel>();
    const auto countHints = [&] {
        for (int wait = 0; wait < 10'000 && !town->StartGameBtn->interactable; ++wait) {
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            Frame({}, 0);
        }
        return Named("menu").GetAllWithin<HintText>().size();
    };
    town->ShowRun({KeptRun::State::Unreadable, {}});
    EXPECT_EQ(countHints(), 0u) << "the page itself says so";
    town->OnClickContinueGame();
    EXPECT_EQ(countHints(), 1u);
    town->OnClickAbandonGame();
    app.Need<EUIViewManager>().GetVisibleUI<NewConfirmView>()->OnClickConfirm();
    EXPECT_EQ(countHints(), 2u);
}

TEST_F(WaysToPlay, TellWhatADifficultyBrings) {
    EXPECT_TRUE(MenuBus(app).Ask<SHOW_DIFFICULTY>({1}).isShown);
    EXPECT_TRUE(app.Need<Scenes>().Find("difficulty_info_view"));
    EXPECT_FALSE(MenuBus(app).Ask<SHOW_DIFFICULTY>({99}).isShown);
}

struct Reels : WaysToPlay {
    std::vector<bool> Stopped() {
        std::vector<bool> stopped;
        for (const auto& reel : app.Need<Scenes>().Root().GetAllWithin<RandomBuffNode>())
            stopped.push_back(reel->clickButton->interactable);
        return stopped;
    }
};

TEST_F(Reels, StopOneAfterTheOtherAndThenTell) {
    app.Need<EUIViewManager>().Show<RandomBuffPanel>("random_buff_panel", std::vector{4, 7});
    Wait(1);
    EXPECT_THAT(Stopped(), testing::ElementsAre(false, false));
    std::vector<std::vector<bool>> seen;
    for (int frame = 0; frame < 120; ++frame) {
        if (seen.empty() || seen.back() != Stopped()) seen.push_back(Stopped());
        Frame();
    }
    EXPECT_THAT(seen,
                testing::ElementsAre(std::vector{false, false}, std::vector{true, false}, std::vector{true, true}));
    const auto& reel = *app.Need<Scenes>().Root().GetWithin<RandomBuffNode>();
    EXPECT_NE(reel.descText->Text(), "");
    for (const float told : {1, 0}) {
        Tap("random_buff_node/clickButton");
        EXPECT_EQ(reel.descHolder->LocalScale().x, told);
        EXPECT_EQ(reel.iconHolder->LocalScale().x, 1 - told);
    }
}

struct Towns : testing::Test, GameAtTheMenu {
    Towns() { SignIn(server.Url()); }

    void SetAssets(const std::string& field, const std::string& json) {
        server.Sql(fmt::format("UPDATE players SET state = json_set(state, '$.assets.{}', json('{}'))", field, json));
    }
    void ReturnToMenu() {
        app.Need<Scenes>().Load(MenuSceneName);
        Frame();
    }

    TestServer server;
};

TEST_F(Towns, BeginAsThePlayerChoosesAlsoWithoutRoomForABox) {
    SetAssets("DifficultyLevels", "[2, 0]");
    SetAssets("DifficultyStars", "[0, 0]");
    std::string boxes;
    for (int slot = 0; slot < 4; ++slot)
        boxes += fmt::format(R"({}{{"Id": "00000000-0000-0000-0000-00000000000{}", "ItemId": 15, "OpenTime": -1,
                                "SlotIndex": {}, "StarCount": -1}})",
                             slot ? "," : "", slot + 1, slot);
    SetAssets("UserTreasureBoxes", "[" + boxes + "]");
    ASSERT_TRUE(Await(Account().Need<GamePaymentManager>().FetchUserAssets()));
    Account().Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 9);
    ReturnToMenu();
    LookAtTowns();
    Tap("ButtonRight");
    for (const char* answer : {"buttons/cancel", "buttons/confirm"}) {
        Tap(StartButton);
        Wait(0.4);
        ASSERT_TRUE(IsThere(answer));
        Tap(answer);
        Wait(0.4);
    }
    ConfirmHero();
    PassLoadingScene();
    EXPECT_EQ(GetMatch().Read<MatchSetup>().difficulty, 1);
    ReturnToMenu();
    LookAtTowns();
    EXPECT_EQ(Named<DifficultySelectionComponent>("difficultySelection").CurrentDifficulty(), 1) << "it is remembered";
}

TEST_F(Towns, ShowTheirBuffsOnTheWayIntoANewOneAndHoldNobodyUp) {
    const auto isRevealed = [this] { return IsThere("random_buff_panel"); };
    LookAtTowns();
    Tap(StartButton);
    Wait(0.5);
    Tap("change_hero_view/window/close");
    Wait(1);
    EXPECT_EQ(SceneName(), MenuSceneName) << "no leader was confirmed";
    Tap(StartButton);
    ConfirmHero();
    ASSERT_TRUE(WaitFor([&] { return SceneName() == LoadingSceneName && isRevealed(); }));
    PassLoadingScene();
    EXPECT_FALSE(isRevealed());
    GetMatch().StartGame();
    Wait(1);
    Await(GetMatch().SaveRun());
    ReturnToMenu();
    LookAtTowns();
    Tap(StartButton);
    ASSERT_TRUE(WaitFor([&] { return SceneName() == LoadingSceneName; }));
    Wait(0.2);
    EXPECT_FALSE(isRevealed());
}

}  // namespace levels_test
