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

}  // namespace window_test
