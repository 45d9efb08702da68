#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/screen/screen.h"

namespace window_test {

TEST(Window, TranslatesTheWheelAndMinimising) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Input input;
    const auto feed = [&](SDL_Event event) {
        SDL_PushEvent(&event);
        window->Read(input);
    };

    feed({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = 1}});  // Away from the player.
    EXPECT_EQ(input.wheel, -1) << "which zooms in";

    for (const Uint8 comeback : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
        feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}});
        EXPECT_TRUE(input.inBackground);
        feed({.window = {.type = SDL_WINDOWEVENT, .event = comeback}});
        EXPECT_FALSE(input.inBackground);
    }
}

TEST(Window, LeavesTheKeysToAnInputMethodWhileItComposes) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto window = OpenWindow("test", 64, 64);
    if (!window) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    window->BeginTyping({});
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

    feed({composing, key(SDLK_BACKSPACE)});
    EXPECT_EQ(input.composition, "cheng");
    EXPECT_TRUE(input.strokes.empty());

    feed({chosen, key(SDLK_v), key(SDLK_v, KMOD_LCTRL)});
    EXPECT_EQ(input.composition, "");
    ASSERT_EQ(input.strokes.size(), 2u);
    EXPECT_EQ(input.strokes[0].text, "城");
    EXPECT_EQ(input.strokes[1].key, KeyStroke::Paste);
}

}  // namespace window_test
