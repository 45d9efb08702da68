#pragma once

#include <memory>
#include <string>

#include "engine/math/rect.h"
#include "engine/screen/input.h"

// Where pictures appear. This class itself is the null device: it has a size, and nothing is drawn on it.
class Screen {
public:
    Screen(int width, int height) : _width(width), _height(height) {}
    virtual ~Screen() = default;
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }

    // Begins a frame: takes a new size, and what the player did since the last one.
    virtual void Read(Input& input) { input.BeginFrame(); }

    // Brings the finished picture before the player, not sooner than the frame rate allows.
    virtual void Show() {}

    // Instead of Show while the screen is hidden: sleeps until the player does something, or for a short while.
    virtual void Rest() {}

    // 0 shows pictures as fast as they come.
    virtual void SetFrameRate(int) {}
    virtual void SetVerticalSync(bool) {}

    // Between these two, typed text arrives and a phone shows its keyboard. The input method's candidates appear beside
    // the caret, in pixels; beginning again only moves them. Ending drops what it has not handed over.
    virtual void BeginTyping(const Rect& /*caret*/) {}
    virtual void EndTyping() {}

    virtual std::string Clipboard() const { return _clipboard; }
    virtual void SetClipboard(const std::string& text) { _clipboard = text; }

    // For the renderer: makes this screen's OpenGL context the current one. False where it has no context.
    virtual bool Activate() { return false; }
    virtual unsigned Framebuffer() const { return 0; }

protected:
    int _width, _height;

private:
    std::string _clipboard;
};

// A window of the desktop or the whole display of a phone. Null where there is no display; the log says why.
std::unique_ptr<Screen> OpenWindow(const std::string& title, int width, int height);

// Draws the same pictures into memory, also on a machine without a display. Null without a driver; the log says why.
std::unique_ptr<Screen> OpenOffScreen(int width, int height);
