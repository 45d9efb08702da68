#include "view/scenes/match_scene.h"

#include <gmock/gmock.h>

#include "sim/commands/frame_sync_service.h"
#include "sim/core/game_timer.h"
#include "sim/match/test_match.h"
#include "view/test_game.h"

namespace match_scene_test {

constexpr char Town[] = "content/scripts/town.txt";

int Ticks(const Match& match) { return match.Need<FrameSyncService>().CurrentFrameIndex() + 1; }

TEST(MatchScene, PlaysTheSameMatchAsWithoutAScreen) {
    TestMatchScene game({.demonstration = Script(Town)});
    const auto& shown = game.Scene().Need<Match>();
    for (int frame = 0; Ticks(shown) < 300; ++frame) game.Frame({}, frame % 7 == 0 ? 0.25 : 0.02);

    TestApp app;
    app.Need<Configurator>().Load(DATA_DIR "/Common.json");
    LocalServer server;
    Match match(app, {}, server);
    Script script(Town);
    server.BeforeEachFrame([&](int frame) { script.Run(frame, match); });
    match.Start();
    while (Ticks(match) < Ticks(shown)) match.Update(0.1);
    EXPECT_EQ(shown.Hash().FullValue(), match.Hash().FullValue());
}

TEST(MatchScene, WhatIsShownKeepsPaceWithTheMatch) {
    TestMatchScene game;
    auto& timer = game.Scene().Need<Match>().Need<GameTimer>();
    const auto& clock = game.app.Need<FrameClock>();
    timer.SetTimeScale(3);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 3);
    timer.LockPause(true);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 0.1f);
    game.app.Need<Scenes>().Load(MatchSceneName);
    game.Frame();
    EXPECT_EQ(clock.Scale(), 1);
}

TEST(MatchScene, ATouchEndsTheDemonstration) {
    TestMatchScene game({.demonstration = Script("content/scripts/clock.txt")});
    game.Frame({}, 0.1);
    game.Touch(0, TouchPhase::Began, {100, 100});
    for (int tick = 0; tick < 25; ++tick) game.Frame({}, 0.1);
    EXPECT_EQ(game.Scene().Need<Match>().Need<GameTimer>().TimeScale(), 1) << "the script would have sped it up";
}

}  // namespace match_scene_test
