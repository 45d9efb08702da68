#pragma once

#include <array>

#include "engine/draw/draw_list.h"
#include "view/map/land_shape.h"
#include "view/map/map_blocks.h"

// Draws the land and the water, and the line where the land for building ends.
class Ground : public Owner {
public:
    explicit Ground(Scope& scene);

private:
    // Each block is split into pieces. Pieces off the screen are not drawn.
    static constexpr int PiecesAlong = 5;  // Along each side of a block.
    struct Piece {
        Mesh land, water, edge;
    };
    using Block = std::array<Piece, PiecesAlong * PiecesAlong>;

    void AddLand(MeshData& land, TileIndex tile) const;
    void AddEdge(MeshData& edge, TileIndex tile) const;
    void AddBank(MeshData& land, TileIndex from, TileIndex to) const;
    void AddWater(MeshData& water, TileIndex tile) const;
    void Draw(DrawList& list);

    const MapGrid& _grid;
    const KnownLand& _known;
    const LandShape& _shape;
    const Material& _landMaterial;
    const Material& _waterMaterial;
    Material& _edgeMaterial;
    MapBlocks<Block> _blocks;
};
