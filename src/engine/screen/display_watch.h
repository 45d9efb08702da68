#pragma once

struct SDL_Window;

// Notices when the X display of a window is lost. Keeps Xlib from calling exit(), then and when a request is refused.
// Once IsLost returns true, the window must not be used.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);
    DisplayWatch(const DisplayWatch&) = delete;
    DisplayWatch& operator=(const DisplayWatch&) = delete;

    bool IsLost();

private:
    int _connection = -1;  // -1 if no X display is watched.
    bool _isLost = false;
};
