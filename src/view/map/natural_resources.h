#pragma once

#include "engine/draw/draw_list.h"
#include "engine/model/models.h"
#include "sim/map/map_events.h"
#include "view/map/land_shape.h"
#include "view/map/map_blocks.h"

// Trees, rocks and whatever else grows or lies on the tiles, also the large trees that take several.
class NaturalResources : public Owner {
public:
    explicit NaturalResources(Scope& scene);

private:
    // All things of one kind in a block.
    struct Kind {
        const Mesh* mesh;
        const Mesh* shadow;
        std::vector<Matrix4> places;
    };
    using Block = std::vector<Kind>;

    void Draw(DrawList& list);
    void Change(TileIndex tile);
    void Add(Block& block, TileIndex tile);
    bool IsLargeTree(TileIndex tile) const;
    void AddLargeTree(Block& block, TileIndex tile, const NrResourceConfig& resource);
    void Place(Block& block, const std::string& model, Vector3 position, float turn, float scale);

    const MapModel& _land;
    const KnownLand& _known;
    const LandShape& _shape;
    Models& _models;
    const Material& _material;
    Material _shadowMaterial{"shadow"};
    std::vector<TreeReplacementConfig> _largeTrees;
    MapBlocks<Block> _blocks;
};
