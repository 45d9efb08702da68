#pragma once

#include <array>

#include "engine/draw/draw_list.h"
#include "view/map/known_land.h"
#include "view/map/map_blocks.h"

struct Camera;

// Grass and flowers on open land: the better the ground, the more of them. They make way for buildings and roads.
class Grass : public Owner {
public:
    explicit Grass(Scope& scene);

private:
    static constexpr int KindCount = 4;
    using Block = std::array<std::vector<Matrix4>, KindCount>;

    bool GrowsOn(TileIndex tile) const;
    void Grow(Block& block, TileIndex tile) const;
    void Draw(DrawList& list);
    void AddNear(std::span<const Matrix4> places);

    const MapGrid& _grid;
    const KnownLand& _known;
    const Camera& _camera;
    std::array<Mesh, KindCount> _clusters;  // What stands on a tile.
    Material _material{"grass"};
    MapBlocks<Block> _blocks;
    std::vector<Matrix4> _near;  // To the camera. Farther away nobody would see it.
};
