#include "view/settings/frame_rate_changer.h"

#include <algorithm>
#include <utility>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/object/object.h"
#include "engine/screen/renderer.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/match/match_view.h"
#include "view/settings/settings_util.h"

namespace {

constexpr float ShadowDistance = 60;
constexpr int ShadowMapSizes[] = {512, 1024, 1536, 2048};

constexpr float StillDistance = 0.001f;  // The camera stands still if it moves less than this in a frame.
constexpr int MissingFramesTolerated = 5;
constexpr int LowChecksTolerated = 5;
constexpr int LowChecksToleratedAtFirst = 2;  // Half a minute of good checks raises this to LowChecksTolerated.
constexpr int PatienceGrowth = 3;  // After each step up that was too much, the next one waits this many times longer.
constexpr int MostGoodChecksWanted = 27 * 60;  // The longest such wait, almost a quarter of an hour.

// Picture heights, in lines. To lower the resolution, DrawCoarser uses the first pair whose `first` is at most the
// chosen height, and draws `second` lines.
constexpr std::pair<int, int> ResolutionSteps[] = {{1080, 720}, {720, 480}, {480, 320}, {320, 240}};

}  // namespace

void ApplyPictureQuality(Scope& scene) {
    auto& renderer = scene.Need<Renderer>();
    const SettingsUtil::Settings& settings = scene.Need<SettingsUtil>().GetUserSettings();
    renderer.shadowDistance = settings.ShadowOn ? ShadowDistance : 0;
    renderer.shadowMapSize = ShadowMapSizes[settings.ShadowResolution];
    // Multisampling has no setting of its own. Like ambient occlusion, it is on only at the highest quality.
    renderer.multisampling = settings.AOOn;
}

FrameRateChanger::FrameRateChanger(Scope& scene)
    : _app(scene.Need<App>()),
      _clock(scene.Need<FrameClock>()),
      _input(scene.Need<Input>()),
      _screen(scene.Need<Screen>()),
      _renderer(scene.Need<Renderer>()),
      _settings(scene.Need<SettingsUtil>()),
      _match(scene.Find<MatchView>()) {}

void FrameRateChanger::Started() {
    _settings.GameSettingsChangedAction.Listen(*this, [this] { ApplySettings(); });
    ApplySettings();
}

void FrameRateChanger::Updated() {
    // A measurement does not count while the match catches up. But after a slow picture, the match is always behind. So
    // this asks whether it was already behind in the frame before.
    const bool isCatchingUp = _match && _match->Read<FrameSyncService>().IsCatchingFrame();
    const bool wasCatchingUp = std::exchange(_wasCatchingUp, isCatchingUp);
    if (_meter.Count(_clock.UnscaledTime()) && !wasCatchingUp) CheckPerformance();
    if (_dynamicFrameRate) FollowRequests();
    ScalePicture();  // The window's size may have changed.
}

void FrameRateChanger::ApplySettings() {
    const SettingsUtil::Settings& settings = _settings.GetUserSettings();
    _dynamicFrameRate = settings.FrameRate == SettingsUtil::Settings::Dynamic;
    _screen.SetVerticalSync(false);
    _app.SetFrameRate(_dynamicFrameRate ? LowRate : settings.FrameRate);
    ApplyPictureQuality(_app);
    _lines = settings.Resolution;
    ScalePicture();
    _lowChecks = _goodChecks = 0;
    _drawsCoarser = false;
    LogInfo("Picture settings: {} lines, shadows {}, multisampling {}", _lines, settings.ShadowOn, settings.AOOn);
}

void FrameRateChanger::Request(int& request, int frameRate) {
    if (!_dynamicFrameRate) return;
    request = frameRate;
    if (frameRate == HighRate && _app.FrameRate() != HighRate) _app.SetFrameRate(HighRate);
}

void FrameRateChanger::FollowRequests() {
    SetTouchEventFrameRate(_input.mouseHeld || !_input.touches.empty() ? HighRate : LowRate);
    const Vector3 position = GetObject().Position();
    const bool isStill = Distance(position, _lastPosition.value_or(position)) < StillDistance;
    _lastPosition = position;
    const int wanted = std::max({_uiEventFrameRate, _touchEventFrameRate, isStill ? LowRate : HighRate});
    if (wanted != _app.FrameRate()) _app.SetFrameRate(wanted);
}

void FrameRateChanger::CheckPerformance() {
    const bool isGood = _meter.Fps() > float(_app.FrameRate() - MissingFramesTolerated);
    _lowChecks = isGood ? 0 : _lowChecks + 1;
    _goodChecks = isGood ? _goodChecks + 1 : std::max(_goodChecks - GoodChecksOfProof, 0);
    const bool isProven = _goodChecks >= GoodChecksOfProof || _settings.HasChosenPicture();
    if (_lowChecks > (isProven ? LowChecksTolerated : LowChecksToleratedAtFirst)) {
        StepDown();
    } else if (_goodChecks >= (_hasSteppedUp ? GoodChecksOfProof : _goodChecksWanted)) {
        StepUp();
    }
}

void FrameRateChanger::StepDown() {
    if (std::exchange(_hasSteppedUp, false))
        _goodChecksWanted = std::min(_goodChecksWanted * PatienceGrowth, MostGoodChecksWanted);
    if (!_settings.LowerPreset()) DrawCoarser();
}

void FrameRateChanger::StepUp() {
    if (_drawsCoarser)
        ApplySettings();
    else if (!_settings.RaisePreset())
        return;
    _hasSteppedUp = true;
}

// Lowers the frame rate, or draws one step below the chosen resolution. The settings do not change.
void FrameRateChanger::DrawCoarser() {
    _lowChecks = _goodChecks = 0;
    _drawsCoarser = true;
    const int chosen = _settings.GetUserSettings().Resolution;
    if (chosen < ResolutionSteps[0].first && _app.FrameRate() == HighRate) return _app.SetFrameRate(LowRate);
    const auto step = std::ranges::find_if(ResolutionSteps, [&](const auto& from) { return chosen >= from.first; });
    if (step != std::end(ResolutionSteps)) _lines = step->second;
}

void FrameRateChanger::ScalePicture() {
    _renderer.renderScale = std::min(float(_lines) / float(_screen.Height()), 1.0f);
}
