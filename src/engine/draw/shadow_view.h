#pragma once

#include "engine/draw/batch_list.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"

// The sun's projection for the shadow map, fitted to what a camera sees.
struct ShadowView {
    Matrix4 toMap;    // From the world to the shadow map's coordinates, -1 to 1.
    float pixelSize;  // The longer side of a shadow map pixel, in world units.
    ShadowFall fall;

    // Whether the shadow map of this view can also be used for the other view.
    bool Covers(const ShadowView& other) const;
};

ShadowView FindShadowView(const Camera& camera, float aspect, const Surroundings& around, float distance, int mapSize);
