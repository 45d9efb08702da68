#include <gmock/gmock.h>

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/adaptation/auto_canvas_scaler.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/adaptation/orientation_adapters.h"
#include "view/ui/framework/adaptation/screen_adapt_manager.h"
#include "view/ui/framework/animation/ui_animator.h"

namespace adaptation_test {

struct Adaptation : UiFixture {
    Adaptation() : UiFixture(StartView) {}

    void Resize(int width, int height) {
        screen.Resize(width, height);
        Frame();
    }
    void ChangeScene() {
        app.Need<Scenes>().Describe("next", [this](Object& root) { canvas = root.AddChild("canvas")->Add<Canvas>(); });
        app.Need<Scenes>().Load("next");
        Frame();
    }
};

TEST_F(Adaptation, TheRatioChoosesLayoutAndMatch) {
    canvas->GetObject().Add<AutoCanvasScaler>();
    Show(R"({"name": "box", "rect": [100, 100], "scale": [2, 2, 2], "Grid": {}, "ScreenAdaptScaler": {},
        "ScreenAdaptRectTransform": {"useSizeDelta": true, "padConfig": {"sizeDelta": [80, 80]}},
        "ScreenAdaptGridLayoutGroup": {"useConstraintCount": true, "mobileConfig": {"constraintCount": 5}, "padConfig": {"constraintCount": 3}}})");
    const struct {
        int width, height;
        bool isPad;
        float match;
    } cases[] = {{2048, 1536, true, 0}, {2340, 1080, false, 1}, {1920, 1080, true, 1}, {2560, 1600, true, 0.6f}};
    for (const auto& [width, height, isPad, match] : cases) {
        Resize(width, height);
        EXPECT_NEAR(*canvas->MatchWidthOrHeight(), match, 1e-5) << width;
        EXPECT_EQ(Named<RectTransform>("box").Size().x, isPad ? 80 : 100) << width;
        EXPECT_EQ(Named<GridLayoutGroup>("box").ConstraintCount(), isPad ? 3 : 5) << width;
        EXPECT_EQ(Named("box").LocalScale().x, 2) << "it has no scale for pads";
    }
    ScreenAdaptManager& manager = ScreenAdaptManager::Of(app);
    manager.isLockPadLayout = manager.isLockMobileLayout = true;
    Frame();
    EXPECT_FALSE(manager.IsPadLayout());
}

TEST_F(Adaptation, AdaptersFollowTheOrientationInEveryScene) {
    for (int scene = 0; scene < 2; ++scene, ChangeScene()) {
        Show(R"({"name": "box", "RectTransformAdapt": {"LandscapeConfig": {"sizeDelta": [300, 100]},
                "PortraitConfig": {"sizeDelta": [100, 300], "isActive": false}},
            "CallbackAdapt": {"LandscapeConfig": {"param": "lies"}, "PortraitConfig": {"param": "stands"}}, "children": [
                {"name": "side", "TransformAdapt": {"LandscapeConfig": {"updateApply": true}, "PortraitConfig": {"isActive": false}}}]})");
        std::vector<std::string> told;
        auto& callback = Named<CallbackAdapt>("box");
        callback.changeCallback.Listen(callback, [&](const std::string& word) { told.push_back(word); });
        app.Need<AdaptManager>().Register(callback);
        EXPECT_EQ(Named<RectTransform>("box").Size().x, 300);

        Resize(720, 720);
        EXPECT_EQ(Named<RectTransform>("box").Size().x, 100);
        EXPECT_TRUE(Named("box").IsActive() && !Named("side").IsActive());
        Resize(1280, 720);
        Named("side").SetLocalPosition({5, 5, 0});
        Frame();
        EXPECT_EQ(Named("side").LocalPosition(), Vector3{});
        EXPECT_THAT(told, testing::ElementsAre("stands", "lies"));
    }
}

TEST_F(Adaptation, AnAnimatorTakesWhatItCanOfItsParameters) {
    const ExpectedLog type("不支持的类型：color"), value("float|x has no such value");
    Show(R"({"name": "box", "children": [{"name": "icon"}],
        "UIAnimator": {"clips": [{"name": "Born", "length": 0.1, "tracks": [
            {"field": "icon.scale", "points": [[0, 0], [1, 2]]}]}]},
        "AnimatorAdapt": {"LandscapeConfig": {"animParams": ["color|x|1", "float|x", "Int|speed|3"], "animName": "Born"}}})");
    Wait(0.2);
    EXPECT_EQ(Named<UIAnimator>("box").GetNumber("speed"), 3);
    EXPECT_EQ(Named("icon").LocalScale().x, 2);
}

TEST_F(Adaptation, OnlyTheCanvasOfAMatchHidesAndNoneOutlivesItsScene) {
    if (app.Need<Templates>().IndexOf("ui_recover_canvas") < 0) Describe("ui_recover_canvas", "{}");
    canvas->GetObject().Add<CanvasUtil>();
    const CanvasGroup& group = CanvasGroup::Of(canvas->GetObject());
    CanvasUtil::DoHideGameCanvas(app);
    EXPECT_TRUE(group.blocksRaycasts);

    canvas->GetObject().name = "OverLayCanvas";
    CanvasUtil::DoHideGameCanvas(app);
    EXPECT_FALSE(group.blocksRaycasts || group.interactable);
    Wait(0.2);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_TRUE(Named("ui_recover_canvas").IsActive());
    ChangeScene();
    EXPECT_FALSE(CanvasUtil::GameCanvas(app));
}

}  // namespace adaptation_test
