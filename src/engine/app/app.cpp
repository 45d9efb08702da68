/*
 * Builds the objects that a running game shares, then drives them one frame at a time. The
 * constructor fills the app's scope in order of need. RunFrame takes in time, queued work and
 * input, moves the current scene on, and draws last. The destructor ends the scenes while the
 * shared objects still exist. Events for a scene go through CurrentScene, and events for the whole
 * game go through the app's own bus.
 */
#include "engine/app/app.h"

#include <stdexcept>
#include <utility>

#include "engine/app/frame_events.h"
#include "engine/app/scene_world.h"
#include "engine/base/guarded.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/files/preferences.h"
#include "engine/geometry/colliders.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/routine/routines.h"
#include "engine/screen/quick_taps.h"
#include "engine/screen/renderer.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/sound/audio_mixer.h"
#include "engine/task/main_thread.h"
#include "engine/task/workers.h"
#include "engine/ui/controls/ui_feedback.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/paint/start_paint.h"
#include "engine/ui/text/start_text.h"

App::App(const Folders& folders, Screen& screen, const TimeSource& time) : _screen(screen) {
    // A relative path would depend on where the game was started.
    if (!folders.persistent.is_absolute()) throw std::invalid_argument("the persistent folder needs a full path");
    Lend<App>(*this);
    // The order matters twice. Workers needs the MainThread made before it, and the scope destroys
    // its newest object first, so Workers also ends before MainThread.
    Make<MainThread>(time);
    Make<Workers>(Need<MainThread>());
    Make<JobWorkers>();
    Make<FrameClock>(time);
    Make<Folders>(folders);
    Make<Preferences>(folders.persistent / "Preferences.json", Need<MainThread>(), Need<Workers>());
    Lend<Screen>(screen);
    Make<Renderer>(screen, folders.readOnly / "shaders");
    StartPaint(*this);
    StartText(*this);
    Make<Canvases>();
    Make<Pointers>(*this);
    Make<UiFeedback>();
    Make<Input>();
    Make<EventBus>();
    Make<Colliders>();
    Make<AudioMixer>(Make<AudioListener>(), time);
    Make<Tweens>(*this);
    Make<Routines>(*this);
    Make<Scenes>(*this);
    SetFrameRate(30);
}

// Saves the preferences before the game unlocks its folder. After that, another running game may read them.
App::~App() {
    Need<Scenes>().End();
    // Guarded also keeps a failed write from throwing out of the destructor, which would end the
    // program.
    Guarded("Preferences are not saved", [&] { Need<Preferences>().Flush(); });
}

void App::RunFrame() {
    auto& clock = Need<FrameClock>();
    auto& scenes = Need<Scenes>();

    clock.BeginFrame();
    Need<MainThread>().RunQueued();
    TakeInput();
    scenes.Start();
    scenes.Update();  // A running match ticks in here.
    Need<Routines>().Step();
    Need<Tweens>().Step();
    RunSystems();
    scenes.LateUpdate();
    // Listeners count on the camera's final place, so code that moves the camera must run above
    // this line.
    CurrentScene().Need<EventBus>().Dispatch<ON_CAMERA_SETTLED>();
    Need<AudioMixer>().FollowListener();
    scenes.RemoveDestroyed(clock.Time());
    Need<Canvases>().LayOut();
    // The flag is cleared in the background too, so a call to SkipPicture affects one frame and is
    // not saved up until the app returns.
    const bool skipsPicture = std::exchange(_skipsPicture, false);
    if (_inBackground)
        _screen.Rest();
    else if (!skipsPicture)
        Draw();
}

void App::SetFrameRate(int framesPerSecond) {
    _frameRate = framesPerSecond;
    _screen.SetFrameRate(framesPerSecond);
}

Scope& App::CurrentScene() const { return Need<Scenes>().Root().GetScope(); }

void App::TakeInput() {
    auto& input = Need<Input>();
    _screen.Read(input);
    // Acts only on a change, so Suspend and Resume take turns, and the preferences are flushed
    // once for each move to the background.
    if (input.inBackground != _inBackground) {
        _inBackground = input.inBackground;
        _inBackground ? Need<Scenes>().Suspend() : Need<Scenes>().Resume();
        _inBackground ? Need<FrameClock>().Suspend() : Need<FrameClock>().Resume();
        Need<AudioMixer>().GetDevice().SetPaused(_inBackground);
        if (_inBackground) Guarded("Preferences are not saved", [&] { Need<Preferences>().Flush(); });
    }
    // Focus counts only in the foreground. If the screen reports focus while in the background,
    // _hasFocus is still false, so the event is raised on the return.
    const bool hadFocus = std::exchange(_hasFocus, input.hasFocus && !_inBackground);
    if (_hasFocus && !hadFocus) Need<EventBus>().Dispatch<ON_FOCUS_REGAINED>();
    const auto route = [this](const Input& told) {
        // The map gets the input first, because a button may close the panel that covers the map.
        Need<EventBus>().Dispatch<ON_INPUT>(told);
        Need<Pointers>().Route(told);
    };
    route(input);
    if (const std::optional<Input> ends = EndQuickTaps(input)) route(*ends);
}

// Get makes the SceneWorld on first use, so a scene that has none yet receives it here.
void App::RunSystems() { CurrentScene().Get<SceneWorld>().Run(); }

void App::Draw() {
    Scope& scene = CurrentScene();
    // The list is kept between frames. Without this, the items of the last frame would be drawn
    // again.
    _list.Clear();
    scene.Need<EventBus>().Dispatch<ON_DRAW>(_list);
    Need<Renderer>().DrawScene(_list, scene.Get<Camera>(), scene.Get<Surroundings>());
    DrawInterface();
    Need<EventBus>().Dispatch<ON_FRAME_DRAWN>();
    _screen.Show();
}

void App::DrawInterface() {
    auto& painter = Need<Painter>();
    painter.Begin({float(_screen.Width()), float(_screen.Height())});
    Need<Canvases>().Paint(painter);
    Need<Renderer>().DrawInterface(painter.Quads());
}
