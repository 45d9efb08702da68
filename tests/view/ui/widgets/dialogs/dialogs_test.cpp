#include "engine/ui/ui_fixture.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/dialogs/box_reward_change_view_animation.h"
#include "view/ui/widgets/dialogs/tips_view_big_animation.h"

namespace dialogs_test {

struct DialogAnimations : UiFixture {
    DialogAnimations() : UiFixture(StartView) {}
    float ScaleOf(std::string_view name) { return Named<RectTransform>(name).GetObject().LocalScale().x; }
};

TEST_F(DialogAnimations, ATitlePopsInWithItsPanel) {
    Show(R"({"name": "news", "CanvasGroup": {}, "children": [{"name": "band", "children": [{"name": "text"}]}],
        "TipsViewBigAnimation": {"animContainer": "band", "canvasGroup": "", "TitleTransf": "text",
            "bornBasicModule": {"duration": 0.3}}})")
        .Get<UIAnimation>()
        ->PlayBornAnimation();
    EXPECT_EQ(ScaleOf("text"), 2);
    Wait(0.4);
    EXPECT_FLOAT_EQ(ScaleOf("text"), 1);
    EXPECT_EQ(Named<CanvasGroup>("news").alpha, 1);
}

TEST_F(DialogAnimations, RewardsChangeBeforeThePlayerGoesOn) {
    constexpr char Reward[] =
        R"({"UIAnimator": {"clips": [{"name": "ChangeOut", "length": 0.2}, {"name": "ChangeIn", "length": 0.2}]}})";
    const std::string rewards = std::string("[") + Reward + ", " + Reward + "]";
    auto& animation = *Show(R"({"name": "change", "CanvasGroup": {}, "children": [{"name": "old", "children": )" +
                            rewards + R"(}, {"name": "new", "children": )" + rewards +
                            R"(}, {"name": "go_on", "Button": {}}, {"name": "how", "Label": {"text": "Go on"}}],
        "BoxRewardChangeViewAnimation": {"animContainer": "", "canvasGroup": "", "OriginHolder": "old", "ChangedHolder": "new",
            "ContinueButton": "go_on", "ContinueText": "how", "itemInterval": 0.2, "bornBasicModule": {"duration": 0.2}}})")
                           .Get<BoxRewardChangeViewAnimation>();
    animation.PlayBornAnimation();
    EXPECT_EQ(Named<CanvasGroup>("change").alpha, 0);
    animation.AddBornDelay(0.5f);
    animation.PlayShowAnimation();
    Wait(0.8);
    EXPECT_EQ(Named<CanvasGroup>("change").alpha, 1);
    EXPECT_FALSE(Named<Button>("go_on").interactable);
    Wait(1);
    EXPECT_TRUE(Named<Button>("go_on").interactable && Named<Label>("how").GetObject().IsActive());
}

}  // namespace dialogs_test
