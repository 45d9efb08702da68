#include "meta/lessons/guide_intro_finish_panel.h"

#include <gtest/gtest.h>

#include "engine/screen/renderer.h"
#include "engine/ui/ui_fixture.h"
#include "meta/meta_start.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace guide_intro_finish_panel_test {

constexpr Color Town = {0, 1, 0, 1}, Rubbish = {1, 0, 1, 1};

struct IntroFinish : UiFixture {
    IntroFinish() : UiFixture(StartView, OpenOffScreen(1280, 720)) { StartMeta(app); }
};

TEST_F(IntroFinish, FreezesThePictureAlsoWhereAWindowLosesItOnceItIsShown) {
    if (!screen.Activate()) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    app.Need<Scenes>().Root().GetScope().Get<Camera>().background = Town;
    Frame();
    Ref<Object> panel;
    Frame([&](Input&) {
        app.Need<Renderer>().DrawScene({}, {.background = Rubbish}, {});
        panel = app.Need<Templates>().Instantiate("guide_intro_finish_panel", app.Need<EUIViewManager>().KeptCanvas());
    });
    EXPECT_EQ(panel->Get<GuideIntroFinishPanel>()->rawImage->texture->Pixel(640, 360), Town);
}

}  // namespace guide_intro_finish_panel_test
