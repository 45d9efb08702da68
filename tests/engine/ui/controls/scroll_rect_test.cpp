/*
 * Drags, throws and wheels scrolling lists and checks where they come to rest, which rows a long
 * list keeps, and whether a still screen costs nothing. Offsets grow from 0 at the top, while
 * screen positions grow upward, so a finger moving up raises the offset. Where gliding or
 * springing is expected, the tests let time pass before they check.
 */
#include "engine/ui/controls/scroll_rect.h"

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/ui_fixture.h"
#include "support/allocation_counter.h"

namespace scroll_rect_test {

constexpr Vector2 Middle = {640, 360};

struct Scrolling : UiFixture {
    // A list of 400 by 400 units. Its only row is a button, 2,400 units high.
    ScrollRect& ShowList() {
        Show(R"({"name": "list", "base": "kit_scroll", "rect": [400, 400], "content/children": [
            {"name": "row", "rect": ["fill_width", 0, 2400], "Image": {}, "Button": {}}]})");
        Named<Button>("row").onClick.Listen(app, [this] { ++clicks; });
        return Named<ScrollRect>("list");
    }

    int clicks = 0;
};

TEST_F(Scrolling, FollowsTheFingerAndGlidesOnlyWhenThrown) {
    ScrollRect& list = ShowList();
    Drag(Middle, {0, 100}, 5, 10);
    Wait(1);
    EXPECT_NEAR(list.Offset().y, 100, 0.5);

    Drag(Middle, {0, 150});
    Frames(3);
    const float caught = list.Offset().y;
    // The two pulls make 250, so anything above 300 comes from gliding.
    EXPECT_GT(caught, 300);
    // A touch on a moving list catches it and is not passed on as a click.
    TapAt(Middle);
    Wait(1);
    EXPECT_EQ(list.Offset().y, caught);
    EXPECT_EQ(clicks, 0) << "that touch only stopped it";
    TapAt(Middle);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Scrolling, SpringsBackFromItsEndsAndComesToRest) {
    ScrollRect& list = ShowList();
    Drag(Middle, {0, -200});
    EXPECT_LT(list.Offset().y, -20);
    EXPECT_GT(list.Offset().y, -150);
    Wait(1);
    EXPECT_NEAR(list.Offset().y, 0, 0.01);

    list.ToEnd(0.2f);
    Wait(0.3);
    EXPECT_NEAR(list.Offset().y, 2000, 0.01);
    // The content is now shorter than the view, which leaves no range to divide the offset by.
    Named<RectTransform>("row").SetSizeDelta({0, 100});
    Frame();
    EXPECT_NEAR(list.Offset().y, 0, 0.01);
    EXPECT_EQ(list.NormalizedPosition(), Vector2{}) << "all is seen";
}

TEST_F(Scrolling, ObeysTheWheelAndItsBar) {
    ScrollRect& list = ShowList();
    // Three notches down and two up leave one, worth 180.
    for (const float notches : {-3.0f, 1.0f, 1.0f}) MoveMouse(Middle, notches);
    Wait(1);
    EXPECT_NEAR(list.Offset().y, 180, 0.01);

    Drag(MiddleOf("thumb"), {0, -1000});
    EXPECT_NEAR(list.Offset().y, 2000, 0.01);
    EXPECT_NEAR(RectOf("thumb").y, RectOf("list").y, 0.01);
}

