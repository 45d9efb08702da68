#include "view/scenes/match_scene.h"

#include <gmock/gmock.h>

#include "engine/files/folders.h"
#include "engine/screen/renderer.h"
#include "sim/building/placement_rules.h"
#include "sim/building/resource_controller.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/game_timer.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/match/test_match.h"
#include "view/test_room_scene.h"

namespace match_scene_test {

const std::filesystem::path Town = PackedDataFolder() / "scripts/town.txt";

int Ticks(const Match& match) { return match.Need<FrameSyncService>().CurrentFrameIndex() + 1; }

// Asks the match what screens can ask in a frame, including values that it only computes on request.
void AskEverything(MatchView& match) {
    const TileIndex center = match.Read<MapController>().GetMapCenter();
    for (const BuildingDao* building : match.Read<BuildingModel>().GetBuildingList()) {
        for (const NavMap map : {NavMap::Labor, NavMap::Soldier})
            match.Read<Navigation>().GetPathFromToInMap(center, building->index, map);
        match.Requests().CheckCanBuildingUpgradeReason(building->index);
        match.Read<PlacementRules>().RecommendBuildingIndex(*building->config, building->index, {});
    }
    match.Read<ResourceController>().GetResProductionSpeed("food");
    match.Notes().SetIntegerByKey("asked", 1);
}

TEST(MatchScene, PlaysTheSameMatchAsWithoutAScreen) {
    TestMatchScene game({.demonstration = Script(Town)});
    const auto& shown = game.GetMatch();
    for (int frame = 0; Ticks(shown) < 300; ++frame) {
        game.Frame({}, frame % 7 == 0 ? 0.25 : 0.02);
        AskEverything(game.Scene().Need<MatchView>());
    }

    TestApp app;
    app.Need<Configurator>().Load(PackedDataFolder() / "Common.json");
    LocalServer server;
    Script script(Town);
    Match match(app, script.Prepare({}), server);
    server.BeforeEachFrame([&](int frame) { script.Run(frame, match); });
    match.Start();
    while (Ticks(match) < Ticks(shown)) match.Update(0.1);
    EXPECT_EQ(shown.Hash().FullValue(), match.Hash().FullValue());
}

// The frames of a battle don't contain the commands for the player's own town. The record stores them separately.
TEST(MatchScene, PlaysABattleAgainWithTheOwnTown) {
    TestRoomScene battle(GameMode::Battle);
    battle.Play(1);
    auto& match = battle.Scene().Need<MatchView>();
    match.StartGame();
    battle.Play(6);
    const BuildingConfig* farm = match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find("farmland_0");
    const TileIndex hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
    const TileIndex place = match.Read<PlacementRules>().FindNearestPlace(*farm, hall).value();
    ASSERT_TRUE(match.Requests().AddBuilding(*farm, place));
    battle.Play(3);
    const MatchRecord record = MatchRecord::FromText(battle.GetMatch().Record().ToText());

    TestMatchScene again({.setup = record.setup, .record = record});
    while (again.GetMatch().Need<RoomLink>().IsPlayBack()) again.Frame({}, 0.1);
    EXPECT_TRUE(again.GetMatch().Need<BuildingModel>().GetBuildingDaoByIndex(place));
    EXPECT_EQ(again.GetMatch().Hash().FullValue(), battle.GetMatch().Hash().FullValue());
}

// Without time, the connection would send nothing, and the others would take the player for lost.
TEST(MatchScene, AMatchInARoomAlsoGoesOnInTheBackground) {
    struct Line : RoomOfTwo::Seat {
        using Seat::Seat;
        void Update(double seconds) override { passed += seconds; }
        double passed = 0;
    };
    RoomOfTwo room;
    const auto line = std::make_shared<Line>(room, 1);
    TestMatchScene game({.setup = {.players = {{.PlayerId = 1}, {.PlayerId = 2}},
                                   .localPlayerId = 1,
                                   .mode = GameMode::Battle,
                                   .mapType = GameMapType::OnlineMap},
                         .room = line});
    game.Frame([](Input& input) { input.inBackground = true; });
    line->passed = 0;
    for (int frame = 0; frame < 10; ++frame) game.Frame({}, 0.1);
    EXPECT_NEAR(line->passed, 1, 0.01);
}

TEST(MatchScene, FramesWithoutATickLeaveTheHashAlone) {
    TestMatchScene game({.demonstration = Script(Town)});
    const Match& match = game.GetMatch();
    int framesWithoutTick = 0;
    for (int frame = 0; Ticks(match) < 600; ++frame) {
        const int ticks = Ticks(match);
        const uint64_t hash = match.Hash().FullValue();
        if (frame % 20 == 0) AskEverything(game.Scene().Need<MatchView>());
        game.Frame({}, frame % 2 == 0 ? 0.02 : 0.18);
        if (Ticks(match) != ticks) continue;
        ++framesWithoutTick;
        ASSERT_EQ(match.Hash().FullValue(), hash) << "after tick " << ticks;
    }
    EXPECT_GT(framesWithoutTick, 200);
}

TEST(MatchScene, AMatchThatCatchesUpShowsAFewPicturesOnly) {
    TestMatchScene game;
    Owner owner;
    int pictures = 0;
    game.Scene().Need<EventBus>().Listen<ON_DRAW>(owner, [&](DrawList&) {
        ++pictures;
        game.time.Advance(0.5);  // The device draws slowly.
    });
    const int ticks = Ticks(game.GetMatch()), missed = 20 * Match::MaxPlayingSpeed;
    for (int tick = 0; tick < missed; ++tick)
        game.GetMatch().Need<FrameSyncService>().ReceiveFrame({.frameIndex = ticks + tick});
    for (int frame = 0; frame < 20; ++frame) game.Frame({}, 0.05);
    EXPECT_EQ(Ticks(game.GetMatch()), ticks + missed);
    EXPECT_THAT(pictures, testing::AllOf(testing::Ge(3), testing::Le(6)));
}

TEST(MatchScene, DrawsCoarserIfEachPictureLeavesTheMatchBehind) {
    TestRoomScene game(GameMode::Cooperation);
    Owner owner;
    game.Scene().Need<EventBus>().Listen<ON_DRAW>(owner, [&](DrawList&) {
        constexpr int MissedFrames = 30;
        game.time.Advance(0.1 * MissedFrames);
        for (int frame = 0; frame < MissedFrames; ++frame) game.MakeFrame();
    });
    const auto& renderer = game.app.Need<Renderer>();
    ASSERT_EQ(renderer.renderScale, 1);
    for (int frame = 0; frame < 40; ++frame) game.Frame({}, 0.01);
    EXPECT_LT(renderer.renderScale, 1);
}

template <typename T>
concept Readable = requires(const MatchView& match) {
    match.Read<T>();
};
template <typename Pointer>
concept PointsToConst = std::is_const_v<std::remove_reference_t<decltype(*std::declval<Pointer>())>>;

TEST(MatchScene, ScreensHaveNoWayToWrite) {
    TestMatchScene game;
    EXPECT_EQ(game.Scene().Find<Match>(), nullptr);
    auto& town = game.Scene().Need<MatchView>().Read<BuildingModel>();
    static_assert(Readable<GameTimer> && !Readable<EventBus> && !Readable<Cues>);
    static_assert(PointsToConst<decltype(&town)>);
    static_assert(PointsToConst<decltype(town.GetHeadquarter(Everybody))>);
    static_assert(PointsToConst<decltype(town.GetBuildingDaoByIndex({}))>);
    static_assert(PointsToConst<decltype(town.GetBuildingList().front())>);
    static_assert(PointsToConst<decltype(std::as_const(game.GetMatch()).Find<BuildingModel>())>);
}

TEST(MatchScene, WhatIsShownKeepsPaceWithTheMatch) {
    TestMatchScene game;
    auto& match = game.Scene().Need<MatchView>();
    const auto& clock = game.app.Need<FrameClock>();
    match.SetTimeScale(3);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 3);
    match.LockPause(true);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 0.1f);
    game.app.Need<Scenes>().Load(MatchSceneName);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 1);
}

