#pragma once

#include "engine/draw/batch_list.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"

// The sun's projection for the shadow map, fitted to what a camera sees.
struct ShadowView {
    Matrix4 toMap;    // From the world to the shadow map's -1 to 1.
    float pixelSize;  // Of the map, in the world.
    ShadowFall fall;

    // Whether its map can stand in for that of another view: all but a narrow strip of it lies on this one.
    bool Covers(const ShadowView& other) const;
};

ShadowView FindShadowView(const Camera& camera, float aspect, const Surroundings& around, float distance, int mapSize);
