#include "engine/ui/core/rect_transform.h"

#include "engine/ui/core/image.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"

namespace rect_transform_test {

using Rectangles = UiFixture;

TEST_F(Rectangles, StandWhereTheirTemplateSays) {
    const std::pair<std::string, Rect> cases[] = {
        {"{}", {0, 0, 1280, 720}},
        {"[200, 100]", {540, 310, 200, 100}},
        {R"(["top_left", 10, -20, 200, 100])", {10, 600, 200, 100}},
        {R"(["fill_bottom", 0, 64])", {0, 0, 1280, 64}},
        {R"({"margin": [10, 20, 30, 40]})", {10, 40, 1240, 660}},
        {R"({"anchor": "fill_top", "size": [0, 64], "margin": [16, 8]})", {16, 648, 1248, 64}},
        {R"({"anchor": "right", "size": [100, 100], "pivot": [0, 0]})", {1280, 360, 100, 100}},
        {R"({"anchor": [0.25, 0, 0.5, 0.5]})", {320, 0, 320, 360}},
    };
    for (const auto& [rect, expected] : cases) {
        EXPECT_EQ(Make(R"({"rect": )" + rect + "}").Get<RectTransform>()->WorldRect(), expected) << rect;
    }
    const ExpectedLog log("middle is none of TopLeft, Top,");
    const ExpectedLog missing("is missing");
    Make(R"({"rect": "middle"})");
}

TEST_F(Rectangles, FollowTheScreenAlsoWhileInactive) {
    Show(R"({"active": false, "children": [{"name": "corner", "rect": ["top_right", -10, -10, 100, 50]}]})");
    screen.Resize(2400, 1080);
    Frame();
    EXPECT_EQ(canvas->ScaleFactor(), 1.5f);
    EXPECT_EQ(RectOf("corner"), (Rect{2235, 990, 150, 75}));

    screen.Resize(1024, 768);
    Frame();
    EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 0.8f) << "all of the reference fits";
    canvas->SetMatchWidthOrHeight(1);
    EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 768 / 720.0f);
}

TEST_F(Rectangles, TakeAPixelAsTheirPositionWhateverItsDepth) {
    screen.Resize(2560, 1440);
    Object& mark = Show(R"({"name": "mark", "rect": ["bottom_left", 40, 40], "Image": {}})");
    mark.SetPosition({300, 200, 55});
    EXPECT_EQ(mark.Get<RectTransform>()->AnchoredPosition(), (Vector2{150, 100}));
    EXPECT_TRUE(mark.Get<RectTransform>()->Contains({310, 210}));

    screen.Resize(1280, 720);
    Frame();
    EXPECT_EQ(RectOf("mark"), (Rect{150, 100, 40, 40}));
}

TEST_F(Rectangles, ATemplateChangesTheLookOfItsBaseInALine) {
    Describe(
        "slot",
        R"({"rect": [64, 64], "Image": "slot", "children": [{"name": "icon", "active": false, "Image": "home"}]})");
    Show(R"({"base": "slot", "Image": {"fillMethod": "counter_clock"}, "icon/Image": "lock", "icon/active": true})");
    EXPECT_TRUE(Named("icon").IsActive());
    EXPECT_TRUE(Named<Image>("icon").GetSprite()->path.ends_with("lock"));
    const Image& frame = *Named("icon").Parent()->Get<Image>();
    EXPECT_TRUE(frame.GetSprite()->path.ends_with("slot"));
    EXPECT_EQ(frame.fillMethod, FillMethod::CounterClock);
}

}  // namespace rect_transform_test
