/*
 * Declares a test component that fades wetness and snow in and out. Switches set targets through
 * Rain and Snow, and the private update moves the current values towards them. The sky is held
 * back meanwhile and gets its turn again when the component is disabled.
 */
#pragma once

#include "engine/object/component.h"

class Sky;
class ShaderValues;

// Shows wet or snowy surfaces in any weather.
class SnowWetTest : public Component {
public:
    float maxWetIntensity = 1, maxWetOpacity = 1, maxSnowIntensity = 1, maxSnowOpacity = 1;
    float opacityChangeSpeed = 0.3f, wetChangeSpeed = 0, snowSpeed = 0;  // Per second.

    // Current values, which start at 0 and are not part of RECORD.
    float wetIntensity = 0, snowIntensity = 0, wetOpacity = 0, snowOpacity = 0;
    float wetTargetIntensity = 0, wetTargetOpacity = 0, snowTargetIntensity = 0, snowTargetOpacity = 0;

    void Rain(float speed, float intensity, float opacity);
    void Snow(float speed, float intensity, float opacity);

    // Moves `from` towards `to` by at most `step`.
    static float LerpTo(float from, float to, float step);

    // The bool becomes a target of 1 or 0, so switching off fades the effect out at the same
    // speed.
    void OnRainSwitched(bool on) { Rain(0.5f, on, on); }
    void OnSnowSwitched(bool on) { Snow(0.5f, on, on); }

    RECORD(SnowWetTest, maxWetIntensity, maxWetOpacity, maxSnowIntensity, maxSnowOpacity, opacityChangeSpeed,
           wetChangeSpeed, snowSpeed, wetTargetIntensity, wetTargetOpacity, snowTargetIntensity, snowTargetOpacity)
    HANDLERS(SnowWetTest, OnRainSwitched, OnSnowSwitched)

private:
    void Enabled() override;
    void Updated() override;
    void Disabled() override;
    void UpdateShader(float seconds);

    Ref<Sky> _sky;
    float _skysWet = 0, _skysSnow = 0;  // The sky's values, to restore them.
};
