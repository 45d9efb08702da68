#pragma once

#include <array>

#include "engine/draw/camera.h"
#include "engine/draw/shader_values.h"

// Bottom left, top left, top right, bottom right.
using FrustumCorners = std::array<Vector4, 4>;

// The vectors from the camera to the corners of its view, one unit ahead. For an orthographic camera, those from the
// view's centre to its corners.
FrustumCorners FrustumCornersRay(const Camera& camera, float aspect);

// Sets "_FrustumOrigin", the corners of the near plane, and "_FrustumDirection", the unit rays through them.
void FrustumCornersMatrix(const Camera& camera, float aspect, ShaderValues& values);
