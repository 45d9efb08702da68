#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/screen/renderer.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace preview_test {

struct PreviewTest : UiFixture {
    PreviewTest() : UiFixture(StartView, OpenOffScreen(1280, 720)) {}

    UICamaraControllerRenderTexture& Preview(const std::string& key = "model_preview") {
        auto& preview =
            *UICamaraControllerRenderTexture::Instantiate(key, Show(R"({"name": "slot", "rect": [800, 600]})"));
        preview.SetModel("headquarter_2", UICameraControllerBase::PresetEuler::Building, 25);
        return preview;
    }

    static constexpr Vector2 Middle = {640, 360};
};

TEST_F(PreviewTest, AModelSwingsIntoPlaceAndIsSeenBeforeItsBackdrop) {
    auto& preview = Preview();
    preview.Background.SetColor(Color::Hex(0x0000FF), Color::Hex(0x0000FF));
    EXPECT_EQ(preview.GetModel()->yaw, 90);
    Wait(2);
    EXPECT_NEAR(preview.GetModel()->yaw, 0, 0.1);
    const ExpectedLog warning("no_such_model");
    preview.SetModel("no_such_model", {}, 1);

    if (!screen.Activate()) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    preview.Background.SetColor(Color::Hex(0x00FF00), Color::Hex(0x00FF00));
    Frame();
    const Texture seen = app.Need<Renderer>().Picture();
    const Color backdrop = seen.Pixel(260, 640);
    EXPECT_GT(backdrop.g, 2 * std::max(backdrop.r, backdrop.b)) << "a new one is drawn also while the model rests";
    EXPECT_GT(seen.Pixel(640, 360).r, 0.1f);
}

TEST_F(PreviewTest, DragsTurnItAndTapsAreToldUnlessSomethingCoversIt) {
    auto& preview = Preview();
    int taps = 0;
    preview.AddClickCallBack(app, [&] { ++taps; });
    screen.Resize(1920, 1080);
    Wait(3);
    Drag(MiddleOf("slot"), {100, 0}, 5, 0);
    EXPECT_LE(preview.GetModel()->yaw, -25);
    Wait(3);
    EXPECT_NEAR(preview.GetModel()->yaw, -25 - 20 * 0.25 / 0.15, 0.2) << "it spins on with the last speed";
    Drag(MiddleOf("slot"), {3, 0});
    Tap("slot");
    EXPECT_EQ(taps, 1);

    Wait(3);
    const float yaw = preview.GetModel()->yaw;
    Show(R"({"rect": [50, 50], "Image": {}})");
    Drag(MiddleOf("slot"), {100, 0});
    EXPECT_EQ(preview.GetModel()->yaw, yaw);
}

TEST_F(PreviewTest, OnlyTheNewestIsTurnedUntilItEnds) {
    const auto& below = Preview();
    Wait(3);
    auto& newest = Preview();
    Wait(3);
    const auto swipe = [&] {
        Drag(MiddleOf("slot"), {100, 0});
        Wait(3);
    };
    swipe();
    EXPECT_NEAR(below.GetModel()->yaw, 0, 0.1);
    EXPECT_LT(newest.GetModel()->yaw, -10);
    newest.GetObject().Parent()->DestroyNow();
    swipe();
    EXPECT_LT(below.GetModel()->yaw, -10);
}

TEST_F(PreviewTest, OnlyALongSwipeLeadsOn) {
    auto& preview = static_cast<UICamearControllerEnemySelection&>(Preview("ui_render_camera_enemy_selection"));
    std::string heard;
    preview.RegisterHandler([&] { heard += "left "; }, [&] { heard += "right "; });
    Frame();
    for (const float way : {299, 301, -301}) Drag(Middle, {way, 0});
    preview.SetDisableScroll(true);
    Drag(Middle, {400, 0});
    EXPECT_EQ(heard, "left right ");
    EXPECT_EQ(preview.Frontground.GetLook().alpha, 0);
    EXPECT_EQ(preview.Cam.position, (Vector3{0, 0, -25}));
}

TEST_F(PreviewTest, ParticlesInACanvasComeAndGoWithinTheOneDraw) {
    const QuadList& drawn = app.Need<Painter>().Quads();
    auto& sparks = *Show(R"({"rect": [40, 40], "Image": {}, "CanvasParticles": "ui_burst"})").Get<CanvasParticles>();
    app.Need<FrameClock>().SetScale(0.1f);
    sparks.Play();
    Frames(3);
    EXPECT_GT(drawn.quads.size(), 16u);
    EXPECT_EQ(drawn.draws.size(), 1u);
    Wait(1);
    EXPECT_FALSE(sparks.IsPlaying());
    EXPECT_EQ(drawn.quads.size(), 1u);
}

}  // namespace preview_test
