#pragma once

#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/random/random.h"
#include "sim/math/vectord.h"

class GrassSystem;

// Not used by the game yet.
// One kind of grass that is sown by hand, each blade with a place and a colour of its own, and drawn in one instanced
// draw. For small patches: the meadows are GrassSystem's.
class GrassDrawMeshInstancedIndirectDate {
public:
    GrassDrawMeshInstancedIndirectDate(const GrassSystem& meadows, const Mesh& blade);

    // `count` more blades, at most `randRadius` from the tile's middle on either axis. Does nothing while grass is
    // switched off.
    void AddGrass(TileIndex tile, Quaternion rotation, Color color, int count, float scaleMin, float scaleMax,
                  float randRadius);
    void RemoveGrass(TileIndex tile);
    void SetGrassColor(TileIndex tile, Color color);

    // All are on at first.
    void SetFaceToCamera(bool on) { _material.Set("_FaceToCamera", float(on)); }
    void SetWindEffect(bool on) { _material.Set("_WindEffect", float(on)); }
    void SetGrassTreadOnOff(bool on) { _material.Set("_TreadEffect", float(on)); }

    void Draw(DrawList& list);

private:
    const GrassSystem& _meadows;
    const Mesh& _blade;
    Material _material{"grass_blades"};
    Random _random;

    // Side by side, as they are drawn.
    std::vector<Matrix4> _places;
    std::vector<Color> _colors;
    std::vector<TileIndex> _tiles;
};
