#pragma once

#include <functional>

#include "engine/app/app.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/model/models.h"
#include "sim/data/configurator.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/input/touch_events_listener.h"

// A screen that shows nothing, and whose player is the test.
class TestScreen : public Screen {
public:
    using Screen::Screen;

    void Read(Input& input) override {
        Screen::Read(input);
        if (play) play(input);
    }

    void Resize(int width, int height) {
        _width = width;
        _height = height;
    }

    std::function<void(Input&)> play;  // In the next frame.
};

// The app with that screen. Time passes only between its frames.
class TestGame {
public:
    static constexpr double FrameTime = 1 / 30.0;

    // Runs a frame in which the player does something.
    void Frame(std::function<void(Input&)> play = {}, double seconds = FrameTime) {
        screen.play = std::move(play);
        time.Advance(seconds);
        app.RunFrame();
    }
    void Frames(int count) {
        for (int frame = 0; frame < count; ++frame) Frame();
    }

    void Touch(int finger, TouchPhase phase, Vector2 position, double seconds = FrameTime) {
        Frame([&](Input& input) { input.Feed(finger, phase, position); }, seconds);
    }

    TestScreen screen{1280, 720};
    ManualTime time;
    TemporaryFolder kept;
    App app{{PackedDataFolder(), kept.Path()}, screen, time};
    TouchEventsListener& touches = app.Make<TouchEventsListener>(app);
};

// The same in a match.
class TestMatchScene : public TestGame {
public:
    struct Play {
        MatchSetup setup;
        RunSave save;
        std::optional<Script> demonstration;
    };

    explicit TestMatchScene(Play play = {}) {
        StartView(app);
        app.Need<LoadingManager>().SetPreparedMatch({play.setup, play.save});
        if (play.demonstration) app.Make<DemonstrationScript>(DemonstrationScript{*play.demonstration});
        app.Need<Scenes>().Load(MatchSceneName);
        Frame();
    }

    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    Match& GetMatch() { return Scene().Need<HostedMatch>().match; }
};
