#pragma once

#include <array>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/math/rect.h"

struct QuadVertex {
    Vector2 position;  // In pixels from the screen's lower left corner.
    Vector2 uv;
    Rgba color;      // Premultiplied. An opacity of 0 makes it additive.
    float gray = 0;  // 1 turns the quad's colours into warm grays.
};

// The quads of the interface, from back to front. Their textures must live until the list is drawn.
struct QuadList {
    // Hides textured quads where the mask's texture is transparent.
    struct Mask {
        const Texture* texture = nullptr;
        Vector3 toU, toV;  // At the pixel (x, y), u is Dot(toU, {x, y, 1}) and v is Dot(toV, {x, y, 1}).

        bool operator==(const Mask&) const = default;
    };

    // Consecutive quads that one call draws.
    struct Draw {
        const Texture* texture;  // Null for plain colours. They ignore the mask.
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
