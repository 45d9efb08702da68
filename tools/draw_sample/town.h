#pragma once

#include <random>
#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/draw/surroundings.h"

// A made-up town by a river, to see what the drawing layer makes of many small models.
class Town {
public:
    Town();

    void Draw(DrawList& list) const;

    static Vector3 Center() { return {Width / 2.0f, 0, Width / 2.0f}; }

private:
    static constexpr int Width = 100;

    enum class Tile { Grass, Path, Field, Water, Taken };

    // A model and where it stands.
    struct Kind {
        Mesh mesh;
        std::vector<Matrix4> places;
    };

    void LayOut();
    void BuildGround();
    void AddLand(MeshData& land, int x, int z);
    void Settle();
    void Plant();
    size_t Add(MeshData shape);
    void Place(size_t kind, float x, float z, float turn, float scale = 1);

    Tile& At(int x, int z) { return _tiles[size_t(z) * Width + x]; }
    bool IsFree(float x, float z, int reach);
    float Random(float low, float high) { return std::uniform_real_distribution<float>(low, high)(_random); }

    std::minstd_rand _random{11};
    std::vector<Tile> _tiles;
    std::vector<Mesh> _ground;
    Mesh _water;
    std::vector<Kind> _kinds;
    Material _solid{"standard"}, _land{"standard"}, _waterSurface{"water", Blend::Mixed};
};
