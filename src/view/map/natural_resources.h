#pragma once

#include "engine/draw/draw_list.h"
#include "engine/model/models.h"
#include "sim/map/map_events.h"
#include "view/map/land_shape.h"
#include "view/map/map_blocks.h"
#include "view/map/program_animation_play_system.h"

// Trees, rocks and whatever else grows or lies on the tiles, also the large trees that take several. Buildings hide
// what they stand on.
class NaturalResources : public Owner {
public:
    explicit NaturalResources(Scope& scene);

    // What stands there bounces.
    void OnClick(TileIndex tile);

    // By which a thing's animations know it: a large tree covers several tiles.
    TileIndex StandingTile(TileIndex tile) const;

private:
    // All things of one kind in a block.
    struct Kind {
        const Mesh* mesh;
        std::vector<Matrix4> rest, places;  // The places are moved by animations.
    };
    using Block = std::vector<Kind>;

    // Which of the things of its block belongs to a tile.
    struct Standing {
        int16_t kind = -1;
        int16_t place = 0;
    };

    void Draw(DrawList& list);
    void Show(TileIndex tile);
    void Play(AnimationKey key, TileIndex tile, float delay = 0);
    void Change(TileIndex tile);
    void Animate();
    void Add(Block& block, TileIndex tile);
    void AddWaterPlants(Block& block, TileIndex tile);
    bool IsFree(TileIndex tile) const { return _grid.building[tile] == -1; }
    bool IsLargeTree(TileIndex tile) const;
    void AddLargeTree(Block& block, TileIndex tile, const NrResourceConfig& resource);
    void Place(Block& block, TileIndex tile, const std::string& model, Vector3 position, float turn, float scale);

    const MapGrid& _grid;
    const MapModel& _land;
    const KnownLand& _known;
    const LandShape& _shape;
    Models& _models;
    ProgramAnimationPlaySystem& _animations;
    const Material& _material;
    std::vector<TreeReplacementConfig> _largeTrees;
    std::string _treeSuffix;  // Of the models, where a map has trees of its own.
    MapBlocks<Block> _blocks;
    TileMap<Standing> _standing;
};
