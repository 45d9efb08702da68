#include "view/scenes/picture_quality.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "view/test_game.h"

namespace {

TEST(PictureQuality, FindsWhatTheMachineDrawsInTime) {
    TestGame game;
    game.app.Need<Scenes>().Root().Add<PictureQuality>();
    const auto& renderer = game.app.Need<Renderer>();

    // Each pixel costs its time, and so do shadows.
    const auto drawingTime = [&] {
        return 0.05 * renderer.renderScale * renderer.renderScale + (renderer.shadowDistance > 0 ? 0.03 : 0);
    };
    game.Frame();
    EXPECT_EQ(renderer.renderScale, 1);
    for (int frame = 0; frame < 300; ++frame) game.Frame({}, std::max(drawingTime(), TestGame::FrameTime));
    EXPECT_EQ(renderer.renderScale, 0.75f);
    EXPECT_EQ(renderer.shadowDistance, 0);

    // Later hitches have other reasons.
    for (int frame = 0; frame < 100; ++frame) game.Frame({}, 0.2);
    EXPECT_EQ(renderer.renderScale, 0.75f);
}

}  // namespace
