#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <optional>
#include <utility>
#include <vector>

#include "engine/screen/quick_taps.h"
#include "engine/screen/screen.h"
#include "engine/screen/wraps_sdl3.h"

namespace window_test {

// With SDL 3, a test cannot send typed text.
class WindowTyping : public testing::Test {
protected:
    void SetUp() override {
        if (WrapsSdl3()) GTEST_SKIP() << "SDL 3 takes typed text only from the keyboard";
    }
};

TEST(Window, TranslatesTheWheelMinimisingFocusAndClosing) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    const auto feed = [&](SDL_Event event) {
        SDL_PushEvent(&event);
        window->Read(input);
    };

    feed({.wheel = {.type = SDL_MOUSEWHEEL, .y = 1, .preciseY = 1}});  // The wheel turns away from the player.
    EXPECT_EQ(input.wheel, -1) << "which zooms in";

    SDL_HideWindow(SDL_GL_GetCurrentWindow());
    feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MAXIMIZED}});
    EXPECT_TRUE(input.inBackground) << "on X11, a maximised window that is minimised also sends this";
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    SDL_ShowWindow(SDL_GL_GetCurrentWindow());
    window->Read(input);
    EXPECT_FALSE(input.inBackground);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());

    feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    EXPECT_FALSE(input.hasFocus);
    feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}});
    EXPECT_TRUE(input.hasFocus);

    feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_CLOSE}});
    EXPECT_TRUE(std::exchange(input.quitRequested, false));
    feed({.wheel = {.type = SDL_MOUSEWHEEL}});
    EXPECT_FALSE(input.quitRequested) << "once";
}

TEST_F(WindowTyping, LeavesTheKeysToAnInputMethodWhileItComposes) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    window->BeginTyping({}, false);
    Input input;
    const auto feed = [&](std::vector<SDL_Event> events) {
        for (SDL_Event& event : events) SDL_PushEvent(&event);
        window->Read(input);
    };
    const auto key = [](SDL_Keycode code, Uint16 held = 0) {
        SDL_Event event = {.type = SDL_KEYDOWN};
        event.key.keysym.sym = code;
        event.key.keysym.mod = held;
        return event;
    };
    SDL_Event composing = {.type = SDL_TEXTEDITING}, chosen = {.type = SDL_TEXTINPUT};
    SDL_strlcpy(composing.edit.text, "cheng", sizeof composing.edit.text);
    SDL_strlcpy(chosen.text.text, "城", sizeof chosen.text.text);
    composing.edit.length = 5;

    feed({composing, key(SDLK_BACKSPACE), key(SDLK_c, KMOD_LCTRL)});
    EXPECT_EQ(input.composition, "cheng");
    EXPECT_EQ(input.compositionCaret, 5);
    EXPECT_TRUE(input.strokes.empty());

    feed({chosen, key(SDLK_v), key(SDLK_v, KMOD_LCTRL)});
    EXPECT_EQ(input.composition, "");
    ASSERT_EQ(input.strokes.size(), 2u);
    EXPECT_EQ(input.strokes[0].text, "城");
    EXPECT_EQ(input.strokes[1].key, KeyStroke::Paste);
}

// Some input methods send an unfinished text after all, when the next field has the focus.
TEST_F(WindowTyping, TheNextFieldGetsNothingThatWasMeantForTheLast) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    window->BeginTyping({}, false);
    Input input;
    const auto feed = [&](std::vector<SDL_Event> events) {
        for (SDL_Event& event : events) SDL_PushEvent(&event);
        window->Read(input);
    };
    SDL_Event composing = {.type = SDL_TEXTEDITING}, sent = {.type = SDL_TEXTINPUT};
    SDL_strlcpy(composing.edit.text, "nguyễn", sizeof composing.edit.text);
    SDL_strlcpy(sent.text.text, "nguyễn", sizeof sent.text.text);
    const SDL_Event press = {.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}};

    feed({composing, press});
    EXPECT_EQ(input.composition, "nguyễn");
    EXPECT_FALSE(input.mousePressed) << "the field must see the composition first";
    feed({});
    EXPECT_TRUE(input.mousePressed);
    window->EndTyping();
    input.composition.clear();
    window->BeginTyping({}, false);
    feed({{.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT}}, sent});
    EXPECT_TRUE(input.strokes.empty());
    feed({sent});
    EXPECT_EQ(input.strokes.size(), 1u) << "the player can type it again";
}

