#pragma once

#include <array>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/math/rect.h"

struct QuadVertex {
    Vector2 position;  // In pixels from the screen's lower left corner.
    Vector2 uv;
    Rgba color;      // Premultiplied. With an opacity of 0 it adds light.
    float gray = 0;  // 1 takes all colour out of the texture.
};

// The interface of one frame: flat quads in the order in which they cover each other. Textures hold premultiplied
// colours and must live until the list is drawn.
struct QuadList {
    // What is drawn shows only where this is opaque.
    struct Mask {
        const Texture* texture = nullptr;
        Vector3 toU, toV;  // From a pixel's (x, y, 1) to the texture.

        bool operator==(const Mask&) const = default;
    };

    // Neighbours in the list that one call draws.
    struct Draw {
        const Texture* texture;  // Null for plain colours, which then have no mask either.
        Mask mask;
        size_t quadCount = 0;
    };

    std::vector<std::array<QuadVertex, 4>> quads;  // Corners in their order around the quad.
    std::vector<Draw> draws;

    void Clear() {
        quads.clear();
        draws.clear();
    }
};
