#pragma once

#include "engine/base/scope.h"
#include "engine/draw/draw_list.h"
#include "engine/event/event_bus.h"
#include "engine/files/folders.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"

// Raised on the app's bus in each frame: what the player's fingers, mouse and keys do.
struct ON_INPUT : EventWith<const Input> {};

// Raised on the app's bus when the player comes back to it from another window, also if it was not minimised.
struct ON_FOCUS_REGAINED : EventWithout {};

// Raised on the scene's own bus at the end of each frame that is drawn: listeners add what they show. Meshes,
// materials and values that they name must live until the next frame.
struct ON_DRAW : EventWith<DrawList> {};

// A running game: as a scope it holds what there is once for all scenes, as a program it turns frame after frame.
class App : public Scope {
public:
    // `time` stands behind all clocks. Screen and time must live longer.
    App(const Folders& folders, Screen& screen, const TimeSource& time);
    ~App();

    // All that happens between two pictures, in this order for everyone. In the background nothing is drawn.
    void RunFrame();

    // For a frame that need not be shown: the next one begins at once.
    void SkipPicture() { _skipsPicture = true; }

    // How many frames a second there should be.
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
