#include "engine/ui/layout/linear_layout_group.h"
#include "engine/ui/layout/transform_util.h"
#include "engine/ui/text/label.h"
#include "engine/ui/ui_fixture.h"

namespace layout_test {

// A text with a fixed area. It counts how often its size is asked for.
struct Prose : ElementPart {
    Extent Measure(Axis axis) override {
        ++measured;
        const float height = area / GetRectTransform().Size().x;
        return axis == Axis::Horizontal ? Extent{0, area / 10, 0} : Extent{height, height, 0};
    }

    float area = 6000;
    int measured = 0;
};

struct Layout : UiFixture {
    // Lays out the children a, b and c in a group of 400 × 100 at the screen's lower left corner.
    std::array<Rect, 3> Arranged(const std::string& group, const std::string& a, const std::string& b) {
        Object& made = Show(R"({"rect": ["bottom_left", 400, 100], )" + group + R"(, "children": [{"name": "a", )" + a +
                            R"(}, {"name": "b", )" + b + R"(}, {"active": false}, {"name": "c", "rect": [50, 20]}]})");
        const std::array rects = {RectOf("a"), RectOf("b"), RectOf("c")};
        made.DestroyNow();
        return rects;
    }
};

TEST_F(Layout, GroupsShareTheirRoom) {
    const std::string small = R"("rect": [50, 20])", plain = R"("rect": {})";
    const std::string flexible = R"("LayoutElement": {"flexible": [1, 1]})";
    const std::string grid = R"("Grid": {"cellSize": [150, 40], "spacing": [10, 10])";
    const struct {
        std::string group, a, b;
        std::array<Rect, 3> expected;
    } cases[] = {
        {R"("Row": 10)", small, small, {{{0, 40, 50, 20}, {60, 40, 50, 20}, {120, 40, 50, 20}}}},
        {R"("Row": {"align": "top_right", "padding": [5]})",
         small,
         plain,
         {{{295, 75, 50, 20}, {345, 5, 0, 90}, {345, 75, 50, 20}}}},
        {R"("Row": 10)", small, flexible, {{{0, 40, 50, 20}, {60, 0, 280, 100}, {350, 40, 50, 20}}}},
        {R"("Row": {"equal": true, "spacing": 20})",
         small,
         small,
         {{{0, 40, 120, 20}, {140, 40, 120, 20}, {280, 40, 120, 20}}}},
        {R"("Column": 0)",
         R"("rect": ["fill_width", 0, 30])",
         R"("LayoutElement": {"ignoreLayout": true})",
         {{{0, 70, 400, 30}, {0, 0, 400, 100}, {175, 50, 50, 20}}}},
        {grid + "}", plain, plain, {{{0, 60, 150, 40}, {160, 60, 150, 40}, {0, 10, 150, 40}}}},
        {grid + R"(, "startAxis": "vertical", "startCorner": "lower_right", "constraint": "fixed_row_count"})",
         plain,
         plain,
         {{{160, 10, 150, 40}, {160, 60, 150, 40}, {0, 10, 150, 40}}}},
    };
    for (const auto& [group, a, b, expected] : cases) EXPECT_EQ(Arranged(group, a, b), expected) << group << b;
}

TEST_F(Layout, HeightsFollowWidthsThroughNestedGroups) {
    Make(R"({"name": "box", "rect": [320, 0], "ContentFitter": "height", "Column": {"padding": [10]}, "children": [
        {"Row": 0, "children": [{"rect": [100, 10]}, {"name": "text"}]}, {"name": "below", "rect": [10, 50]}]})");
    Named("text").Add<Prose>();
    Frame();
    EXPECT_FLOAT_EQ(RectOf("text").width, 200);
    EXPECT_FLOAT_EQ(RectOf("box").height, 10 + 30 + 50 + 10);

    Named<RectTransform>("box").SetSizeDelta({220, 0});
    Named<RectTransform>("below").RebuildLayoutNow();
    EXPECT_NEAR(RectOf("box").height, 10 + 60 + 50 + 10, 0.01);
    EXPECT_NEAR(RectOf("below").y, RectOf("box").y + 10, 0.01);
}

TEST_F(Layout, FollowsWhatHappensToTheTree) {
    Object& row = Show(R"({"name": "row", "rect": "bottom_left", "ContentFitter": "both", "Row": 0, "children": [
        {"name": "a", "rect": [10, 10]}, {"name": "b", "rect": [20, 10]}, {"name": "c", "rect": [40, 10]}]})");
    const auto widthAfter = [&](auto change) { return change(), Frame(), RectOf("row").width; };
    EXPECT_EQ(widthAfter([&] { Named("c").SetSiblingIndex(0); }), 70);
    EXPECT_EQ(RectOf("a").x, 40);
    EXPECT_EQ(widthAfter([&] { Named("a").SetActive(false); }), 60);
    EXPECT_EQ(widthAfter([&] { Named("b").SetParent(canvas->GetObject()); }), 40);
    EXPECT_EQ(widthAfter([&] { Named("a").SetActive(true), Named("c").Destroy(); }), 10);
    EXPECT_EQ(widthAfter([&] { TransformUtil::CleanChildren(row); }), 0);
}

TEST_F(Layout, OnlyWhatHasChangedIsMeasuredAgain) {
    Make(R"({"Row": {"equal": true}, "children": [
        {"Column": 0, "children": [{"name": "left"}]}, {"Column": 0, "children": [{"name": "right"}]}]})");
    Prose &left = *Named("left").Add<Prose>(), &right = *Named("right").Add<Prose>();
    Frame();
    EXPECT_EQ(left.measured, 2) << "once for each axis";

    right.GetRectTransform().MarkLayoutDirty();
    Frames(3);
    EXPECT_EQ(left.measured, 2);
    EXPECT_EQ(right.measured, 4);
}

TEST_F(Layout, AButtonAndItsPanelGrowWithTheirTexts) {
    Show(
        R"({"name": "panel", "base": "kit_panel", "children": [{"name": "text", "Label": {}}, {"name": "ok", "base": "kit_button"}]})");
    const Rect panel = RectOf("panel");
    EXPECT_EQ(RectOf("ok").width, 180);
    for (const char* label : {"text", "ok/label"})
        Named<Label>(label).SetText("Send every soldier to the northern gate");
    Frame();
    EXPECT_GT(RectOf("ok").width, 300);

    Named<Label>("text").SetText(std::string(400, 'm'));
    Frame();
    EXPECT_EQ(RectOf("panel").width, panel.width);
    EXPECT_GT(RectOf("panel").height, panel.height + 100);
    EXPECT_FALSE(Named<Label>("text").Overflows());
}

}  // namespace layout_test
