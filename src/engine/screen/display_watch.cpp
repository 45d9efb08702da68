#include "engine/screen/display_watch.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <poll.h>

#include <atomic>

#include "engine/base/log.h"

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

std::atomic<XID> MissingWindow = None;  // The last window that the X server did not find.

// Xlib is not linked: a machine may have none.
template <typename Function>
Function* FindInXlib(const char* name) {
    static void* const xlib = SDL_LoadObject("libX11.so.6");
    return reinterpret_cast<Function*>(SDL_LoadFunction(xlib, name));
}

// The X server refuses a request if, for example, another program closes the window that the request is about.
int LogRefusal(Display*, XErrorEvent* refusal) {
    LogInfo("The X server refused request {}: error {}.", refusal->request_code, refusal->error_code);
    if (refusal->error_code == BadWindow) MissingWindow = refusal->resourceid;
    return 0;
}

}  // namespace

DisplayWatch::DisplayWatch(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;

    const auto onError = FindInXlib<decltype(XSetIOErrorHandler)>("XSetIOErrorHandler");
    const auto onExit = FindInXlib<decltype(XSetIOErrorExitHandler)>("XSetIOErrorExitHandler");
    const auto onRefusal = FindInXlib<decltype(XSetErrorHandler)>("XSetErrorHandler");
    if (!onError || !onExit || !onRefusal) return;
    _display = info.info.x11.display;
    _window = info.info.x11.window;
    onError([](Display*) { return 0; });
    onRefusal(LogRefusal);
    onExit(
        _display, [](Display*, void* isLost) { *static_cast<bool*>(isLost) = true; }, &_isLost);
}

// Polls the connection, because the software renderer never returns from drawing on a lost display.
bool DisplayWatch::IsLost() {
    if (_isLost || !_display) return _isLost;
    pollfd connection = {ConnectionNumber(_display), POLLRDHUP, 0};
    _isLost = poll(&connection, 1, 0) > 0 || MissingWindow == _window;
    return _isLost;
}

#else

DisplayWatch::DisplayWatch(SDL_Window*) {}
bool DisplayWatch::IsLost() { return false; }

#endif
