#pragma once

#include <array>

#include "engine/draw/camera.h"
#include "engine/draw/shader_values.h"

// Bottom left, top left, top right, bottom right.
using FrustumCorners = std::array<Vector4, 4>;

// The vectors from a perspective camera to the corners of its view, one unit ahead.
FrustumCorners FrustumCornersRay(const Camera& camera, float aspect);

// Sets "_FrustumOrigin", the near plane's corners, and "_FrustumDirection", the rays through them.
void FrustumCornersMatrix(const Camera& camera, float aspect, ShaderValues& values);
