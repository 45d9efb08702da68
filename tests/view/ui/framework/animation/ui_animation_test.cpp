#include "view/ui/framework/animation/ui_animation.h"

#include <gmock/gmock.h>

#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/animation/looping_effects.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/framework/animation/ui_text_counter.h"

namespace ui_animation_test {

using testing::HasSubstr;

struct UiAnimationTest : UiFixture {
    UiAnimationTest() : UiFixture(StartView) {}

    UIAnimation& Animation(const std::string& json) { return *Show(json).Get<UIAnimation>(); }
    Vector2 PlaceOf(std::string_view name) { return Named<RectTransform>(name).AnchoredPosition(); }
};

TEST_F(UiAnimationTest, APanelGrowsIntoItsPlaceAndTakesNoTapsOnTheWay) {
    UIAnimation& animation = Animation(R"({"name": "panel", "CanvasGroup": {}, "rect": [500, 300],
        "SimplePanelAnimation": {"animContainer": "body", "canvasGroup": "/", "blackedges": ["edge"],
            "bornBasicModule": {"sizeDeltaScale": [1.2, 1], "transformScale": [0.8, 0.8], "offset": [0, -40], "duration": 0.3},
            "deathBasicModule": {"offset": [0, 40], "duration": 0.2}},
        "children": [{"name": "body"}, {"name": "edge", "Image": {}}]})");
    auto& body = Named<RectTransform>("body");
    auto& group = Named<CanvasGroup>("panel");
    for (int birth = 0; birth < 2; ++birth) {  // The second animation interrupts the first one.
        animation.PlayBornAnimation();
        EXPECT_NEAR(body.SizeDelta().x, 100, 0.01);
        EXPECT_FLOAT_EQ(body.GetObject().LocalScale().x, 0.8f);
        EXPECT_EQ(PlaceOf("body"), (Vector2{0, -40}));
        EXPECT_EQ(Named<Image>("edge").FillAmount(), 0);
        Frames(3);
        EXPECT_FALSE(group.blocksRaycasts);
    }
    Wait(0.4);
    EXPECT_EQ(body.WorldRect(), RectOf("panel"));
    EXPECT_TRUE(group.blocksRaycasts);
    EXPECT_EQ(group.alpha, 1);

    animation.PlayBornAnimation();
    animation.PlayDeathAnimation();
    EXPECT_FALSE(group.blocksRaycasts);
    Wait(0.5);
    EXPECT_FALSE(group.blocksRaycasts);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_EQ(PlaceOf("body"), (Vector2{0, 40}));
}

TEST_F(UiAnimationTest, WhoWaitsForTheBirthOfAPanelIsToldAlsoWhenItEndsBefore) {
    UIAnimation& animation = Animation(R"({"name": "panel", "CanvasGroup": {}, "SimplePanelAnimation":
        {"animContainer": "/", "canvasGroup": "/", "bornBasicModule": {"offset": [0, -40], "duration": 1}}})");
    int told = 0;
    animation.DoBornAnimation().OnComplete([&] { ++told; });
    Frames(2);
    Named("panel").DestroyNow();
    EXPECT_EQ(told, 1);
}

TEST_F(UiAnimationTest, AComplexPanelWakesAfterItsLongestStepUnlessItHasDied) {
    UIAnimation& animation = Animation(R"({"name": "panel", "CanvasGroup": {},
        "ComplexPanelAnimation": {"rootCanvasGroup": "/",
            "bornRectTransformModules": [{"rectTransform": "art", "localScale": [2, 2, 1], "duration": 0.6}],
            "bornImageModules": [{"image": "art", "delay": 0.2, "duration": 0.3}]},
        "children": [{"name": "art", "Image": {"fillAmount": 0.5}}]})");
    auto& group = Named<CanvasGroup>("panel");
    animation.PlayBornAnimation();
    EXPECT_EQ(Named<Image>("art").Alpha(), 0);
    Wait(0.55);
    EXPECT_FALSE(group.interactable);
    EXPECT_EQ(Named<Image>("art").FillAmount(), 0.5f);
    Wait(0.1);
    EXPECT_TRUE(group.interactable);

    animation.PlayBornAnimation();
    animation.PlayDeathAnimation();
    Wait(1);
    EXPECT_FALSE(group.interactable);

    Named("art").DestroyNow();
    const ExpectedLog warning("动画脚本存在空引用");
    animation.PlayBornAnimation();
    EXPECT_FALSE(group.blocksRaycasts);
}

