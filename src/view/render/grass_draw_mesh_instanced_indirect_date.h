#pragma once

#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/random/random.h"
#include "sim/math/vectord.h"

class GrassSystem;

// Not used by the game yet. Small patches of grass, each with a colour of its own.
class GrassDrawMeshInstancedIndirectDate {
public:
    GrassDrawMeshInstancedIndirectDate(const GrassSystem& meadows, const Mesh& blade);

    // Adds `count` blades, at most `randRadius` from the tile's middle on either axis. Does nothing while grass is off.
    void AddGrass(TileIndex tile, Quaternion rotation, Color color, int count, float scaleMin, float scaleMax,
                  float randRadius);
    void RemoveGrass(TileIndex tile);
    void SetGrassColor(TileIndex tile, Color color);

    // All three are on by default.
    void SetFaceToCamera(bool on) { _material.Set("_FaceToCamera", float(on)); }
    void SetWindEffect(bool on) { _material.Set("_WindEffect", float(on)); }
    void SetGrassTreadOnOff(bool on) { _material.Set("_TreadEffect", float(on)); }

    void Draw(DrawList& list);

private:
    const GrassSystem& _meadows;
    const Mesh& _blade;
    Material _material{"grass_blades"};
    Random _random;

    // Parallel lists, with one entry for each blade.
    std::vector<Matrix4> _places;
    std::vector<Color> _colors;
    std::vector<TileIndex> _tiles;
};
