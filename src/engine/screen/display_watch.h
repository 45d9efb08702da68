#pragma once

struct SDL_Window;
struct _XDisplay;

// Notices what SDL does not: that the X display of a window is lost, or that another program has destroyed the window.
// Keeps Xlib from calling exit().
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);
    DisplayWatch(const DisplayWatch&) = delete;
    DisplayWatch& operator=(const DisplayWatch&) = delete;

    // Once this returns true, the window must not be used.
    bool IsLost();

private:
    _XDisplay* _display = nullptr;  // Null if no X display is watched.
    unsigned long _window = 0;
    bool _isLost = false;
};
