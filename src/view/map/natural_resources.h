#pragma once

#include "engine/draw/draw_list.h"
#include "engine/model/models.h"
#include "sim/map/map_events.h"
#include "view/map/land_shape.h"
#include "view/map/map_blocks.h"
#include "view/map/program_animation_play_system.h"

// Draws trees, rocks and other natural things, including large trees that cover several tiles.
class NaturalResources : public Owner {
public:
    explicit NaturalResources(Scope& scene);

    // Makes the thing on this tile bounce.
    void OnClick(TileIndex tile);

    // Returns the first tile of the large tree on `tile`. Without a large tree there, returns `tile`.
    TileIndex StandingTile(TileIndex tile) const;

private:
    // All things of one kind in a block.
    struct Kind {
        const Mesh* mesh;
        std::vector<Matrix4> rest, places;  // The transforms at rest, and with animations.
    };
    using Block = std::vector<Kind>;

    // Locates a tile's tree, rock or plant within its Block.
    struct Standing {
        int16_t kind = -1;  // An index into the tile's Block. -1 if nothing is drawn for this tile.
        int16_t place = 0;  // An index into the kind's `rest` and `places`.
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
    std::string _treeSuffix;  // Added to the names of tree models. Empty on maps without special trees.
    MapBlocks<Block> _blocks;
    TileMap<Standing> _standing;
};
