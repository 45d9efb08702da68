#include <gtest/gtest.h>

#include <algorithm>

#include "meta/pupil.h"
#include "meta/replay.h"
#include "online/loading/loading_manager.h"
#include "sim/building/building_model.h"
#include "sim/building/placement_rules.h"
#include "sim/core/data_util.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/building_requests.h"
#include "view/hud/map/fog_searcher_confirm_view.h"

namespace hints_test {

// A first match, in which the player waits for hints and follows them.
struct Hints : testing::Test, Pupil {
    bool HasSeen(int key) {
        return GetMatch().Read<DataUtil>().GetIntegerByKey(fmt::format("GUIDE_STOP_FINISHED_{}", key), 0) == 1;
    }
    void LiveOn() {
        if (IsThere("boss_event_panel")) AnswerTheBoss();
        Wait(0.5);
    }
    void Follow(std::vector<int> keys) {
        constexpr int Patience = 600;
        const auto all = [&] { return std::ranges::all_of(keys, [this](int key) { return HasSeen(key); }); };
        for (int moment = 0; moment < Patience && !all(); ++moment) {
            FollowTheGuide();
            LiveOn();
        }
        if (!all()) KeepPicture(99);
        for (const int key : keys) EXPECT_TRUE(HasSeen(key)) << key;
    }
    void PlaceFarm() {
        const auto& match = GetMatch();
        const BuildingConfig* farm = match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find("farmland_0");
        const TileIndex hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
        ASSERT_TRUE(GetMatch().Requests().AddBuilding(
            *farm, match.Read<PlacementRules>().FindNearestPlace(*farm, hall).value()));
    }
};

TEST_F(Hints, ShowWhatANewcomerOverlooksAndChangeNoReplay) {
    BeginTown();
    Follow({0, 80, 81, 82, 83, 84, 85, 86});
    PlaceFarm();
    Follow({20, 21, 22, 23});
    PlaceFarm();  // The hint about the pause appears only while a builder has work.
    Wait(17);
    Tap("btn_square_cancle");
    Wait(1);
    EXPECT_FALSE(IsThere("guide_finger")) << "placing slows the match, too, but only the player's pause is forgotten";
    PlaceFarm();
    Tap("playBtn");
    Follow({30});
    Follow({50});
    EXPECT_FALSE(HasSeen(10)) << "it waits for something that nobody does";
    ExpectRecordToReplay(app, Played());
}

TEST_F(Hints, ComeBackAfterAPanelThatTookThemAwayButNotAfterATap) {
    BeginTown();
    Follow({0, 80, 81, 82});
    ASSERT_TRUE(WaitFor([this] { return bool(Shown<GuideDialogPanel>()); }));
    Wait(1);
    Tap("BuildBtn");
    Wait(1);
    EXPECT_FALSE(Shown<GuideDialogPanel>());
    Scene().Need<PanelSystem>().PopPanel();
    Wait(5);  // The hint comes back after a while.
    ASSERT_TRUE(Shown<GuideDialogPanel>());
    Tap("guide_dialog_panel/bubble");
    Wait(1);
    EXPECT_FALSE(Shown<GuideDialogPanel>());
}

TEST_F(Hints, AskForTheInkOfTheLandThatTheyMeanAlone) {
    app.Need<LoadingManager>().SetFreeMapSeed(0, 0, 9);
    BeginTown();
    Follow({0, 80, 81, 82});
    ASSERT_TRUE(WaitFor([&] { return bool(Shown<GuideFinger>()); }));
    const TileIndex meant = MapAlgorithms::GetTileIndexByPosition(Shown<GuideFinger>()->constantPosition);
    const TileIndex hall = GetMatch().Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
    const TileIndex elsewhere = hall - TileIndex{0, 16};
    const auto isAskedFor = [&](TileIndex tile) {
        FogSearch::OnClick(Scene(), tile);
        Wait(1);
        EXPECT_TRUE(IsThere("fog_searcher_confirm_view"));
        return bool(Shown<GuideFinger>());
    };
    EXPECT_FALSE(isAskedFor(elsewhere));
    EXPECT_TRUE(isAskedFor(meant));
    EXPECT_FALSE(isAskedFor(elsewhere)) << "the player looks at another one";
}

}  // namespace hints_test
