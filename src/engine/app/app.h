#pragma once

#include "engine/base/scope.h"
#include "engine/draw/draw_list.h"
#include "engine/event/event_bus.h"
#include "engine/files/folders.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"

// Raised on the app's bus in each frame, or twice if a tap begins and ends in the same frame.
struct ON_INPUT : EventWith<const Input> {};

// Raised on the app's bus when the player returns from another window.
struct ON_FOCUS_REGAINED : EventWithout {};

// Raised on the scene's bus. Listeners add what they draw to the DrawList.
// The meshes, materials and values in the list must outlive the frame.
struct ON_DRAW : EventWith<DrawList> {};

// Raised on the app's bus when a frame is drawn, before the screen shows it.
// Renderer::Picture can read the frame only now, because a window may lose its picture once it is shown.
struct ON_FRAME_DRAWN : EventWithout {};

// A running game. As a scope, it holds the objects that all scenes share.
class App : public Scope {
public:
    // `screen` and `time` must outlive the app.
    App(const Folders& folders, Screen& screen, const TimeSource& time);
    ~App();

    // Runs a frame. Draws nothing while the app is in the background.
    void RunFrame();

    // Does not draw this frame, so that the next one begins at once.
    void SkipPicture() { _skipsPicture = true; }

    void SetFrameRate(int framesPerSecond);
    int FrameRate() const { return _frameRate; }

private:
    Scope& CurrentScene() const;

    void TakeInput();
    void RunSystems();
    void Draw();
    void DrawInterface();

    Screen& _screen;
    int _frameRate = 0;
    bool _inBackground = false;
    bool _hasFocus = true;
    bool _skipsPicture = false;
    DrawList _list;
};
