#include <gmock/gmock.h>

#include "engine/ui/text/label.h"
#include "meta/game_at_the_menu.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_controller.h"
#include "sim/match/building_requests.h"
#include "view/panels/settings/internal_settings_panel.h"

namespace roads_test {

struct Roads : testing::Test, GameAtTheMenu {
    Roads() { KnowAllHints(); }

    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    Fix MatchTime() { return GetMatch().Read<GameTimer>().CurrentTime(); }

    void RepairTheHall() { GetMatch().Requests().RepairBuildings({GetMatch().Read<MapController>().GetMapCenter()}); }

    void Leave() {
        InternalSettingsPanel::Show(Scene());
        Wait(1);
        Tap("buttons/leave");
        Wait(1);
        Tap("buttons/confirm");
        ASSERT_TRUE(WaitFor([this] { return SceneName() == MenuSceneName; }));
        Wait(1);
    }
    void AnswerAbandoning(std::string_view answer) {
        Tap(AbandonButton);
        ASSERT_TRUE(IsThere(answer));
        Wait(0.4);
        Tap(answer);
        Wait(0.4);
    }
};

TEST_F(Roads, LeadIntoAMatchAndBackAndGoOnWhereItWasLeft) {
    LookAtTowns();
    EXPECT_FALSE(IsThere(AbandonButton));
    BeginTown();
    EXPECT_EQ(CanvasGroup::Of(Named("MainBtnList")).alpha, 0) << "the hall comes first";
    ASSERT_EQ(SceneName(), MatchSceneName);
    EXPECT_FALSE(GetMatch().Read<GameTimer>().IsPause());
    InternalSettingsPanel::Show(Scene());
    Wait(1);
    TapAt(RectOf("game_start_view/window/buttons/start").At({0.5f, 0.2f}));
    Wait(0.5);
    EXPECT_TRUE(IsThere("game_start_view")) << "the cover lies in front of it";
    RepairTheHall();
    ASSERT_TRUE(WaitFor([this] { return MatchTime() > 25; }));
    const Fix left = MatchTime();
    Leave();

    LookAtTowns();
    EXPECT_EQ(Named<Label>("TitleText").Text(), "Your town waits");
    GoOn();
    ASSERT_EQ(SceneName(), MatchSceneName);
    EXPECT_GE(MatchTime(), left);
    EXPECT_LT(MatchTime(), left + 10);
}

TEST_F(Roads, AskBackBeforeAKeptTownIsGivenUp) {
    BeginTown();
    RepairTheHall();
    ASSERT_TRUE(WaitFor([this] { return MatchTime() > 5; }));
    Leave();
    LookAtTowns();
    AnswerAbandoning("buttons/cancel");
    GoOn();
    EXPECT_GT(MatchTime(), 5);
    Leave();
    LookAtTowns();
    AnswerAbandoning("buttons/confirm");
    ASSERT_TRUE(WaitFor([this] { return !IsThere(AbandonButton); }));
    BeginTown();
    EXPECT_LT(MatchTime(), 5);
}

TEST_F(Roads, ATownThatCannotBeOpenedJustNowIsNotGivenUpUnasked) {
    namespace fs = std::filesystem;
    BeginTown();
    RepairTheHall();
    ASSERT_TRUE(WaitFor([this] { return MatchTime() > 5; }));
    const fs::path summary = DataPaths(kept.Path()).GetSavePath() / "NormalGameSave" / "summary.json";
    const fs::path aside = kept.Path() / "aside.json";
    Leave();
    fs::rename(summary, aside);
    fs::create_symlink("summary.json", summary);  // Not even the superuser can read a link to itself.
    app.Need<Scenes>().Load(MenuSceneName);
    LookAtTowns();
    EXPECT_EQ(Named<Label>("StartGameBtn/label").Text(), "Try again");
    AnswerAbandoning("buttons/cancel");
    Tap(StartButton);
    LookAtTowns();
    EXPECT_EQ(Named<Label>("StartGameBtn/label").Text(), "Try again");
    EXPECT_EQ(SceneName(), MenuSceneName);

    fs::rename(aside, summary);
    Tap(StartButton);
    GoOn();
    EXPECT_GE(MatchTime(), 5);
}

// The player may minimise the window while he waits for opponents. They would begin without him.
TEST_F(Roads, LeadIntoAMatchWithOthersAlsoInTheBackground) {
    Frame([](Input& input) { input.inBackground = true; });
    const RoomInfo room = {.PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}}, .RoomId = 1, .TurnUrl = "127.0.0.1:1"};
    MatchSetup setup = {.players = {{.PlayerId = 1}, {.PlayerId = 2}}, .localPlayerId = 1, .mode = GameMode::Battle};
    app.Need<LoadingManager>().LoadRoomGame(room, {}, setup);
    Wait(3);
    EXPECT_EQ(SceneName(), LoadingSceneMatchedName);
}

TEST_F(Roads, TwoQuickTapsBeginOneMatch) {
    using Key = UserRemoteDataUtils::Key;
    const auto& remote = app.Need<UserRemoteDataUtils>();
    const int before = remote.GetInt(Key::GAME_COUNT);
    LookAtTowns();
    app.Need<Workers>().RunLong([] { std::this_thread::sleep_for(std::chrono::milliseconds(50)); });  // A slow disk.
    Tap(StartButton);
    Tap(StartButton);
    ConfirmHero();
    ASSERT_TRUE(WaitFor([this] { return SceneName() == LoadingSceneName; }));
    EXPECT_EQ(remote.GetInt(Key::GAME_COUNT), before + 1);
}

}  // namespace roads_test