TEST_F(WindowTyping, ShortcutsWorkInEachLayout) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    const auto press = [&](SDL_Scancode place, char32_t letter, Uint16 held = 0) {
        SDL_Event event = {.key = {.type = SDL_KEYDOWN, .keysym = {place, SDL_Keycode(letter), held, 0}}};
        SDL_PushEvent(&event);
        window->Read(input);
    };
    window->BeginTyping({}, false);
    press(SDL_SCANCODE_V, U'м', KMOD_LCTRL);
    ASSERT_EQ(input.strokes.size(), 1u);
    EXPECT_EQ(input.strokes[0].key, KeyStroke::Paste);
    for (const size_t typed : {0u, 1u}) {
        SDL_Event letter = {.text = {.type = SDL_TEXTINPUT, .text = "м"}};
        SDL_PushEvent(&letter);
        window->Read(input);
        EXPECT_EQ(input.strokes.size(), typed) << "the first one comes with the shortcut";
    }
    window->EndTyping();
    press(SDL_SCANCODE_Q, U';');  // Greek.
    EXPECT_TRUE(input.IsHeld('q'));
    press(SDL_SCANCODE_Q, U'a');  // French.
    EXPECT_TRUE(input.IsHeld('a'));
}

TEST(Window, AHeldKeySubmitsOrClosesOnlyOnce) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    for (const auto& [code, repeats] : {std::pair(SDLK_RETURN, false), {SDLK_ESCAPE, false}, {SDLK_BACKSPACE, true}}) {
        SDL_Event held = {.key = {.type = SDL_KEYDOWN, .repeat = 1, .keysym = {.sym = code}}};
        SDL_PushEvent(&held);
        window->Read(input);
        EXPECT_EQ(input.strokes.size(), repeats ? 1u : 0u);
    }
}

TEST(Window, TheTabKeyAlsoLeavesAPassword) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    for (const bool isPassword : {true, false}) {
        window->BeginTyping({}, isPassword);
        window->Read(input);
        SDL_Event tab = {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_TAB, .mod = Uint16(SDL_GetModState())}}};
        SDL_PushEvent(&tab);
        window->Read(input);
        EXPECT_EQ(input.strokes.size(), 1u);
        EXPECT_EQ(bool(SDL_GetModState() & KMOD_ALT), isPassword && !WrapsSdl3()) << "keeps input methods away";
    }
}

TEST(Window, NoKeyIsHeldForEverBecauseAnInputMethodTookItsRelease) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    SDL_Event down = {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_q}}};
    SDL_PushEvent(&down);
    window->Read(input);
    EXPECT_TRUE(input.IsHeld('q'));
    window->BeginTyping({}, false);
    window->Read(input);
    window->EndTyping();
    EXPECT_FALSE(input.IsHeld('q'));
    SDL_PushEvent(&down);
    window->Read(input);
    EXPECT_TRUE(input.IsHeld('q')) << "a key that is still held repeats";
}

TEST(Window, KeepsAQuickClickInItsPlaceAndLetsGoWhenThePlayerLeaves) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    const auto button = [](Uint32 type, int x) {
        return SDL_Event{.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x}};
    };
    SDL_Event focusLost = {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    for (const bool isHidden : {false, true}) {
        for (SDL_Event event :
             {button(SDL_MOUSEBUTTONDOWN, 10), button(SDL_MOUSEBUTTONUP, 11),
              SDL_Event{.motion = {.type = SDL_MOUSEMOTION, .x = 40}}, button(SDL_MOUSEBUTTONDOWN, 50)})
            SDL_PushEvent(&event);
        isHidden ? SDL_HideWindow(SDL_GL_GetCurrentWindow()) : (void)SDL_PushEvent(&focusLost);

        Input input;
        for (const auto& [x, held] : {std::pair{10.5f, true}, {10.5f, false}, {50.5f, true}, {50.5f, false}}) {
            window->Read(input);
            EXPECT_EQ(input.mousePosition.x, x);
            EXPECT_LT(input.mousePosition.y, 64) << "the uppermost row is on the screen";
            EXPECT_EQ(input.mouseHeld, held);
            EXPECT_EQ(input.mouseReleased, !held);
        }
    }
}

