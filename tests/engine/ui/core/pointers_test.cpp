/*
 * Sends touches and mouse input through the UI and checks which elements hear which events, in
 * what order, and which elements a point hits. Listeners append words to heard, and TakeHeard
 * empties it, so an expectation covers what happened since the last one. The usual scene is a key
 * in the middle of a larger list, so that a gesture can leave the key and still be over the list.
 */
#include "engine/ui/core/pointers.h"

#include <gmock/gmock.h>

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/ui_fixture.h"
#include "support/expected_log.h"

namespace pointers_test {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr Vector2 Middle = {640, 360};

struct Pointing : UiFixture {
    // Repeated words are merged, so a drag over many frames is recorded once. The word is captured
    // by value because the listener outlives the call.
    void Note(Event<PointerData>& event, std::string word) {
        event.Listen(app, [this, word](const PointerData&) {
            if (heard.empty() || heard.back() != word) heard.push_back(word);
        });
    }
    void NotePresses(std::string_view name) {
        auto& trigger = Named<EventTrigger>(name);
        Note(trigger.onDown, "down");
        Note(trigger.onUp, "up");
        Note(trigger.onClick, "click");
    }
    // Kept apart from the presses because listening for drags decides who takes the gesture, and
    // with it whether a click remains.
    void NoteDrags(std::string_view name) {
        auto& trigger = Named<EventTrigger>(name);
        Note(trigger.onBeginDrag, "begin");
        Note(trigger.onDrag, "drag");
        Note(trigger.onEndDrag, "end");
    }
    // The key has no image: its child face is hit and the event climbs to the key's trigger.
    void ShowKeyInList() {
        Show(R"({"name": "list", "rect": [400, 400], "Image": {}, "EventTrigger": {}, "CanvasGroup": {}, "children": [
            {"name": "key", "rect": [100, 100], "EventTrigger": {}, "children": [{"name": "face", "Image": {}}]}]})");
        NotePresses("key");
    }
    std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }
    std::vector<std::string> HitsAt(Vector2 pixel) {
        std::vector<std::string> names;
        for (const Ref<Object>& hit : app.Need<Canvases>().RaycastAll(pixel)) names.push_back(hit->name);
        return names;
    }

    std::vector<std::string> heard;
};

TEST_F(Pointing, AClickNeedsTheReleaseOverTheSameElementAndNoDrag) {
    ShowKeyInList();
    Tap("key");
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up", "click"));
    Drag(Middle, {30, 0});
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up", "click")) << "nobody drags";
    // The key reaches 50 from the middle, so 30 ends on it and 90 beside it.
    Drag(Middle, {90, 0});
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));
    Touch(0, TouchPhase::Began, Middle);
    Touch(0, TouchPhase::Canceled, Middle);
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));

    // Now the list takes over the drag: the key hears up before begin and loses its click.
    NoteDrags("list");
    Drag(Middle, {30, 0});
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up", "begin", "drag", "end"));
    // A key that drags itself remains pressed until the release, so up comes after drag.
    NoteDrags("key");
    Drag(Middle, {30, 0});
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "begin", "drag", "up", "end"));
}

TEST_F(Pointing, WhatMovesAwayFromUnderARestingFingerIsStillClicked) {
    ShowKeyInList();
    for (const float strayed : {0, 5, 30}) {
        Touch(0, TouchPhase::Began, Middle);
        Named("key").SetLocalPosition(Named("key").LocalPosition() + Vector3{0, 120, 0});
        Touch(0, TouchPhase::Ended, Middle + Vector2{strayed, 0});
        Named("key").SetLocalPosition({});
        if (strayed < 10)
            EXPECT_THAT(TakeHeard(), ElementsAre("down", "up", "click"));
        else
            EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));
    }
}

TEST_F(Pointing, WhatMovesAwayAndIsHiddenOrCoveredIsNotClicked) {
    ShowKeyInList();
    const auto heardAfter = [&](const std::function<void()>& meanwhile) {
        Touch(0, TouchPhase::Began, Middle);
        Named("key").SetLocalPosition({0, 120, 0});
        meanwhile();
        Touch(0, TouchPhase::Ended, Middle);
        Named("key").SetLocalPosition({});
        return TakeHeard();
    };
    EXPECT_THAT(heardAfter([&] { Named("key").SetLocalScale({}); }), ElementsAre("down", "up"));
    Named("key").SetLocalScale({1, 1, 1});
    // The panel reaches 200 up and the moved key 170, so the key is covered entirely. The panel
    // stays in the scene, so this case comes last.
    EXPECT_THAT(heardAfter([&] { Show(R"({"name": "panel", "rect": [400, 400], "Image": {}})"); }),
                ElementsAre("down", "up"));
}

