#include "view/render/weather/funnel.h"

#include "engine/object/object.h"
#include "view/render/meshes/mesh_filter.h"
#include "view/render/weather/weather_base.h"

namespace {

// The shader uses only the uv: x runs once around the funnel, y from bottom to top.
MeshData FunnelWall() {
    constexpr uint32_t Sides = 24, Rings = 14;
    MeshData wall;
    for (uint32_t ring = 0; ring <= Rings; ++ring) {
        for (uint32_t side = 0; side <= Sides; ++side)
            wall.vertices.push_back({.uv = {float(side) / Sides, float(ring) / Rings}});
    }
    for (const bool inside : {true, false}) {
        for (uint32_t corner = 0; corner < Rings * (Sides + 1); ++corner) {
            if (corner % (Sides + 1) == Sides) continue;
            const uint32_t above = corner + Sides + 1, left = inside ? 1 : 0, right = 1 - left;
            wall.indices.insert(wall.indices.end(), {corner + left, above + left, above + right});
            wall.indices.insert(wall.indices.end(), {corner + left, above + right, corner + right});
        }
    }
    // Gives the mesh the bounds of the moving funnel, for culling.
    wall.vertices.front().position = {-4, 0, -4};
    wall.vertices.back().position = {4, 8, 4};
    return wall;
}

}  // namespace

void Funnel::Created() {
    _weather = &WeatherBase::Above(*this);
    GetObject().Get<MeshFilter>()->mesh.Replace(FunnelWall());
}

void Funnel::LateUpdated() { GetObject().Get<MeshFilter>()->values.Set("_Amount", _weather->Presence()); }
