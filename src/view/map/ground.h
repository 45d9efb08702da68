#pragma once

#include "engine/draw/draw_list.h"
#include "view/map/land_shape.h"
#include "view/map/map_blocks.h"

// The meadows, the floor of the woods, the shores and the water.
class Ground : public Owner {
public:
    explicit Ground(Scope& scene);

private:
    struct Block {
        Mesh land, water;
    };

    void AddLand(MeshData& land, TileIndex tile) const;
    void AddBank(MeshData& land, TileIndex from, TileIndex to) const;
    void AddWater(MeshData& water, TileIndex tile) const;
    void Draw(DrawList& list);

    const KnownLand& _known;
    const LandShape& _shape;
    const Material& _landMaterial;
    const Material& _waterMaterial;
    MapBlocks<Block> _blocks;
};
