#include "view/ui/widgets/flying/flying_icon.h"

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/ui_fixture.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/flying/flying_icon_stream.h"
#include "view/ui/widgets/flying/flying_target_copy.h"

namespace flying_icon_test {

struct FlyingIcons : UiFixture {
    FlyingIcons() : UiFixture(StartView) {}

    Scope& scene = canvas->GetScope();
    Ref<RectTransform> counter = RectTransform::Of(Show(R"({"rect": ["bottom_left", 50, 50], "Image": {}})"));
};

TEST_F(FlyingIcons, StayOverTheirSourceThenFlyIntoTheCounter) {
    Camera& camera = scene.Get<Camera>();
    Show(R"({"FlyingIconHolder": {}})");
    const Ref<Object> icon =
        app.Need<Templates>().Instantiate("resource_flying_icon", FlyingIconHolder::In(scene)->GetObject());
    icon->Get<FlyingIcon>()->Init(counter, {0, 0, 20}, {0, 2, 0}, {30, 0, 0});
    EXPECT_EQ(icon->LocalScale().x, 0);
    Frames(3);
    camera.position.x = 3;
    Frame();
    const Vector3 source = scene.Get<CameraUtil>().WorldToScreenPoint({0, 2, 20});
    EXPECT_LT(Distance(icon->Position(), source), 0.01f);

    Wait(0.4);
    camera.position.x = 6;
    Frame();
    EXPECT_LT(Distance(icon->Position(), source), 0.01f) << "it has let go";
    Vector2 last;
    for (int frame = 0; frame < 2000 && icon; ++frame) {
        last = MiddleOf("picture");
        Frame({}, 0.001);
    }
    ASSERT_FALSE(icon);
    EXPECT_LT(Distance(last, {30, 0}), 5);
    EXPECT_FLOAT_EQ(counter->GetObject().LocalScale().x, 1.2f);
    Wait(0.3);
    EXPECT_EQ(counter->GetObject().LocalScale().x, 1);
}

TEST_F(FlyingIcons, TheFlightTakesItsTimeWithinBounds) {
    app.Need<FrameClock>().SetScale(0.1f);
    for (const auto& [distance, seconds] : {std::pair{200.f, 0.3}, {600.f, 0.6}, {2000.f, 1.0}, {700.f, 0.0}}) {
        auto& icon = *Make(R"({"base": "exp_flying_icon", "FlyingIconScreenPosOnly":
                               {"drop_time": 0.1, "drop_distance": 0, "flying_time_min": 0.3}})")
                          .Get<FlyingIconScreenPosOnly>();
        bool arrived = false;
        icon.OnComplete = [&] { arrived = true; };
        icon.Init({distance, 0, 0}, counter, {});
        if (seconds == 0) counter->GetObject().Destroy();
        int frames = 0;
        while (!arrived && ++frames < 200) Frame({}, 0.01);
        EXPECT_NEAR(frames * 0.01, 0.1 + seconds, 0.045) << distance;
    }
}

TEST_F(FlyingIcons, AStreamEndsWithItsTarget) {
    Object& holder = app.Need<EUIViewManager>().PanelHolder();
    const auto icons = [&] { return holder.GetAllWithin<FlyingIconScreenPosOnly>(); };
    ShowFlyingIconScreenPosOnly(scene, 5, counter, {}, 0.09f);
    EXPECT_EQ(icons().size(), 1);
    Frames(7);
    EXPECT_EQ(icons().size(), 3);
    for (const auto& icon : icons()) {
        EXPECT_NEAR(icon->GetObject().Position().x, 640, 100);
        EXPECT_NEAR(icon->GetObject().Position().y, 360, 100);
    }
    counter->GetObject().Destroy();
    Frames(4);
    EXPECT_EQ(icons().size(), 3);
    Wait(0.5);
    EXPECT_EQ(icons().size(), 0);
}

TEST_F(FlyingIcons, TheCopyOfATargetShowsOnlyWhileThatIsCovered) {
    Object& cover = Show(R"({"Image": {}})");
    Object& copy = Make(R"({"rect": ["bottom_left", 50, 50], "Image": {}, "CanvasGroup": {}, "FlyingTargetCopy": {}})");
    copy.Get<FlyingTargetCopy>()->original = counter;
    float& alpha = copy.Get<CanvasGroup>()->alpha;
    Frames(2);
    EXPECT_EQ(alpha, 1);
    copy.Get<FlyingTargetCopy>()->HideSelf();
    Wait(0.25);
    EXPECT_EQ(std::exchange(alpha, 1), 0);
    cover.DestroyNow();
    Frame();
    EXPECT_EQ(alpha, 0);
}

TEST_F(FlyingIcons, ACounterThatHangsFromItsCornerCountsAsSeen) {
    Object& card = Show(R"({"rect": ["top_left", 16, -16, 200, 60], "Image": {}})");
    EXPECT_FALSE(FlyingTargetCopy::IsUIElementCovered(RectTransform::Of(card)));
}

}  // namespace flying_icon_test
