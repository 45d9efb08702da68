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
};

TEST_F(Roads, LeadIntoAMatchAndBackAndGoOnWhereItWasLeft) {
    LookAtTowns();
    EXPECT_FALSE(IsThere("kept/continue"));
    BeginTown();
    ASSERT_EQ(SceneName(), MatchSceneName);
    EXPECT_FALSE(GetMatch().Read<GameTimer>().IsPause());
    RepairTheHall();
    ASSERT_TRUE(WaitFor([this] { return MatchTime() > 25; }));
    const Fix left = MatchTime();
    Leave();

    LookAtTowns();
    ASSERT_TRUE(WaitFor([this] { return IsThere("kept/continue"); }));
    EXPECT_THAT(Named<Label>("kept/run").Text(), testing::HasSubstr("Day 2"));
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
    Tap(FirstDifficulty);
    ASSERT_TRUE(WaitFor([this] { return IsThere("buttons/cancel"); }));
    Wait(0.4);
    Tap("buttons/cancel");
    Wait(2);
    EXPECT_EQ(SceneName(), MenuSceneName);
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
    fs::create_symlink("summary.json", summary);  // A loop stops the superuser too, which rights would not.
    app.Need<Scenes>().Load(MenuSceneName);
    LookAtTowns();
    ASSERT_TRUE(WaitFor([this] { return IsThere("kept/continue"); }));
    EXPECT_EQ(Named<Label>("kept/continue/label").Text(), "Try again");
    Tap(FirstDifficulty);
    ASSERT_TRUE(WaitFor([this] { return IsThere("buttons/cancel"); }));
    Wait(0.4);
    Tap("buttons/cancel");
    Wait(1);
    EXPECT_EQ(SceneName(), MenuSceneName);

    fs::rename(aside, summary);
    Tap("kept/continue");
    ASSERT_TRUE(WaitFor([this] { return Named<Label>("kept/continue/label").Text() == "Continue"; }));
    GoOn();
    EXPECT_GE(MatchTime(), 5);
}

TEST_F(Roads, TwoQuickTapsBeginOneMatch) {
    using Key = UserRemoteDataUtils::Key;
    const auto& remote = app.Need<UserRemoteDataUtils>();
    const int before = remote.GetInt(Key::GAME_COUNT);
    LookAtTowns();
    app.Need<Workers>().RunLong([] { std::this_thread::sleep_for(std::chrono::milliseconds(50)); });  // A slow disk.
    Tap(FirstDifficulty);
    Tap(FirstDifficulty);
    ASSERT_TRUE(WaitFor([this] { return SceneName() == LoadingSceneName; }));
    EXPECT_EQ(remote.GetInt(Key::GAME_COUNT), before + 1);
}

}  // namespace roads_test
