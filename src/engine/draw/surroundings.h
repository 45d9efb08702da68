#pragma once

#include "engine/math/color.h"
#include "engine/math/quaternion.h"

// The light and the air around what is drawn, with sRGB colours.
struct Surroundings {
    Color sunColor = Color::Hex(0xFFE2B4);
    float sunIntensity = 1.1f;
    Quaternion sunRotation = Quaternion::FromEuler({50, -40, 0});  // The sun shines along its +z.

    float shadowStrength = 0.9f;             // How much sunlight a shadow removes.
    float shadowsFrom = -1, shadowsTo = 10;  // The heights that the shadow map must cover.
    Vector3 shadowPivot;                     // While the sun turns, shadow edges flicker least near this point.

    // The ambient light from above, from the sides and from below.
    Color skyColor = Color::Hex(0x8AA6CC);
    Color equatorColor = Color::Hex(0x8C8C94);
    Color groundColor = Color::Hex(0x7A6852);

    // Between the distances `fogStart` and `fogEnd` from the camera, things fade into `fogColor`.
    Color fogColor = Color::Hex(0xBFD9E0);
    static constexpr float ClearFogStart = 40, ClearFogEnd = 200;
    float fogStart = ClearFogStart, fogEnd = ClearFogEnd;
};