TEST_F(UiAnimationTest, AHolderThatKeepsItsDirectionReturnsFromTheOtherSide) {
    UIAnimation& animation = Animation(R"({"name": "bar", "rect": ["top", 5, 0, 90, 40], "CanvasGroup": {},
        "SimpleShowHideUIAnimation": {"holder": "/", "holderCanvasGroup": "/", "offset": [0, 30],
            "isConsistentDirection": true, "showAnimDuration": 0.2, "hideAnimDuration": 0.2}})");
    animation.PlayShowAnimation();
    EXPECT_EQ(PlaceOf("bar"), (Vector2{5, 0})) << "it begins shown";
    animation.PlayHideAnimation();
    animation.PlayShowAnimation();
    EXPECT_EQ(PlaceOf("bar"), (Vector2{5, 30}));
    Wait(0.3);
    EXPECT_EQ(PlaceOf("bar"), (Vector2{5, 0}));
    animation.PlayHideAnimation();
    animation.PlayHideAnimation();
    Wait(0.3);
    EXPECT_EQ(PlaceOf("bar"), (Vector2{5, -30}));
    EXPECT_FALSE(Named<CanvasGroup>("bar").interactable);
}

TEST_F(UiAnimationTest, ItemsAreRevealedInTurnAlsoInAPause) {
    Describe("item", R"({"UIAnimator": {"clips": [{"name": "Born", "length": 0.5,
        "tracks": [{"field": "moveY", "points": [[0, -20], [1, 0]]}]}]}})");
    UIAnimation& animation = Animation(R"({"name": "list", "UIAnimation": {},
        "children": [{"name": "a", "base": "item"}, {"name": "b", "base": "item"}, {"name": "c", "base": "item"}]})");
    app.Need<FrameClock>().SetScale(0.1f);
    int steps = 0;
    const Tween byClips =
        animation.ShowItemsSequentiallyByAnimator(Named("list"), 0.2f, 0.1f, "Born", false, "empty", [&] { ++steps; });
    EXPECT_FLOAT_EQ(byClips.Length(), 0.9f);
    Wait(0.35);
    EXPECT_EQ(steps, 2);
    EXPECT_LT(PlaceOf("b").y, -15);
    EXPECT_EQ(Named("c").LocalScale(), Vector3{});
    Wait(0.7);
    EXPECT_NEAR(PlaceOf("b").y, 0, 0.001);

    EXPECT_FLOAT_EQ(animation.ShowItemsSequentially(Named("list"), 0.2f, 0.1f).Length(), 0.4f);
    Named("a").DestroyNow();
    Wait(0.35);
    EXPECT_TRUE(Named("b").IsActive());
    EXPECT_FALSE(Named("c").IsActive());
}

TEST_F(UiAnimationTest, LoopingEffectsFollowTheClockAndSurviveOddSettings) {
    const ExpectedLog warning("book正在使用帧动画脚本");
    Show(R"({"children": [{"name": "pulse", "Image": {}, "UIFade": {}},
        {"name": "book", "Image": {}, "UIFrameAnimation": {"frameRate": 0}},
        {"name": "flip", "Image": {}, "UIFrameAnimation": {"frames": ["plus", "minus", "lock", "home"]}},
        {"name": "tilt", "UIGyroscopeAnimation": {"MaxVerticalStrength": 0}}]})");
    const auto runUntil = [&](double seconds) {
        while (seconds - app.Need<FrameClock>().UnscaledTime() > 0.1) Frame();
        Frame({}, seconds - app.Need<FrameClock>().UnscaledTime());
    };
    runUntil(2.25);
    EXPECT_NEAR(Named<Image>("pulse").Alpha(), 0.75, 0.001);
    EXPECT_THAT(Named<Image>("flip").GetSprite()->path, testing::EndsWith("lock"));
    runUntil(3.25);
    EXPECT_NEAR(Named<Image>("pulse").Alpha(), 0.25, 0.001);
    Named<UIFade>("pulse").SetActive(false);
    Frame([](Input& input) { input.mouseMovement = {900, 900}; });
    EXPECT_EQ(Named<Image>("pulse").Alpha(), 1);
    EXPECT_EQ(PlaceOf("tilt"), (Vector2{20, 0}));
    Wait(4);
    EXPECT_NEAR(PlaceOf("tilt").x, 0, 0.1);
}

TEST_F(UiAnimationTest, ACounterAddsWhatItStillShowsAndThenGoes) {
    const Ref<Object> object = Show(R"({"Label": {}, "UITextCounter": {"Text": "/"}})");
    const Ref<Label> label = object->Get<Label>();
    int ends = 0;
    object->Get<UITextCounter>()->DoCounter(1, 1, 7, 0, [&] { ends += 10; });
    Wait(0.5);
    object->Get<UITextCounter>()->DoCounter(0, 1, 5, 0, [&] { ++ends; });
    EXPECT_THAT(label->Text(), HasSubstr(">+12<"));
    Wait(0.8);
    EXPECT_THAT(label->Text(), HasSubstr(">+6<"));
    Wait(0.6);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(object);
}

}  // namespace ui_animation_test
