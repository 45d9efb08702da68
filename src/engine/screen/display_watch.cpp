#include "engine/screen/display_watch.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <poll.h>

#include "engine/base/log.h"

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

// The X server refuses a request if, for example, another program closes the window that the request is about.
int LogRefusal(Display*, XErrorEvent* refusal) {
    LogInfo("The X server refused request {}: error {}.", refusal->request_code, refusal->error_code);
    return 0;
}

}  // namespace

DisplayWatch::DisplayWatch(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    Display* const display = info.info.x11.display;

    static void* const xlib = SDL_LoadObject("libX11.so.6");  // Not linked: a machine may have no Xlib.
    const auto onError = reinterpret_cast<decltype(&XSetIOErrorHandler)>(SDL_LoadFunction(xlib, "XSetIOErrorHandler"));
    const auto onExit =
        reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(SDL_LoadFunction(xlib, "XSetIOErrorExitHandler"));
    const auto onRefusal = reinterpret_cast<decltype(&XSetErrorHandler)>(SDL_LoadFunction(xlib, "XSetErrorHandler"));
    if (!onError || !onExit || !onRefusal) return;
    onError([](Display*) { return 0; });
    onRefusal(LogRefusal);
    onExit(
        display, [](Display*, void* isLost) { *static_cast<bool*>(isLost) = true; }, &_isLost);
    _connection = ConnectionNumber(display);
}

#else

DisplayWatch::DisplayWatch(SDL_Window*) {}

#endif

// Polls the connection, because the software renderer never returns from drawing on a lost display.
bool DisplayWatch::IsLost() {
    pollfd connection = {_connection, POLLRDHUP, 0};
    if (!_isLost && poll(&connection, 1, 0) > 0) _isLost = true;
    return _isLost;
}