TEST_F(Scrolling, ALongListHasOnlyTheRowsThatAreSeen) {
    Describe("row", R"({"Image": {}})");
    Show(R"({"name": "list", "base": "kit_list", "rect": [414, 400],
        "RecyclingList": {"row": "row", "rowLength": 90, "spacing": 10, "columns": 2}})");
    auto& list = Named<RecyclingList>("list");
    int bound = 0;
    const auto bind = [&](int index, Object& row) { ++bound, row.name = std::to_string(index); };
    list.SetRows(10000, bind);
    // The list's top is at 560, so y is 560 - 90 = 470; x is 433 + 195 + 10 = 638.
    EXPECT_EQ(RectOf("1"), (Rect{638, 470, 195, 90}));

    bound = 0;
    Drag(Middle, {0, 110}, 5, 10);
    EXPECT_EQ(bound, 2) << "one line has come in";
    list.ScrollToRow(9999);
    EXPECT_NEAR(RectOf("9998").y, RectOf("list").y, 0.1);
    EXPECT_EQ(Named("content").ChildCount(), 10);

    list.SetRows(3, bind);
    EXPECT_NEAR(RectOf("2").y, 370, 0.1);
    EXPECT_FALSE(list.RowAt(3));

    // A row destroyed from outside must not be handed out again until Refresh has rebuilt it.
    list.RowAt(1)->DestroyNow();
    EXPECT_FALSE(list.RowAt(1));
    list.Refresh();
    EXPECT_EQ(RectOf("1"), (Rect{638, 470, 195, 90}));
}

TEST_F(Scrolling, SectionsOfAListHaveHeadingsUnlessTheyAreEmpty) {
    Describe("row", R"({"Image": {}})");
    Describe("heading", R"({"Image": {}})");
    Show(R"({"name": "list", "base": "kit_list", "rect": [414, 400], "RecyclingList":
        {"row": "row", "rowLength": 90, "spacing": 10, "columns": 2, "heading": "heading", "headingLength": 30}})");
    auto& list = Named<RecyclingList>("list");
    list.SetSections(
        {3, 0, 1000, 1}, [](int index, Object& row) { row.name = std::to_string(index); },
        [](int section, Object& heading) { heading.name = "section " + std::to_string(section); });
    // Below the heading at 530, lines start at 430 and 330; the empty section adds nothing, so the
    // next heading is at 330 - 10 - 30 = 290.
    EXPECT_EQ(RectOf("section 0"), (Rect{433, 530, 400, 30}));
    EXPECT_EQ(RectOf("2"), (Rect{433, 330, 195, 90}));
    EXPECT_EQ(RectOf("section 2"), (Rect{433, 290, 400, 30}));
    EXPECT_EQ(RectOf("3").y, 190);

    list.ScrollToRow(1003);
    EXPECT_NEAR(RectOf("1003").y, RectOf("list").y, 0.1) << "the last section's only row";
    EXPECT_TRUE(Named("section 3").IsActive());
    EXPECT_EQ(list.Count(), 1004);
}

TEST_F(Scrolling, AScreenAtRestDoesNoLayoutAndNoAllocation) {
    // Counts each measuring and arranging; count starts null, so it must be set before the first
    // layout.
    struct Watcher : ElementPart {
        bool ArrangesChildren() const override { return true; }
        void ArrangeChildren(Axis) override { ++*count; }
        Extent Measure(Axis) override { return ++*count, Extent{}; }
        int* count = nullptr;
    };
    Make(
        R"({"base": "kit_panel", "title/Label": {"text": "Town 城"}, "children": [{"base": "kit_scroll", "rect": [400, 300],
        "content/children": [{"name": "watched"}, {"base": "kit_button", "label/Label": {"text": "Build"}}, {"base": "kit_slider"},
        {"base": "kit_toggle"}, {"base": "kit_dropdown"}, {"base": "kit_slot"}]}]})");
    int layouts = 0;
    Named("watched").Add<Watcher>()->count = &layouts;
    Frame();
    Drag(Middle, {0, 200});
    MoveMouse(Middle);
    Wait(3);
    // Layout must have happened before the rest, or the zero below would prove nothing; the
    // exchange also resets the count.
    ASSERT_GT(std::exchange(layouts, 0), 0);

    const AllocationCounter allocations;
    Frames(30);
    EXPECT_EQ(allocations.Count(), 0);
    EXPECT_EQ(layouts, 0);
}

}  // namespace scroll_rect_test
