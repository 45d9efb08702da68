#pragma once

#include "engine/draw/mesh.h"

// Simple low-poly shapes that stand on y = 0 around the vertical.

// `top` is the size of its upper face by that of its foot.
MeshData Block(Vector3 size, Color color, float top = 1);

// A roof with its ridge along x, between two gables.
MeshData Roof(Vector3 size, Color color, Color gable);

// Rings of corners around the vertical, from below: trunks, crowns, towers, stones.
struct Ring {
    float height, radius;
    Color color;  // Of the faces up to the next ring.
};
MeshData Turned(std::initializer_list<Ring> rings, int corners, float unevenness = 0);
