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
//
// It checks the frame rate twice a second. A few low checks in a row lead one step down, and some good ones lead one
// step up again:
//
//     the device's preset <-> cheaper presets <-> fewer frames or lines than the settings say
//
// The preset is stored, so the next start continues with it. After a step up that was too much, the next one waits
// longer. If the player has chosen picture settings, they stay as they are, and only the last step is left.
class FrameRateChanger : public Component {
public:
    explicit FrameRateChanger(Scope& scene);

    // Ignored unless the frame rate is dynamic.
    void SetTouchEventFrameRate(int frameRate) { Request(_touchEventFrameRate, frameRate); }
    void SetUIEventFrameRate(int frameRate) { Request(_uiEventFrameRate, frameRate); }

private:
    static constexpr int LowRate = 30, HighRate = 60;
    static constexpr int GoodChecksOfProof = 10;  // They take five seconds.

    void Started() override;
    void Updated() override;

    void ApplySettings();
    void Request(int& request, int frameRate);
    void FollowRequests();
    void CheckPerformance();
    void StepDown();
    void StepUp();
    void DrawCoarser();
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
    bool _wasCatchingUp = false;                // In the frame before.
    int _lowChecks = 0;                         // In a row.
    int _goodChecks = 0;                        // Since the last step. Each low check takes GoodChecksOfProof away.
    int _goodChecksWanted = GoodChecksOfProof;  // Between a step down and the next step up.
    bool _hasSteppedUp = false;                 // Since the last step down.
    bool _drawsCoarser = false;                 // True after DrawCoarser, until the settings are applied again.
};
