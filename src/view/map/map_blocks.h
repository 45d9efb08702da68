#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "sim/map/tile_map.h"

// The map is drawn in blocks of 40 x 40 tiles. A block is rebuilt at most once a frame.
template <typename Block>
class MapBlocks {
public:
    static constexpr int Size = 40, Reach = 3;

    explicit MapBlocks(int mapWidth)
        : _mapWidth(mapWidth), _side((mapWidth + Size - 1) / Size), _blocks(size_t(_side * _side)) {}

    // Marks the blocks within `Reach` tiles of `tile` to be rebuilt.
    void Change(TileIndex tile) {
        for (const int y : {tile.y - Reach, tile.y + Reach}) {
            for (const int x : {tile.x - Reach, tile.x + Reach}) {
                const int column = std::clamp(x, 0, _mapWidth - 1) / Size, row = std::clamp(y, 0, _mapWidth - 1) / Size;
                _blocks[size_t(column + row * _side)].changed = true;
            }
        }
        _changed = true;
    }

    // Calls `build(block, tiles)` for each changed block. The first time, all blocks count as changed. To visit the
    // tiles of the block, `build` calls `tiles(visit)`, which calls `visit(tile)` for each of them.
    template <typename Build>
    void RebuildChanged(Build&& build) {
        if (!std::exchange(_changed, false)) return;
        for (int place = 0; place < int(_blocks.size()); ++place) {
            if (!std::exchange(_blocks[size_t(place)].changed, false)) continue;
            build(_blocks[size_t(place)].content, [&](auto&& visit) {
                const int left = place % _side * Size, low = place / _side * Size;
                for (int y = low; y < std::min(low + Size, _mapWidth); ++y) {
                    for (int x = left; x < std::min(left + Size, _mapWidth); ++x) visit(TileIndex{x, y});
                }
            });
        }
    }

    Block& At(TileIndex tile) { return _blocks[size_t(tile.x / Size + tile.y / Size * _side)].content; }

    template <typename Visitor>
    void ForEach(Visitor&& visit) const {
        for (const Entry& block : _blocks) visit(block.content);
    }

private:
    struct Entry {
        Block content;
        bool changed = true;
    };

    int _mapWidth;
    int _side;  // In blocks.
    std::vector<Entry> _blocks;
    bool _changed = true;
};
