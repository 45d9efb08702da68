/*
 * Keeps the band mesh and one column for each value that differs between trails. The same index in
 * each column belongs to the same trail, so the columns must grow and empty together.
 */
#pragma once

#include <vector>

#include "engine/draw/draw_list.h"
#include "view/battle/shots/trail.h"

// Draws all trails of a frame at once.
class TrailSystem {
public:
    TrailSystem();

    void Clear();
    void Add(const TrailComponentData& trail, const Matrix4& place, float width, Color color);
    void Draw(DrawList& list) const;

private:
    Mesh _band;
    Material _material{"trail", Blend::Mixed};
    std::vector<Matrix4> _places;
    std::vector<float> _lengths, _bends, _angles, _widths;
    std::vector<Color> _colors;
};
