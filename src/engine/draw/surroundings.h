#pragma once

#include "engine/math/color.h"
#include "engine/math/quaternion.h"

// The light and the air around what is drawn. Colours are sRGB; the shaders calculate in linear light.
struct Surroundings {
    Color sunColor = Color::Hex(0xFFE2B4);
    float sunIntensity = 1.1f;
    Quaternion sunRotation = Quaternion::FromEuler({50, -40, 0});  // The sun shines along its +z.

    float shadowStrength = 0.9f;             // How much of the sun a shadow takes away.
    float shadowsFrom = -1, shadowsTo = 10;  // The heights between which there are shadows to see.
    Vector3 shadowPivot;  // While the sun turns, the edges of shadows crawl the less the nearer they are to it.

    // The ambient light from above, from the sides and from below.
    Color skyColor = Color::Hex(0x8AA6CC);
    Color equatorColor = Color::Hex(0x8C8C94);
    Color groundColor = Color::Hex(0x7A6852);

    // Fog begins at one distance from the camera and hides all beyond the other.
    Color fogColor = Color::Hex(0xBFD9E0);
    static constexpr float ClearFogStart = 40, ClearFogEnd = 200;
    float fogStart = ClearFogStart, fogEnd = ClearFogEnd;
};
