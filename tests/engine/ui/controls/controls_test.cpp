/*
 * Plays touches and mouse input against buttons, tabs, sliders and dropdowns built from JSON, then
 * checks what was painted, heard and changed. The fixture collects sounds and refusals in told as
 * they occur, and the tests add their own entries there or in values. Both lists are compared
 * whole, so a surplus or misplaced event fails too.
 */
#include <gmock/gmock.h>

#include "engine/template/register_all.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/dropdown.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/controls/ui_feedback.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/text/label.h"
#include "engine/ui/ui_fixture.h"

namespace controls_test {

using testing::ElementsAre;

// Stands for a screen that ends itself: the JSON names Close as a click handler, and running it
// destroys the object, and the button with it.
struct Dialog : Component {
    void Close() { GetObject().Destroy(); }
    HANDLERS(Dialog, Close)
};

struct Controls : UiFixture {
    Controls() {
        // The name Dialog has to be registered before a test builds JSON that uses it.
        RegisterAll<Dialog>(app.Need<ComponentTypes>(), app.Need<Handlers>());
        for (auto* event : {&app.Need<UiFeedback>().sound, &app.Need<UiFeedback>().refusal}) {
            event->Listen(app, [this](const std::string& key) { told.push_back(key); });
        }
    }
    // Reads a corner of the first painted quad, which shows shifting and graying; at throws if
    // nothing was painted.
    const QuadVertex& FirstCorner() { return app.Need<Painter>().Quads().quads.at(0)[0]; }

    std::vector<std::string> told;
    std::vector<int> values;
};

TEST_F(Controls, AButtonAnswersAtOnceAndAllHearItThoughTheFirstClosesItsScreen) {
    const Ref<Object> dialog =
        Show(R"({"Dialog": {}, "children": [{"name": "ok", "base": "kit_button", "Button": {"onClick": "Close"}}]})");
    const Owner guide, gone;
    Named<Button>("ok").onClick.Listen(gone, [&] { told.push_back("gone"); });
    Named<Button>("ok").onClick.Listen(guide, [&] { told.push_back("guide"); });
    Named<Button>("ok").onClick.Erase(gone);
    const float left = FirstCorner().position.x;

    Touch(0, TouchPhase::Began, MiddleOf("ok"));
    EXPECT_GT(FirstCorner().position.x, left + 2);
    Touch(0, TouchPhase::Ended, MiddleOf("ok"));
    // The guide is still told although Close destroys the dialog during the same click.
    EXPECT_THAT(told, ElementsAre("sfx_basic_button_click", "guide"));
    EXPECT_FALSE(dialog);
}

TEST_F(Controls, AButtonThatCannotBePressedIsGrayAndSaysWhy) {
    // Dialog sits on the button's own object, so ok would turn false if Close ran.
    const Ref<Object> ok =
        Show(R"({"name": "ok", "base": "kit_button", "Dialog": {}, "Button": {"onClick": "Close"}})");
    EXPECT_EQ(FirstCorner().gray, 0);
    ok->Get<Button>()->SetInteractable(false, "no wood");
    Tap("ok");
    EXPECT_EQ(FirstCorner().gray, 1);
    EXPECT_THAT(told, ElementsAre("basic_button_click_negative", "no wood"));
    EXPECT_TRUE(ok);
}

TEST_F(Controls, OneTabIsOnAndShowsItsPage) {
    Make(
        R"({"children": [{"name": "first_page"}, {"name": "second_page"}, {"name": "tabs", "base": "kit_tabs", "children": [
        {"name": "first", "base": "kit_tab", "Toggle": {"page": "/first_page"}},
        {"name": "second", "base": "kit_tab", "Toggle": {"page": "/second_page"}}]}]})");
    // Listening starts before the first frame so that the initial choice, 0, is recorded.
    Named<ToggleGroup>("tabs").onChosen.Listen(app, [&](int index) { values.push_back(index); });
    Frame();
    EXPECT_TRUE(Named("first_page").IsActive() && !Named("second_page").IsActive());
    Tap("second");
    Tap("second");
    EXPECT_TRUE(!Named("first_page").IsActive() && Named("second_page").IsActive());

    // With this set, a tap on the active tab leaves none chosen, reported as -1.
    Named<ToggleGroup>("tabs").allowSwitchOff = true;
    Tap("second");
    EXPECT_THAT(values, ElementsAre(0, 1, -1));
}

