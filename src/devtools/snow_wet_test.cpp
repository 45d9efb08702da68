/*
 * Takes the wetness and snow shader values over from the sky while enabled. Rain and Snow only set
 * speeds and targets. Updated then moves the current values towards them frame by frame and writes
 * the results to the renderer's globals.
 */
#include "devtools/snow_wet_test.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "engine/time/frame_clock.h"
#include "view/render/weather/sky.h"

void SnowWetTest::Enabled() {
    _sky = GetScope().Need<Scenes>().Find<Sky>();
    if (_sky) _sky->SetEnabled(false);
    ShaderValues& globals = GetScope().Need<Renderer>().globals;
    // Must be read before the first Updated writes its own values, since Disabled puts these back.
    _skysWet = globals.Number("WetIntensity");
    _skysSnow = globals.Number("SnowOpacity");
    globals.Set("UseWet", 0.0f);
    globals.Set("UseSnow", 0.0f);
}

void SnowWetTest::Disabled() {
    ShaderValues& globals = GetScope().Need<Renderer>().globals;
    globals.Set("UseWet", 1.0f);
    globals.Set("WetIntensity", _skysWet);
    globals.Set("SnowOpacity", _skysSnow);
    if (_sky) _sky->SetEnabled(true);
}

void SnowWetTest::Rain(float speed, float intensity, float opacity) {
    wetChangeSpeed = speed;
    wetTargetIntensity = intensity;
    wetTargetOpacity = opacity;
}

void SnowWetTest::Snow(float speed, float intensity, float opacity) {
    snowSpeed = speed;
    snowTargetIntensity = intensity;
    snowTargetOpacity = opacity;
}

float SnowWetTest::LerpTo(float from, float to, float step) {
    // The target limits the last step: from 0.9 to 1 with a step of 0.2 gives 1, not 1.1.
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

void SnowWetTest::Updated() { UpdateShader(GetScope().Need<FrameClock>().DeltaTime()); }

void SnowWetTest::UpdateShader(float seconds) {
    const auto ease = [seconds](float& value, float target, float speed, float max) {
        // A target above the maximum ends at the maximum. At 0.5 per second, a frame of 0.02
        // seconds moves a value by 0.01.
        value = std::clamp(LerpTo(value, target, speed * seconds), 0.0f, max);
    };
    ease(wetIntensity, wetTargetIntensity, wetChangeSpeed, maxWetIntensity);
    ease(snowIntensity, snowTargetIntensity, snowSpeed, maxSnowIntensity);
    ease(wetOpacity, wetTargetOpacity, opacityChangeSpeed, maxWetOpacity);
    ease(snowOpacity, snowTargetOpacity, opacityChangeSpeed, maxSnowOpacity);

    ShaderValues& globals = GetScope().Need<Renderer>().globals;
    globals.Set("WetIntensity", wetIntensity);
    globals.Set("WetOpacity", wetOpacity);
    globals.Set("SnowIntensity", snowIntensity);
    globals.Set("SnowOpacity", snowOpacity);
    // Follows the intensity, so the effect stays on during a fade and goes off when the intensity
    // reaches 0, even if the opacity is still falling.
    globals.Set("UseWet", wetIntensity > 0 ? 1.0f : 0.0f);
    globals.Set("UseSnow", snowIntensity > 0 ? 1.0f : 0.0f);
}
