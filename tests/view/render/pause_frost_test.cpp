#include <gtest/gtest.h>

#include "engine/screen/renderer.h"
#include "engine/ui/core/image.h"
#include "sim/match/match_view.h"
#include "view/render/render_globals.h"
#include "view/test_game.h"

namespace pause_frost_test {

TEST(FrozenScreenEffect, FadesInRealTimeFromWhereItIs) {
    TestMatchScene game;
    auto& match = game.Scene().Need<MatchView>();
    const auto& frost = game.Named<Image>("frost");
    EXPECT_EQ(frost.Alpha(), 0);
    match.Pause();
    game.Wait(0.6);
    EXPECT_EQ(frost.Alpha(), 1);
    match.Resume();
    game.Wait(0.2);
    match.Pause();
    game.Frame();
    const float turning = frost.Alpha();
    game.Frames(2);
    EXPECT_GT(turning, 0);
    EXPECT_GT(frost.Alpha(), turning);
    EXPECT_LT(frost.Alpha(), 1);
}

TEST(RenderGlobals, TimeGoesOnThroughPausesAndScenes) {
    TestMatchScene game;
    game.app.Need<Scenes>().Load(MatchSceneName);
    game.Frame();
    game.Scene().Need<MatchView>().Pause();
    game.Frames(3);
    auto& renderer = game.app.Need<Renderer>();
    EXPECT_FLOAT_EQ(renderer.globals.Number("UnscaledTime"), float(game.time.Seconds()));

    renderer.renderScale = 0.5f;
    game.app.Need<Scenes>().Root().Add<DefaultRenderQualityHelper>();
    EXPECT_EQ(renderer.renderScale, 1);
    EXPECT_EQ(game.app.FrameRate(), 60);
}

}  // namespace pause_frost_test