TEST_F(Controls, ASliderFollowsTheFingerButLeavesItsListToScroll) {
    Show(R"({"base": "kit_scroll", "content/children": [{"rect": [0, 300]},
        {"name": "volume", "base": "kit_slider", "Slider": {"maxValue": 10, "wholeNumbers": true}}, {"rect": [0, 2000]}]})");
    Named<Slider>("volume").onValueChanged.Listen(app, [&](float value) { values.push_back(int(value)); });
    // The middle of 0 to 10 gives 5; the pull by 500 then runs into the maximum.
    Tap("volume");
    EXPECT_NEAR(MiddleOf("handle").x, MiddleOf("volume").x, 0.01);
    Drag(MiddleOf("volume"), {500, 0}, 1);
    const float height = MiddleOf("volume").y;
    // An upward pull belongs to the list: it moves the slider along but adds no value.
    Drag(MiddleOf("volume"), {0, 100});
    EXPECT_THAT(values, ElementsAre(5, 10));
    EXPECT_GT(MiddleOf("volume").y, height + 90);
}

TEST_F(Controls, ADropdownOpensOverItsMaskAndClosesAtAnyClick) {
    Show(
        R"({"children": [{"name": "other", "base": "kit_toggle"}, {"rect": ["bottom", 300, 50], "Mask": {}, "children": [
        {"name": "who", "base": "kit_dropdown", "Dropdown": {"options": ["Ann", "<b>Bob", "Cai"]}}]}]})");
    auto& dropdown = Named<Dropdown>("who");
    dropdown.onValueChanged.Listen(app, [&](int index) { values.push_back(index); });
    Tap("who");
    // The mask is 50 high at the screen's bottom, so the sheet has to open above it and outside
    // it.
    EXPECT_GE(RectOf("sheet").y, RectOf("who").Max().y) << "there is no room below";
    Tap("item_1");
    EXPECT_THAT(values, ElementsAre(1));
    EXPECT_EQ(Named<Label>("who/label").ParsedText(), "<b>Bob");
    EXPECT_FALSE(dropdown.IsExpanded());

    Tap("who");
    // The tap that closes the sheet is used up: the toggle it lands on stays off.
    Tap("other");
    EXPECT_FALSE(dropdown.IsExpanded() || Named<Toggle>("other").IsOn());
}

TEST_F(Controls, AnOpenDropdownKeepsItsPageStillAndNeverLocksTheScreen) {
    Show(R"({"name": "page", "base": "kit_scroll", "CanvasGroup": {}, "content/children": [
        {"name": "who", "base": "kit_dropdown", "Dropdown": {"options": ["Ann", "Bob"]}}, {"rect": [0, 2000]}]})");
    auto& dropdown = Named<Dropdown>("who");
    const Vector2 place = MiddleOf("who"), beside = {100, 100};
    // Each way has to close the sheet without moving the page. The last leaves the page switched
    // off, so it has to stay last, or the next tap could not open the dropdown.
    const std::function<void()> ways[] = {
        [&] { MoveMouse(beside, 1); },
        [&] {
            Drag(beside, {0, 200});
        },
        [&] { dropdown.interactable = false, Frame(), dropdown.interactable = true; },
        [&] { Named<CanvasGroup>("page").interactable = false; },
    };
    for (const auto& way : ways) {
        Tap("who");
        MoveMouse(MiddleOf("item_1"), 1);
        EXPECT_TRUE(dropdown.IsExpanded()) << &way - ways;
        way();
        Wait(0.5);
        EXPECT_FALSE(dropdown.IsExpanded()) << &way - ways;
        EXPECT_EQ(MiddleOf("who"), place) << &way - ways;
    }
}

}  // namespace controls_test
