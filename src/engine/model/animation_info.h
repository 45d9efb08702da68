#pragma once

#include <bit>

#include "engine/math/vector.h"

// The layout of a texture of vertex positions, which has a block of rows for each frame.
struct AnimationInfo {
    AnimationInfo(int vertexCount, int frameCount, int width)
        : rawFrameHeight((vertexCount + width - 1) / width),
          frameHeight(int(std::bit_ceil(unsigned(rawFrameHeight)))),
          frameSpacing(frameHeight - rawFrameHeight + 1),
          frames(frameCount),
          textureWidth(width),
          textureHeight(int(std::bit_ceil(unsigned(frameHeight * frames)))),
          maxFrames(textureHeight / frameHeight) {}

    int Column(int vertex) const { return vertex % textureWidth; }
    int Row(int vertex, int frame) const { return frame * frameHeight + vertex / textureWidth; }

    // The vertex's place in the texture in the first frame.
    Vector2 PositionUV(int vertex) const {
        return {(float(Column(vertex)) + 0.5f) / float(textureWidth),
                (float(Row(vertex, 0)) + 0.5f) / float(textureHeight)};
    }

    int rawFrameHeight, frameHeight;  // The rows that a frame uses, and the rows reserved for it.
    int frameSpacing;
    int frames;
    int textureWidth, textureHeight;
    int maxFrames;  // The number of frames that fit into the texture.
};
