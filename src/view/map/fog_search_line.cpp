#include "view/map/fog_search_line.h"

#include <algorithm>

#include "engine/app/app.h"
#include "sim/match/match_view.h"

namespace {

constexpr float Width = 0.08f, Height = 1.1f;
constexpr Color LineColor = Color::Hex(0xFFF6D8);

// A side of a tile, from one corner to the next. A corner has the index of the tile to its upper right.
struct Side {
    TileIndex from, to;
    bool atOpenGround;
};

std::vector<Side> FindOuterSides(const MapGrid& grid, std::span<const TileIndex> tiles) {
    // The first corner of each side, clockwise around the tile.
    constexpr TileIndex Starts[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
    std::vector<Side> sides;
    for (const TileIndex tile : tiles) {
        const bool isOpen = grid.GetTileWeight(tile, NavMap::Soldier, false) == DefaultWeight;
        for (size_t i = 0; i < std::size(Starts); ++i) {
            const TileIndex neighbor = tile + MapAlgorithms::NeighborOffsetList4[i];
            if (std::ranges::find(tiles, neighbor) != tiles.end()) continue;
            sides.push_back({tile + Starts[i], tile + Starts[(i + 1) % std::size(Starts)], isOpen});
        }
    }
    return sides;
}

}  // namespace

FogSearchLine::FogSearchLine(Scope& scene) : _grid(scene.Need<MatchView>().Read<MapGrid>()) {
    _material.alwaysOnTop = true;  // So that the fog does not hide the line.
    _material.order = 1;
    _material.Set("_Width", Width);
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { list.Draw(_line, _material, {}); });
}

void FogSearchLine::DrawLine(std::span<const TileIndex> tiles) { DrawLine(CalculateLinePoints(_grid, tiles)); }

void FogSearchLine::DrawLine(std::span<const Vector3> points) { _line.Replace(LineAlong(points, true, LineColor)); }

Routine FogSearchLine::DelayDrawLine(std::vector<Vector3> points) {
    constexpr float SecondsPerPoint = 0.05f;
    for (size_t count = 1; count <= points.size(); ++count) {
        _line.Replace(LineAlong(std::span(points).first(count), false, LineColor));
        co_await Wait(SecondsPerPoint);
    }
    DrawLine(points);
}

std::vector<Vector3> FogSearchLine::CalculateLinePoints(const MapGrid& grid, std::span<const TileIndex> tiles) {
    std::vector<Side> sides = FindOuterSides(grid, tiles);
    std::vector<Vector3> points;
    auto next = std::ranges::find(sides, true, &Side::atOpenGround);
    if (next == sides.end()) next = sides.begin();
    while (next != sides.end()) {
        const Side side = *next;
        points.push_back({float(side.from.x) - 0.5f, Height, float(side.from.y) - 0.5f});
        sides.erase(next);
        next = std::ranges::find(sides, side.to, &Side::from);
    }
    return points;
}
