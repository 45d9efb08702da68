#pragma once

#include <random>
#include <vector>

#include "engine/draw/particles.h"

// A made-up town by a river, to see what the drawing layer makes of many small models.
class Town {
public:
    Town();

    void Advance(float seconds);
    void Draw(DrawList& list) const;

    static Vector3 Center() { return {Width / 2.0f, 0, Width / 2.0f}; }

private:
    static constexpr int Width = 100;

    enum class Tile { Grass, Path, Field, Water, Taken };

    // A model and where it stands.
    struct Kind {
        Mesh mesh;
        const Material* surface;
        std::vector<Matrix4> places;
    };

    void LayOut();
    void BuildGround();
    void AddLand(MeshData& land, int x, int z);
    void Settle();
    void Plant();
    void LightFires();
    size_t Add(MeshData shape) { return Add(std::move(shape), _solid); }
    size_t Add(MeshData shape, const Material& surface);
    void Place(size_t kind, float x, float z, float turn, float scale = 1);

    Tile& At(int x, int z) { return _tiles[size_t(z) * Width + x]; }
    bool IsFree(float x, float z, int reach);
    float Random(float low, float high) { return std::uniform_real_distribution<float>(low, high)(_random); }

    std::minstd_rand _random{11};
    std::vector<Tile> _tiles;
    std::vector<Mesh> _ground;
    Mesh _water;
    std::vector<Kind> _kinds;
    std::vector<size_t> _houses;  // Which kinds they are.
    Material _solid{"standard"}, _low{"standard"}, _land{"standard"}, _waterSurface{"water", Blend::Mixed};

    ParticlePool _pool;
    struct Smoke {
        Matrix4 chimney;
        std::unique_ptr<ParticleSystem> particles;
    };
    std::vector<Smoke> _smoke;
    Mesh _puff, _ring;
    Material _smokeSurface{"particle", Blend::Mixed}, _mark{"line", Blend::Mixed};
};
