#pragma once

#include <array>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/math/rect.h"

struct QuadVertex {
    Vector2 position;  // In pixels from the screen's lower left corner.
    Vector2 uv;
    Rgba color;      // Premultiplied. An opacity of 0 makes it additive.
    float gray = 0;  // 1 makes the texture completely gray.
};

// The interface of one frame: flat quads, from back to front. Textures have premultiplied colours and must exist until
// the list is drawn.
struct QuadList {
    // Quads are only visible where the mask's texture is opaque.
    struct Mask {
        const Texture* texture = nullptr;
        Vector3 toU, toV;  // At a pixel, u is the dot product of toU and (x, y, 1), and v that of toV.

        bool operator==(const Mask&) const = default;
    };

    // Consecutive quads that one call draws.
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
