#include <gmock/gmock.h>

#include "engine/motion/tweens.h"
#include "engine/ui/core/image.h"
#include "engine/ui/ui_fixture.h"
#include "support/allocation_counter.h"
#include "support/expected_log.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"

namespace followers_test {

using testing::ElementsAre;

struct DriftingRig : Component {
    void LateUpdated() override { GetScope().Get<Camera>().position.x += 0.1f; }
};

struct Followers : UiFixture {
    Followers() : UiFixture(StartView) {
        scene.Get<Camera>();
        scene.Need<EventBus>().Listen<ON_SCENE_FOLLOWER_DESTROYED>(
            listener, [this](const UISceneFollower& follower) { goneTags.push_back(follower.icon_tag); });
    }

    Ref<UISceneFollower> BarAt(Vector3 point) {
        const auto bar = Make(R"({"base": "kit_scene_bar"})").Get<UISceneFollower>();
        bar->followConstantPos = true;
        bar->constantPos = point;
        return bar;
    }

    float DistanceTo(Vector3 point, const UISceneFollower& follower) {
        return Distance(follower.GetObject().Position(), scene.Get<CameraUtil>().WorldToScreenPoint(point));
    }

    Scope& scene = canvas->GetScope();
    std::vector<int> goneTags;
    Owner listener;
};

TEST_F(Followers, NeverTrailTheCameraAndEndWithTheirObject) {
    const Ref<Object> wolf = app.Need<Scenes>().Root().AddChild("wolf");
    const auto bar = Make(R"({"base": "kit_scene_bar", "UISceneFollower": {"offset": [0, 2, 0], "icon_tag": 7}})")
                         .Get<UISceneFollower>();
    bar->following_obj = wolf;
    bar->hide = true;  // Has no effect while the bar follows an object.
    wolf->SetPosition({1, 0, 20});
    Frame();
    wolf->Add<DriftingRig>();  // From now on, the camera moves in each frame.
    Frames(3);
    EXPECT_LT(DistanceTo({1, 2, 20}, *bar), 0.01f);

    const AllocationCounter allocations;
    Frames(3);
    EXPECT_EQ(allocations.Count(), 0);

    wolf->DestroyNow();
    Frame();
    EXPECT_FALSE(bar);
    EXPECT_THAT(goneTags, ElementsAre(7));
}

TEST_F(Followers, AreInPlaceInTheFrameOfTheirBirthUnlessHidden) {
    Ref<UISceneFollower> bar;
    app.Need<Tweens>().After(listener, 0, [&] { bar = BarAt({3, 1, 20}); });
    while (!bar) Frame();
    EXPECT_LT(DistanceTo({3, 1, 20}, *bar), 0.01f);
    bar->hide = true;
    Frame();
    EXPECT_EQ(bar->GetObject().Position(), (Vector3{-1000, -1000, 0}));
}

TEST_F(Followers, FadeAndGoByTheirOwnClock) {
    const auto scaled = BarAt({0, 0, 9}), unscaled = BarAt({0, 0, 9});
    scaled->auto_destroy_after = unscaled->auto_destroy_after = 2;
    unscaled->UseUnscaledTime = true;
    app.Need<FrameClock>().SetScale(0.5f);
    const auto alphaOf = [](const Ref<UISceneFollower>& bar) { return bar->GetObject().Get<Image>()->Alpha(); };
    Wait(1.5);
    unscaled->RecalculateDestroyTime();
    Wait(1.9);
    EXPECT_EQ(alphaOf(unscaled), 1);
    Wait(0.4);
    EXPECT_LT(alphaOf(unscaled), 1);
    EXPECT_EQ(alphaOf(scaled), 1);
    Wait(1);
    EXPECT_FALSE(unscaled);
    Wait(1);
    EXPECT_LT(alphaOf(scaled), 0.2f);
    Wait(0.6);
    EXPECT_FALSE(scaled);
}

TEST_F(Followers, WaitAtTheRimForWhatIsOutOfSight) {
    screen.Resize(1000, 500);
    canvas->SetReferenceResolution({500, 250});
    auto& mark = *Make(R"({"rect": [20, 10], "SceneFollowerInsideScreen": {"followConstantPos": true,
                                                                           "safeArea": [30, 40]}})")
                      .Get<UISceneFollower>();
    const auto place = [&](Vector2 pixel, float distance) {
        const Vector3 way = scene.Get<CameraUtil>().ScreenPointToRay(pixel).direction;
        mark.constantPos = way * distance;
        Frame();
        return RectTransform::Of(mark.GetObject()).ToScreen({});
    };
    const struct {
        Vector2 seen;
        float distance;
        Vector2 placed;
    } cases[] = {{{300, 100}, 9, {300, 100}},
                 {{-400, 450}, 9, {50, 350}},
                 {{500, 900}, 9, {500, 450}},
                 {{700, -150}, 9, {600, 50}},
                 {{700, 350}, -9, {100, 50}}};
    for (const auto& [seen, distance, placed] : cases)
        EXPECT_LT(Distance(place(seen, distance), placed), 0.1f) << seen.x;
    mark.SetInsideScreen(false);
    EXPECT_NEAR(place({-400, 450}, 9).x, -400, 0.1f);
}

