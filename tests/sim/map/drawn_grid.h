#pragma once

#include <string>

#include "sim/map/map_grid.h"

// Makes a small map from text. The first row is y = 0.
// '.' is free, '#' closed, '?' hidden, and a digit the cost of a step.
inline MapGrid DrawGrid(const std::vector<std::string>& rows) {
    const int width = int(rows.size());
    MapGrid grid;
    grid.terrain = TileMap<TileType>(width, TileType::LAND);
    grid.state = TileMap<TileState>(width, TileState::Unlocked);
    grid.weights[0] = grid.weights[1] = TileMap<int16_t>(width, DefaultWeight);
    grid.enemyObstacle = TileMap<uint8_t>(width);
    ForEachTile(width, [&](TileIndex tile) {
        const char sign = rows[size_t(tile.y)].at(size_t(tile.x));
        if (sign == '?') grid.state[tile] = TileState::Hidden;
        if (sign == '#') grid.enemyObstacle[tile] = true;
        for (auto& weights : grid.weights) {
            if (sign == '#') weights[tile] = BlockedWeight;
            if (std::isdigit(sign)) weights[tile] = int16_t(sign - '0');
        }
    });
    grid.extendWidth = -1;  // Units can also walk on the tiles at the edge.
    return grid;
}
