/*
 * Builds a flat band of unit diameter once and sizes it through the object's scale, while shader
 * values carry the line's width and the number of dashes. After a change to a field, Render must
 * run again.
 */
#include "view/render/meshes/ring_effect.h"

#include <cmath>
#include <numbers>

#include "engine/object/object.h"
#include "view/render/meshes/mesh_filter.h"

namespace {

// Both edges of the band are at the rim. The shader moves the inner edge (uv.y = 1) inwards.
MeshData RingBand() {
    constexpr uint32_t Sides = 96;
    MeshData band;
    // The first rim point is repeated at the end with uv.x = 1, so the last side does not run back
    // to 0.
    for (uint32_t side = 0; side <= Sides; ++side) {
        const float turn = float(side) / Sides, angle = Radians(360 * turn);
        const Vector3 rim = {std::cos(angle) / 2, std::sin(angle) / 2, 0};
        for (const float inner : {0.0f, 1.0f}) band.vertices.push_back({.position = rim, .uv = {turn, inner}});
    }
    for (uint32_t i = 0; i < 2 * Sides; i += 2)
        band.indices.insert(band.indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
    return band;
}

}  // namespace

void RingEffect::SetRadius(float radius) {
    defaultRadius = radius;
    Render();
}

void RingEffect::Render() {
    const float diameter = 2 * defaultRadius;
    GetObject().SetLocalScale({diameter, diameter, 1});
    ShaderValues& values = GetObject().Get<MeshFilter>()->values;
    values.Set("_InnerRatio", diameter > 0 ? width / diameter : 0);
    // Rounded up to whole dashes so that the pattern closes: the defaults give 1.23 * 3.14 * 10 =
    // 38.6, so 39.
    values.Set("_SegmentCount", std::ceil(density * std::numbers::pi_v<float> * diameter));
}

void RingEffect::Created() {
    GetObject().Get<MeshFilter>()->mesh.Replace(RingBand());
    Render();
}
