#pragma once

#include <algorithm>
#include <chrono>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/app/app.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/ui/core/rect_transform.h"

// A screen that gets its touches from the test. It draws nothing, unless `drawnOn` is given.
class TestScreen : public Screen {
public:
    TestScreen(int width, int height, std::unique_ptr<Screen> drawnOn = nullptr)
        : Screen(width, height), _drawnOn(std::move(drawnOn)) {}

    void Read(Input& input) override {
        Screen::Read(input);
        if (play) play(input);
    }
    bool Activate() override { return _drawnOn && _drawnOn->Activate(); }
    unsigned Framebuffer() const override { return _drawnOn ? _drawnOn->Framebuffer() : 0; }
    void BeginTyping(const Rect&, bool isPassword) override { takesPassword = isPassword; }

    void Resize(int width, int height) {
        _width = width;
        _height = height;
    }

    std::function<void(Input&)> play;  // Adds the frame's input. Set by PlayedApp::Frame.
    bool takesPassword = false;        // What the last field told BeginTyping.

private:
    std::unique_ptr<Screen> _drawnOn;
};

// An app with a TestScreen. Time passes only between its frames.
class PlayedApp {
public:
    static constexpr double FrameTime = 1 / 30.0;

    // Starts with a copy of the saved files in `before`. Pass OpenOffScreen(1280, 720) to get pictures.
    explicit PlayedApp(std::unique_ptr<Screen> drawnOn = nullptr, const std::filesystem::path& before = {})
        : screen(1280, 720, std::move(drawnOn)), app({PackedDataFolder(), Keep(before)}, screen, time) {}
    virtual ~PlayedApp() = default;

    // Runs a frame. `play` makes the player's touches in it.
    void Frame(std::function<void(Input&)> play = {}, double seconds = FrameTime) {
        screen.play = std::move(play);
        time.Advance(seconds);
        app.RunFrame();
    }
    void Frames(int count) {
        for (int frame = 0; frame < count; ++frame) Frame();
    }
    void Wait(double seconds) { Frames(int(seconds / FrameTime + 0.999)); }

    // Runs frames until the condition holds. Gives up when a minute has passed, both for the app and in real time. Asks
    // the condition once a frame, because it may also touch the screen.
    template <typename Condition>
    bool WaitFor(Condition condition) {
        constexpr double Minute = 60;
        const SteadyTime clock;
        const double end = time.Seconds() + Minute, deadline = clock.Seconds() + Minute;
        for (double last = clock.Seconds(); !condition();) {
            const bool isLate = time.Seconds() > end;
            if (isLate && clock.Seconds() > deadline) return false;
            const bool isRealTime = isLate || AwaitsServer();
            std::this_thread::sleep_for(std::chrono::microseconds(isRealTime ? 2000 : 200));
            const double now = clock.Seconds(), passed = now - std::exchange(last, now);
            Frame({}, isRealTime ? std::min(passed, FrameTime) : FrameTime);
        }
        return true;
    }

    void Touch(int finger, TouchPhase phase, Vector2 position, double seconds = FrameTime) {
        Frame([&](Input& input) { input.Feed(finger, phase, position); }, seconds);
    }

    // Finds an object by the end of its path, such as "buttons/confirm". Throws if it is missing.
    Object& Named(std::string_view path) const {
        const Ref<Object> found = app.Need<Scenes>().Find(path);
        if (!found) throw std::runtime_error("no object " + std::string(path));
        return *found;
    }
    template <typename T>
    T& Named(std::string_view path) const {
        return *Named(path).Get<T>();
    }
    Rect RectOf(std::string_view path) const { return Named<RectTransform>(path).WorldRect(); }
    Vector2 MiddleOf(std::string_view path) const { return RectOf(path).Center(); }

    // Touches the middle of the object. An object that covers it gets the touch instead.
    void Tap(std::string_view path) { TapAt(MiddleOf(path)); }
    void TapAt(Vector2 pixel) {
        Touch(0, TouchPhase::Began, pixel);
        Touch(0, TouchPhase::Ended, pixel);
    }

    // Moves the finger at an even speed. With enough `restingFrames`, a dragged list does not glide on.
    void Drag(Vector2 from, Vector2 by, int frames = 5, int restingFrames = 0) {
        Touch(0, TouchPhase::Began, from);
        for (int frame = 1; frame <= frames; ++frame) Touch(0, TouchPhase::Moved, from + by * (float(frame) / frames));
        Frames(restingFrames);
        Touch(0, TouchPhase::Ended, from + by);
    }

    void MoveMouse(Vector2 pixel, float wheel = 0) {
        Frame([&](Input& input) { input.mousePosition = pixel, input.wheel = wheel; });
    }

    TestScreen screen;
    ManualTime time;
    TemporaryFolder kept;
    App app;

protected:
    // Whether the app waits for a server, and perhaps only for a few seconds. Meanwhile, its time in WaitFor passes no
    // faster than real time, so that the server can answer.
    virtual bool AwaitsServer() const { return false; }

private:
    const std::filesystem::path& Keep(const std::filesystem::path& before) const {
        if (!before.empty()) CopyFolder(before, kept.Path());
        return kept.Path();
    }
};
