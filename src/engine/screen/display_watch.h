#pragma once

struct SDL_Window;

// Notices when the X display of a window is lost. Normally, Xlib would then call exit() while other threads still run.
// With this class, the game goes on and can save, but it must not use the window any more.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);
    DisplayWatch(const DisplayWatch&) = delete;
    DisplayWatch& operator=(const DisplayWatch&) = delete;

    bool IsLost();

private:
    int _connection = -1;  // -1 if there is no X display to watch.
    bool _isLost = false;
};
