#include "view/ui/widgets/basic/tool_tips_view.h"

#include "view/hud/stock/ui_resource_introduce.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace tool_tips_view_test {

struct ToolTips : MatchScreensFixture {
    ToolTips() {
        canvas = scene.Need<Scenes>().Root().AddChild("stage")->Add<Canvas>();
        target = RectTransform::Of(Make(R"({"rect": [60, 60]})"));
    }

    // Where the tip is, seen from its target: x is 1 for right and -1 for left, y is 1 for above and -1 for below. 0
    // means an overlap.
    Vector2 SideOfBody() const {
        const Rect body = RectOf("Content"), goal = target->WorldRect();
        return {float((body.x > goal.Max().x) - (body.Max().x < goal.x)),
                float((body.y > goal.Max().y) - (body.Max().y < goal.y))};
    }

    Scope& scene = Scene();
    Ref<RectTransform> target;
};

TEST_F(ToolTips, LieWhereThereIsRoomAndPointAtTheTarget) {
    const std::pair<Vector2, Vector2> cases[] = {
        {{0.03f, 0.3f}, {1, 1}}, {{0.03f, 0.9f}, {1, -1}}, {{0.97f, 0.3f}, {-1, 1}}, {{0.97f, 0.9f}, {-1, -1}},
        {{0.5f, 0.3f}, {0, 1}},  {{0.5f, 0.7f}, {0, -1}},  {{0.12f, 0.3f}, {1, 1}}};
    const auto tip = ShowToolTipView(scene, target, "", false);
    for (const int scale : {1, 3}) {
        screen.Resize(1280 * scale, 720 * scale);
        Frame();
        for (const auto& [place, side] : cases) {
            target->GetObject().SetPosition({place.x * float(screen.Width()), place.y * float(screen.Height()), 0});
            tip->ShowTips(target, "A sentence that is a good deal too long for a single line of a tip.", false);
            EXPECT_GT(RectOf("Content").x, float(screen.Width()));
            Wait(0.25);
            EXPECT_EQ(SideOfBody(), side) << place.x << " " << place.y;
            const Vector3 pointing = Named("Arrow").Right();
            EXPECT_NEAR(Dot(Vector2{pointing.x, pointing.y}, side / Distance(side, {})), -1, 1e-4);
            EXPECT_NEAR(RectOf("Content").width, 360.0f * float(scale), 0.1);
        }
    }
    tip->ShowTips(target, "Short.", false);
    tip->SetTipsDirection(TipDirection::Left);
    Wait(0.25);
    EXPECT_EQ(SideOfBody(), (Vector2{-1, 0}));
    target->GetObject().SetPosition({float(screen.Width()) - 100, 100, 0});
    tip->SetTipsDirection(TipDirection::UpperRight);
    Wait(0.25);
    EXPECT_EQ(SideOfBody(), (Vector2{-1, 1})) << "rather there than off the screen";
}

TEST_F(ToolTips, CloseAtATapOnlyWhenAskedTo) {
    const auto tip = ShowToolTipView(scene, target, "Wait.", false);
    int told = 0;
    tip->OnManuallyClose = [&] { ++told; };
    Wait(0.3);
    Tap("Content");
    EXPECT_FALSE(tip->IsClosed());

    tip->ShowTips(target, "Go on.", true);
    target->GetObject().Destroy();
    Wait(0.3);
    EXPECT_EQ(MiddleOf("Content"), (Vector2{640, 360})) << "without its target it can still be read";
    TapAt({5, 5});
    TapAt({5, 5});
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(scene.Need<UIViewSystem>().IsViewVisible<ToolTipsView>());
}

// The press that closes the tip also has its usual effect.
TEST_F(ToolTips, ThatExplainCloseAtTheNextPressWhichDoesWhatItIsFor) {
    target->GetObject().SetPosition({640, 360, 0});
    const Ref<Object> other = Make(R"({"name": "other", "rect": [60, 60], "Image": "circle", "Button": {}})");
    other->SetPosition({200, 200, 0});
    int pressed = 0;
    other->Get<Button>()->onClick.Listen(app, [&] { ++pressed; });
    const auto isShown = [&] { return scene.Need<UIViewSystem>().IsViewVisible<ToolTipsView>(); };
    ShowTip(*target, "This is it.");
    Wait(0.3);
    EXPECT_TRUE(isShown());
    TapAt({200, 200});
    EXPECT_FALSE(isShown());
    EXPECT_EQ(pressed, 1);

    ShowTip(*target, "This is it.");
    TapAt({640, 360});
    EXPECT_TRUE(isShown()) << "that is left to the target";
    ShowTip(*target, "This is it.");
    EXPECT_FALSE(isShown());
}

TEST_F(ToolTips, OnlyOfAGuideCloseOtherViews) {
    auto& views = scene.Need<UIViewSystem>();
    const auto isOpen = [&] { return views.IsViewVisible<UIResourceIntroduce>(); };
    views.ShowUIView<UIResourceIntroduce>("resource_intro");
    ShowTip(*target, "This is it.");
    EXPECT_TRUE(isOpen());
    ShowToolTipView(scene, target, "Here.", false);
    EXPECT_FALSE(isOpen());
}

TEST_F(ToolTips, StayWithTheirTargetWhenTheWindowIsResized) {
    target->SetPlacement(Anchor::TopRight, {-16, -16}, {60, 60});
    ShowToolTipView(scene, target, "Here.", false);
    Wait(0.3);
    const Vector2 way = MiddleOf("Arrow") - target->WorldRect().Center();
    screen.Resize(1800, 720);
    Frames(2);
    EXPECT_LT(Distance(MiddleOf("Arrow") - target->WorldRect().Center(), way), 1);
}

// For example, a card may still be growing when the guide points at it.
TEST_F(ToolTips, StayBesideATargetThatGrows) {
    target->GetObject().SetPosition({640, 360, 0});
    ShowToolTipView(scene, target, "This one.", false);
    Wait(0.3);
    target->GetObject().SetLocalScale({5, 5, 5});
    Frames(2);
    EXPECT_NE(SideOfBody(), Vector2{});
}

}  // namespace tool_tips_view_test
