#pragma once

struct SDL_Window;

// Whether a window's display is still there. When that goes, Xlib ends the process by exit(), under all threads that
// still run; with this it goes on, and what is not saved yet can be. Nothing may be asked of the window from then on.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);
    DisplayWatch(const DisplayWatch&) = delete;
    DisplayWatch& operator=(const DisplayWatch&) = delete;

    bool IsLost();

private:
    int _connection = -1;  // Elsewhere than on X there is none to lose.
    bool _isLost = false;
};
