#pragma once

#include "engine/draw/mesh.h"

// Simple low-poly shapes, standing on y = 0 around the vertical.

// A box whose top may be smaller than its foot.
MeshData Box(Vector3 size, Color color, float top = 1);

// A roof with its ridge along x.
MeshData Gable(Vector3 size, Color color, Color wall);

struct Ring {
    float height, radius;
    Color color;  // Of the face up to the next ring.
};

// Rings of corners around the vertical, from below: trunks, crowns, towers, stones. `unrest` moves the corners a
// little.
MeshData Lathe(std::initializer_list<Ring> rings, int corners, float unrest = 0);