TEST(MatchScene, ATouchEndsTheDemonstrationWhichNoLockHoldsUp) {
    TestMatchScene game({.demonstration = Script(PackedDataFolder() / "scripts/clock.txt")});
    game.Frame({}, 0.1);
    auto& match = game.Scene().Need<MatchView>();
    match.LockPause();
    EXPECT_FALSE(game.GetMatch().Need<GameTimer>().IsPause());
    game.Touch(0, TouchPhase::Began, {100, 100});
    match.LockPause();
    match.UnlockPause();
    EXPECT_TRUE(game.GetMatch().Need<GameTimer>().IsPause()) << "one of the two still holds it";
    match.UnlockPause();
    for (int tick = 0; tick < 25; ++tick) game.Frame({}, 0.1);
    EXPECT_EQ(game.GetMatch().Need<GameTimer>().TimeScale(), 1) << "the script would have sped it up";
    game.Wait(1);
    game.Tap("settings_btn");
    game.Wait(0.5);
    game.Tap("internal_settings_panel/window/buttons/leave");
    game.Wait(0.5);
    EXPECT_EQ(game.Named<Label>("new_confirm_view/window/reader/viewport/text").Text(),
              "Leave? It will begin anew next time.");

    game.app.Need<LoadingManager>().SetPreparedMatch({});
    game.app.Need<Scenes>().Load(MatchSceneName);
    game.Frame();
    EXPECT_FALSE(game.Scene().Find<DemonstrationScript>()) << "the next match is the player's own";
}

}  // namespace match_scene_test
