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

// Sets the shadows and multisampling of all scenes by the player's settings.
void ApplyPictureQuality(Scope& scene);

// Applies the picture settings to a match, and lowers them while the machine is too slow. Belongs on the camera's rig.
class FrameRateChanger : public Component {
public:
    explicit FrameRateChanger(Scope& scene);

    // Ignored unless the frame rate is dynamic.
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
    const MatchView* _match;  // Null in tests without a match.

    bool _dynamicFrameRate = false;
    int _touchEventFrameRate = LowRate, _uiEventFrameRate = LowRate;
    std::optional<Vector3> _lastPosition;

    int _lines = 0;  // The limit for the height of the scene's picture, in pixels.
    FrameMeter _meter;
    bool _wasCatchingUp = false;          // In the frame before.
    int _lowChecks = 0, _goodChecks = 0;  // Consecutive checks.
    int _goodChecksWanted = 60;           // Good checks in a row before it tries finer settings. 60 take half a minute.
    bool _presetWasRaised = false;
    bool _hasSteppedDown = false;
};
