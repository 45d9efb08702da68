#include "view/scenes/picture_quality.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "view/test_game.h"

namespace picture_quality_test {

TEST(PictureQuality, FindsWhatTheMachineDrawsInTime) {
    struct {
        double slowness;
        float renderScale;
        bool hasShadows;
    } const cases[] = {{0.1, 1, true}, {1, 0.75f, true}, {2, 0.75f, false}, {10, 0.5f, false}};
    for (const auto& [slowness, renderScale, hasShadows] : cases) {
        TestGame game;
        game.app.Need<Scenes>().Root().Add<PictureQuality>();
        const auto& renderer = game.app.Need<Renderer>();
        const auto draw = [&] {  // Each pixel costs its time, and so do shadows.
            const double pixels = 0.05 * renderer.renderScale * renderer.renderScale;
            const double shadows = renderer.shadowDistance > 0 ? 0.03 : 0;
            game.Frame({}, std::max(slowness * (pixels + shadows), TestGame::FrameTime));
        };
        for (int frame = 0; frame < 300; ++frame) draw();
        EXPECT_EQ(renderer.renderScale, renderScale) << slowness;
        EXPECT_EQ(renderer.shadowDistance > 0, hasShadows) << slowness;

        // Later hitches have other reasons.
        for (int frame = 0; frame < 50; ++frame) game.Frame({}, 1);
        EXPECT_EQ(renderer.renderScale, renderScale) << slowness;
    }
}

TEST(PictureQuality, FollowsATownThatGrows) {
    TestGame game;
    game.app.Need<Scenes>().Root().Add<PictureQuality>();
    const auto& renderer = game.app.Need<Renderer>();
    for (int frame = 0; frame < 200; ++frame) game.Frame();
    EXPECT_EQ(renderer.renderScale, 1);
    EXPECT_TRUE(renderer.multisampling);
    for (int frame = 0; frame < 120; ++frame) game.Frame({}, 0.06);
    EXPECT_FALSE(renderer.multisampling);
}

}  // namespace picture_quality_test