TEST_F(Pointing, TheMouseHoversAndClicksWithinAFrame) {
    ShowKeyInList();
    Note(Named<EventTrigger>("key").onEnter, "enter");
    Note(Named<EventTrigger>("key").onExit, "exit");
    Note(Named<EventTrigger>("list").onWheel, "wheel");
    MoveMouse(Middle, 1);
    // Press and release within one frame must both be heard, not just the final state.
    Frame([](Input& input) { input.FeedMouse(true, Middle), input.FeedMouse(false, Middle); });
    Frame();
    MoveMouse({});
    EXPECT_THAT(TakeHeard(), ElementsAre("enter", "wheel", "down", "up", "click", "exit"));
}

TEST_F(Pointing, AGroupThatIsSwitchedOffUnderTheFingerGivesNoClick) {
    ShowKeyInList();
    // The member pointer selects the flag. An inert group still blocks and is hit; without
    // blocksRaycasts the point hits nothing.
    for (bool CanvasGroup::*flag : {&CanvasGroup::interactable, &CanvasGroup::blocksRaycasts}) {
        Touch(0, TouchPhase::Began, Middle);
        Named<CanvasGroup>("list").*flag = false;
        Touch(0, TouchPhase::Ended, Middle);
        Tap("key");
        EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));
        EXPECT_EQ(HitsAt(Middle).empty(), flag == &CanvasGroup::blocksRaycasts);
        Named<CanvasGroup>("list").*flag = true;
    }
}

TEST_F(Pointing, AnElementMayEndUnderTheFinger) {
    ShowKeyInList();
    // Destroys the list and the key between up and the click that would follow.
    Named<EventTrigger>("key").onUp.Listen(*canvas, [&](const PointerData&) { Named("list").DestroyNow(); });
    Tap("key");
    EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));
}

TEST_F(Pointing, HitsComeFromTheFrontAndOnlyFromWhatIsSeen) {
    Show(R"({"children": [
        {"name": "above", "Canvas": {"sortingOrder": 5}, "Image": {}},
        {"name": "back", "Image": {}, "children": [{"name": "child", "Image": {}}]},
        {"name": "hidden", "scale": [0, 0, 0], "children": [{"Image": {}}]},
        {"name": "inactive", "active": false, "Image": {}},
        {"name": "decoration", "Image": {"raycastTarget": false}},
        {"rect": ["left", 100, 100], "Mask": {}, "children": [{"name": "clipped", "rect": [4000, 100], "Image": {}}]},
        {"CanvasGroup": {"alpha": 0, "blocksRaycasts": false}, "Image": {}, "children": [
            {"name": "dialog", "CanvasGroup": {"ignoreParentGroups": true}, "Image": {}}]},
        {"name": "turned", "rect": [400, 10], "rotation": [0, 0, 90], "TouchArea": {}}]})");
    // Turned by 90 degrees, the strip covers y from 160 to 560 and includes 400. The mask keeps
    // clipped out, although it is 4000 wide; dialog ignores its parent's group and remains.
    EXPECT_THAT(HitsAt({640, 400}), ElementsAre("above", "turned", "dialog", "child", "back"));
    EXPECT_THAT(HitsAt({50, 360}), ElementsAre("above", "dialog", "clipped", "child", "back"));
    // Painting and hitting differ: decoration is painted but not hit, turned is hit but not
    // painted.
    EXPECT_EQ(app.Need<Painter>().Quads().quads.size(), 6u) << "back, child, decoration, clipped, dialog, above";
}

TEST_F(Pointing, LeavingTheWindowWithTheMouseDownGivesNoClick) {
    ShowKeyInList();
    for (const auto& [inBackground, hasFocus] : {std::pair(true, true), {false, false}}) {
        Frame([](Input& input) { input.FeedMouse(true, Middle); });
        Frame([&](Input& input) {
            // The window is left in the very frame that brings the release.
            input.inBackground = inBackground;
            input.hasFocus = hasFocus;
            input.FeedMouse(false, Middle);
        });
        EXPECT_THAT(TakeHeard(), ElementsAre("down", "up"));
        Frame([](Input& input) { input.inBackground = false, input.hasFocus = true; });
    }
}

TEST_F(Pointing, AnElementThatEndsWhileItIsPaintedIsOnlyLogged) {
    struct Vanishing : ElementPart {
        void Paint(Painter&) override { GetObject().DestroyNow(); }
    };
    ShowKeyInList();
    Named("face").Add<Vanishing>();
    const ExpectedLog failure("Painting failed");
    Frames(2);
    // With face gone, the key has nothing left to hit; the list remains.
    EXPECT_THAT(HitsAt(Middle), ElementsAre("list"));
}

}  // namespace pointers_test