TEST_F(Followers, KeepClearOfWhatLiesAtTheRim) {
    screen.Resize(1000, 500);
    canvas->SetReferenceResolution({500, 250});
    Object& signs = Show(R"({"children": [{"ScreenObstacles": {"first": "/button"}, "children": [
            {"name": "sign", "rect": [20, 20], "SceneFollowerInsideScreen": {"followConstantPos": true}}]},
        {"name": "button", "rect": ["right", 0, 0, 50, 50], "Button": {}},
        {"name": "hidden", "active": false, "rect": ["top", 0, 0, 500, 100], "Button": {}}]})");
    UISceneFollower& sign = *signs.GetWithin<UISceneFollower>();
    const auto place = [&](Vector2 pixel) {
        sign.constantPos = scene.Get<CameraUtil>().ScreenPointToRay(pixel).direction * 9;
        Frame();
        return RectTransform::Of(sign.GetObject()).ToScreen({});
    };
    EXPECT_LT(Distance(place({1500, 250}), {980, 340}), 3) << "beside the button, still at the rim";
    EXPECT_LT(Distance(place({950, 250}), {860, 250}), 0.1f) << "in view, but behind the button";
    EXPECT_LT(Distance(place({700, 250}), {700, 250}), 0.1f);
    EXPECT_LT(Distance(place({1500, 1250}), {730, 480}), 0.1f) << "what is hidden is not in the way";
}

TEST_F(Followers, AnElbowIsThreeSegmentsThatOverlap) {
    Object& sheet = Show(R"({"rect": ["bottom_left", 300, 300], "UILineDrawer": {}})");
    auto& drawer = *sheet.Get<UILineDrawer>();
    EXPECT_EQ(drawer.AddLine({0, 0}, {100, 50}, 4), 0);
    Frame();
    std::vector<Rect> segments;
    for (const Ref<Object>& segment : sheet.Children()) segments.push_back(RectTransform::Of(*segment).WorldRect());
    EXPECT_THAT(segments, ElementsAre(Rect{98, 23, 4, 29}, Rect{-2, 23, 104, 4}, Rect{-2, -2, 4, 29}));

    const ExpectedLog refusal("AddStraightLineById");
    drawer.AddStraightLineById(0, {0, 0}, {9, 9}, 4);
    EXPECT_EQ(drawer.AddLine({0, 9}, {9, 0}, 1), 1);
    drawer.RemoveLineById(0);
    drawer.RemoveLineById(5);
    Frame();
    EXPECT_EQ(sheet.ChildCount(), 3);
    drawer.RemoveAllLines();
    Frame();
    EXPECT_EQ(sheet.ChildCount(), 0);
}

}  // namespace followers_test
