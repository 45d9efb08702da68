/*
 * Builds one mesh of randomly scattered quads at creation and draws it whole at each draw event.
 * Movement and looks are left to the shader, which gets the fields as values. These are set once,
 * so later changes to the fields have no effect; only the amount is refreshed before each draw.
 */
#include "view/render/weather/precipitation.h"

#include "engine/app/app.h"
#include "engine/random/random.h"
#include "view/effects/particle_gun.h"
#include "view/render/weather/weather_base.h"

namespace {

constexpr int OverTheLandsClouds = 100;

// All corners of a flake store its place in a unit cube. The normal's x is the flake's number, divided by `count`.
MeshData ScatterFlakes(int count, Random& random) {
    MeshData mesh;
    for (int i = 0; i < count; ++i) {
        const Vector3 place = {random.Float(0, 1), random.Float(0, 1), random.Float(0, 1)};
        // Ranks rise evenly from 0 and stay below 1: with a count of 1000, flake 250 gets 0.25.
        const Vector3 rank = {float(i) / float(count), 0, 0};
        // Two triangles that share four vertices. Flake 2 uses vertices 8 to 11, so exactly four
        // must be added for each flake.
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(uint32_t(4 * i) + corner);
        for (const Vector2 corner : {Vector2{-1, -1}, {-1, 1}, {1, 1}, {1, -1}})
            mesh.vertices.push_back({place, rank, {}, corner});
    }
    return mesh;
}

}  // namespace

void Precipitation::Created() {
    Scope& scene = GetScope();
    _weather = &WeatherBase::Above(*this);
    _stage = &scene.Get<ParticleStage>();
    _mesh.Replace(ScatterFlakes(count, scene.Need<Random>()));
    _material.twoSided = true;
    _material.order = OverTheLandsClouds;
    _material.Set("_VelocityAndFlutter", Vector4{velocity.x, velocity.y, velocity.z, flutter});
    _material.Set("_Heights", heights);
    _material.Set("_Size", size);
    _material.Set("_Color", color);
    _material.Set("_Glow", glow);
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void Precipitation::Draw(DrawList& list) {
    // Both factors thin out the weather: a presence of 0.5 and a ratio of 0.5 give 0.25.
    _material.Set("_Amount", _weather->Presence() * _stage->ParticleNumberRatio);
    list.DrawUnplaced(_mesh, _material, 1);
}
