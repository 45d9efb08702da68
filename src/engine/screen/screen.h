#pragma once

#include <memory>
#include <string>

#include "engine/math/rect.h"
#include "engine/screen/input.h"

// Shows pictures. This base class is the null device: it has a size, and draws nothing.
class Screen {
public:
    Screen(int width, int height) : _width(width), _height(height) {}
    virtual ~Screen() = default;
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }

    // Begins a frame: updates the size, and reads the input since the last frame.
    virtual void Read(Input& input) { input.BeginFrame(); }

    // Shows the finished picture, and waits as the frame rate requires.
    virtual void Show() {}

    // Sleeps for a short while. Called instead of Show while the screen is hidden.
    virtual void Rest() {}

    // 0 means no limit.
    virtual void SetFrameRate(int) {}
    virtual void SetVerticalSync(bool) {}

    // Opens a phone's keyboard and lets typed text arrive.
    // `caret` is in pixels. Call this again when it moves. For a password, input methods are off if possible.
    virtual void BeginTyping(const Rect& /*caret*/, bool /*isPassword*/) {}
    // Ends an unfinished composition. The caller keeps its text.
    virtual void EndTyping() {}

    virtual std::string Clipboard() const { return _clipboard; }
    virtual void SetClipboard(const std::string& text) { _clipboard = text; }

    // For the renderer: makes this screen's OpenGL context the current one. False if it has no context.
    virtual bool Activate() { return false; }
    virtual unsigned Framebuffer() const { return 0; }

protected:
    int _width, _height;

private:
    std::string _clipboard;
};

// A window of the desktop, or the whole display of a phone. Null if there is no display.
// Throws std::runtime_error if the graphics driver offers no OpenGL ES 3.
std::unique_ptr<Screen> OpenWindow(const std::string& title, int width, int height);

// Draws the same pictures into memory, without a display. Null without a driver; the log says why.
std::unique_ptr<Screen> OpenOffScreen(int width, int height);
