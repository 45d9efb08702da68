/*
 * Plays the game with random touches, mouse moves, keys and window sizes, one action for each call
 * of Next. An action runs its own frames through the PlayedApp, and up to five idle frames follow.
 * Its points come from Place, which often aims at a control that can be hit. The choices are drawn
 * from one SeededRandom, so a seed repeats a run only while the draws keep their number and order
 * and the app behaves the same.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/app/played_app.h"
#include "engine/random/seeded_random.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/core/canvases.h"

// A monkey at the screen. It taps, drags, pinches and types at random, also beyond the screen's edges.
class RandomTouches {
public:
    // Keeps a reference to the game, which must outlive this object.
    RandomTouches(PlayedApp& game, int seed) : random(seed), _game(game) {}

    void Next() {
        const int choice = random.Next(0, 100);
        // The limits add up in percent: 45 for a tap, 52 - 45 = 7 for a double tap, then 12, 8,
        // 12, 5, 7 and 2, and the last 2 for a new screen size.
        if (choice < 45) {
            _game.TapAt(Place());
        } else if (choice < 52) {
            // Drawn once, so that both taps hit the same spot.
            const Vector2 place = Place();
            _game.TapAt(place);
            _game.TapAt(place);
        } else if (choice < 64) {
            const Vector2 from = Place();
            // Drag takes a distance and not a target, hence the subtraction. With few or no
            // resting frames, a list may glide on afterwards.
            _game.Drag(from, Place() - from, random.Next(1, 8), random.Next(0, 3));
        } else if (choice < 72) {
            Pinch();
        } else if (choice < 84) {
            UseMouse();
        } else if (choice < 89) {
            Rest();
        } else if (choice < 96) {
            Type();
        } else if (choice < 98) {
            SwitchAway();
        } else {
            const auto [width, height] = Pick<std::pair<int, int>>({{1280, 720}, {1024, 768}, {2400, 1080}});
            _game.screen.Resize(width, height);
        }
        _game.Frames(random.Next(0, 6));
    }

    // Often a button, otherwise a point on the screen or beyond its edges.
    Vector2 Place() {
        const int choice = random.Next(0, 10);
        if (choice < 5) {
            if (const Ref<Selectable> control = SomeControl()) return MiddleOf(*control);
        }
        // One choice in ten reaches beyond the edges, from -150 to 250 percent: -1920 to 3200 on a
        // width of 1280. Otherwise it is 0 to 100 percent, with both edges included.
        const int beyond = choice == 9 ? 150 : 0;  // In percent of the screen.
        const auto along = [&](int length) { return float(length * random.Next(-beyond, 101 + beyond)) / 100; };
        const float x = along(_game.screen.Width());
        return {x, along(_game.screen.Height())};
    }

    template <typename T>
    T Pick(const std::vector<T>& choices) {
        // The upper bound of Next is exclusive, so the index stays below the size. The list must
        // not be empty; SomeControl checks that before it picks.
        return choices[size_t(random.Next(0, int(choices.size())))];
    }

    SeededRandom random;

private:
    static Vector2 MiddleOf(const Selectable& control) {
        return RectTransform::Of(control.GetObject()).WorldRect().Center();
    }
    bool IsOnScreen(const Selectable& control) const {
        const Vector2 middle = MiddleOf(control);
        return Rect{0, 0, float(_game.screen.Width()), float(_game.screen.Height())}.Contains(middle);
    }
    // Prefers a control that is not covered by another.
    Ref<Selectable> SomeControl() {
        constexpr int Tries = 10;
        auto& scenes = _game.app.Need<Scenes>();
        std::vector<Ref<Selectable>> controls;
        for (const Object* root : {&scenes.Root(), &scenes.KeptRoot()}) {
            for (const Ref<Selectable>& control : root->GetAllWithin<Selectable>()) {
                if (control->GetObject().IsActive() && IsOnScreen(*control)) controls.push_back(control);
            }
        }
        if (controls.empty()) return {};
        Ref<Selectable> found = Pick(controls);
        // The first pick counts as a try, so up to nine more follow, and they may repeat. The last
        // one is returned even if it is covered.
        for (int tried = 1; tried < Tries && IsCovered(*found); ++tried) found = Pick(controls);
        return found;
    }
    bool IsCovered(const Selectable& control) const {
        // Climbs from the topmost object at that point to its parents. A hit on a button's own
        // label thus counts as the button. If the ray hits nothing, the control counts as covered.
        Ref<Object> hit = _game.app.Need<Canvases>().Raycast(MiddleOf(control));
        while (hit && hit.TryGet() != &control.GetObject()) hit = hit->Parent();
        return !hit;
    }

    // Two fingers that move at the same time. They lift in the same frame, or one after the other.
    void Pinch() {
        // Braced lists are evaluated from left to right, so the four places are drawn in a fixed
        // order.
        const Vector2 from[] = {Place(), Place()}, to[] = {Place(), Place()};
        const int frames = random.Next(1, 8);
        const auto feed = [&](Input& input, int finger, TouchPhase phase, float part) {
            input.Feed(finger, phase, from[finger] + (to[finger] - from[finger]) * part);
        };
        const auto feedBoth = [&](TouchPhase phase, float part) {
            _game.Frame([&](Input& input) { feed(input, 0, phase, part), feed(input, 1, phase, part); });
        };
        feedBoth(TouchPhase::Began, 0);
        for (int frame = 1; frame <= frames; ++frame) feedBoth(TouchPhase::Moved, float(frame) / float(frames));
        const TouchPhase end = random.Next(0, 5) == 0 ? TouchPhase::Canceled : TouchPhase::Ended;
        if (random.Next(0, 2) == 0) return feedBoth(end, 1);
        // One finger lifts at its target. The other goes back to the middle of its way, alone on
        // the screen for a frame, and lifts there.
        const int first = random.Next(0, 2);
        _game.Frame([&](Input& input) { feed(input, first, end, 1); });
        _game.Frame([&](Input& input) { feed(input, 1 - first, TouchPhase::Moved, 0.5f); });
        _game.Frame([&](Input& input) { feed(input, 1 - first, end, 0.5f); });
    }

    void UseMouse() {
        // Half of the time the mouse stays in place, which makes a click; otherwise it drags.
        const Vector2 from = Place(), to = random.Next(0, 2) == 0 ? from : Place();
        _game.MoveMouse(from, float(random.Next(-2, 3)));
        _game.Frame([&](Input& input) { input.FeedMouse(true, from); });
        for (const float part : {0.3f, 0.6f, 1.0f}) _game.MoveMouse(from + (to - from) * part);
        _game.Frame([&](Input& input) { input.FeedMouse(false, to); });
    }

    // Holds a finger still, or only waits. Some frames are very long.
    void Rest() {
        const Vector2 place = Place();
        const bool holds = random.Next(0, 2) == 0;
        if (holds) _game.Touch(0, TouchPhase::Began, place);
        // The 20 frames last between 0.02 s and 20 s in all, so a held finger can be a short or a
        // very long press.
        for (int frame = 0; frame < 20; ++frame) _game.Frame({}, Pick<double>({0.001, PlayedApp::FrameTime, 0.2, 1}));
        if (holds) _game.Touch(0, TouchPhase::Ended, place);
    }

    void Type() {
        using enum KeyStroke::Key;
        // Among these are a number beyond 32 bits, markup, a format placeholder, control
        // characters, stacked accents, joined emoji, right-to-left text and 300 letters without a
        // break.
        const std::string text = Pick<std::string>({"Ann", "1", "-99999999999999", " ", "<size=999>", "{0}", "\n\t\x01",
                                                    "José", "e\u0301\u0302\u0303", "千里江山", "👩‍🌾", "🇩🇪",
                                                    "\uFFFF", "דוד 12", "สมชาย", "\u202Eolleh", std::string(300, 'W')});
        // Text is listed four times among 18 entries, so it comes up in 2 of 9 cases. The drawn
        // text is dropped for the other keys.
        const auto key = Pick<KeyStroke::Key>({Text, Text, Text, Text, Left, Right, Up, Down, Home, End, Backspace,
                                               Delete, Enter, Escape, SelectAll, Copy, Cut, Paste});
        const bool shift = random.Next(0, 2) == 0;
        const char letter = Pick<char>({'q', 'e', 'w', ' ', '1'});
        _game.Frame([&](Input& input) {
            input.strokes = {{key, key == Text ? text : "", shift}};
            input.FeedKey(size_t(letter), true);
        });
        // Lifts the letter key again, so that it is not held into the next action.
        _game.Frame([&](Input& input) { input.FeedKey(size_t(letter), false); });
    }

    // Leaves the game's window, or sends the game to the background, and comes back.
    void SwitchAway() {
        const bool hides = random.Next(0, 2) == 0;
        _game.Frame([&](Input& input) { input.hasFocus = false, input.inBackground = hides; });
        _game.Frames(2);
        // Sets both flags back, whichever way the game was left, so that the next action finds it
        // in front.
        _game.Frame([](Input& input) { input.hasFocus = true, input.inBackground = false; });
    }

    PlayedApp& _game;
};
