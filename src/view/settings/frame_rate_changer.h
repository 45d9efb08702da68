#pragma once

#include <optional>

#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "view/settings/frame_meter.h"

class App;
class FrameClock;
class MatchView;
class Renderer;
class Scope;
class Screen;
class SettingsUtil;
struct Input;

// Sets shadows and multisampling, which every scene has in common, as the settings say.
void ApplyPictureQuality(Scope& scene);

// Sets frame rate, resolution and shadows of a match as the settings say, and gives way when the machine cannot keep
// up: a preset on trial is lowered and stored, other settings by one step. When the machine has kept up for a while, it
// tries finer again. A dynamic frame rate is high only while a finger is down or its object, the camera's rig, moves.
// The match never notices any of it.
class FrameRateChanger : public Component {
public:
    explicit FrameRateChanger(Scope& scene);

    // They count only while the frame rate is dynamic.
    void SetTouchEventFrameRate(int frameRate) { Request(_touchEventFrameRate, frameRate); }
    void SetUIEventFrameRate(int frameRate) { Request(_uiEventFrameRate, frameRate); }

private:
    static constexpr int LowRate = 30, HighRate = 60;

    void Started() override;
    void Updated() override;

    void ApplySettings();
    void Request(int& request, int frameRate);
    void FollowRequests();
    void CheckPerformance();
    void JudgePreset();
    void EndTrial();
    void StepDown();
    bool TryFiner();
    void ScalePicture();

    App& _app;
    const FrameClock& _clock;
    const Input& _input;
    Screen& _screen;
    Renderer& _renderer;
    SettingsUtil& _settings;
    const MatchView* _match;  // Null in tests of it alone.

    bool _dynamicFrameRate = false;
    int _touchEventFrameRate = LowRate, _uiEventFrameRate = LowRate;
    std::optional<Vector3> _lastPosition;

    int _lines = 0;  // Of the scene's picture, at most.
    FrameMeter _meter;
    int _lowChecks = 0, _goodChecks = 0;  // In a row.
    int _goodChecksWanted = 60;           // Until it tries finer: half a minute at first.
    bool _presetWasRaised = false;
    bool _hasSteppedDown = false;
};