TEST(Window, ForgetsTheFingersWhenThePlayerLeaves) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    const SDL_Event press = {.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3}};
    const SDL_Event focusLost = {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    const auto feed = [&](std::vector<SDL_Event> events) {
        for (SDL_Event& event : events) SDL_PushEvent(&event);
        window->Read(input);
        return input.touches.size() == 1 ? input.touches[0].phase : TouchPhase::Ended;
    };
    EXPECT_EQ(feed({press}), TouchPhase::Began);
    EXPECT_EQ(feed({focusLost, press}), TouchPhase::Canceled);
    EXPECT_EQ(feed({}), TouchPhase::Began);
}

// Plays an unsteady double click and then a drag, first with the mouse and then with a finger.
TEST(Window, TakesATapWholeAndAllElseStepByStepHoweverSlowTheFrame) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 100, 100);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    const auto mouse = [](Uint32 type, int x) {
        if (type == SDL_MOUSEMOTION) return SDL_Event{.motion = {.type = type, .x = x}};
        return SDL_Event{.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x}};
    };
    const auto finger = [](Uint32 type, int x) {
        return SDL_Event{.tfinger = {.type = type, .fingerId = 3, .x = (float(x) + 0.5f) / 100}};
    };
    Input input;
    const auto play = [&](const auto& event, Uint32 down, Uint32 move, Uint32 up) {
        for (SDL_Event next : {event(down, 10), event(move, 11), event(up, 12), event(down, 12), event(up, 12),
                               event(down, 13), event(move, 20), event(move, 27), event(up, 41), event(down, 50)})
            SDL_PushEvent(&next);
    };

    play(mouse, SDL_MOUSEBUTTONDOWN, SDL_MOUSEMOTION, SDL_MOUSEBUTTONUP);
    for (const auto& [x, isTap] : {std::pair{10.5f, true}, {12.5f, true}, {13.5f, false}}) {
        window->Read(input);
        EXPECT_TRUE(input.mousePressed);
        EXPECT_EQ(input.mousePosition.x, x);
        const std::optional<Input> ends = EndQuickTaps(input);
        ASSERT_EQ(ends.has_value(), isTap);
        EXPECT_TRUE(!isTap || (ends->mouseReleased && !ends->mousePressed));
    }
    window->Read(input);
    EXPECT_TRUE(input.mouseReleased);
    EXPECT_EQ(input.mousePosition.x, 41.5f);
    window->Read(input);
    EXPECT_EQ(input.mousePosition.x, 50.5f);

    play(finger, SDL_FINGERDOWN, SDL_FINGERMOTION, SDL_FINGERUP);
    for (const auto& [x, isTap] : {std::pair{10.5f, true}, {12.5f, true}, {13.5f, false}}) {
        window->Read(input);
        ASSERT_EQ(input.touches.size(), 1u) << "two taps are not two fingers";
        EXPECT_EQ(input.touches[0].phase, TouchPhase::Began);
        EXPECT_NEAR(input.touches[0].position.x, x, 0.01);
        const std::optional<Input> ends = EndQuickTaps(input);
        ASSERT_EQ(ends.has_value(), isTap);
        EXPECT_TRUE(!isTap || ends->touches.at(0).phase == TouchPhase::Ended);
    }
    window->Read(input);
    EXPECT_EQ(input.touches.at(0).phase, TouchPhase::Ended);
    EXPECT_NEAR(input.touches.at(0).position.x, 41.5f, 0.01);
}

// If a press overtook the letters typed before it, they would go to the wrong text field.
TEST_F(WindowTyping, KeepsPressesAndTypingInTheirOrder) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    window->BeginTyping({}, false);
    const SDL_Event typed = {.text = {.type = SDL_TEXTINPUT, .text = "a"}};
    const auto press = [](Uint32 type) { return SDL_Event{.button = {.type = type, .button = SDL_BUTTON_LEFT}}; };
    const auto touch = [](Uint32 type) { return SDL_Event{.tfinger = {.type = type}}; };
    for (SDL_Event next : {typed, press(SDL_MOUSEBUTTONDOWN), press(SDL_MOUSEBUTTONUP), typed, touch(SDL_FINGERDOWN),
                           touch(SDL_FINGERUP), typed})
        SDL_PushEvent(&next);
    Input input;
    for (const bool isTyping : {true, false, true, false, true}) {
        window->Read(input);
        EXPECT_EQ(input.strokes.size(), isTyping ? 1u : 0u);
        EXPECT_EQ(EndQuickTaps(input).has_value(), !isTyping);
        if (isTyping) continue;
        window->EndTyping();  // The game does this when a press chooses another text field.
        window->BeginTyping({}, false);
    }
}

}  // namespace window_test
