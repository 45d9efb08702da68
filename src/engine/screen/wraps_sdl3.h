#pragma once

#include <SDL2/SDL_version.h>

// Whether this SDL 2 only wraps SDL 3, as on Debian 14. Its version then ends with 50 or more.
inline bool WrapsSdl3() {
    SDL_version version;
    SDL_GetVersion(&version);
    return version.patch >= 50;
}
