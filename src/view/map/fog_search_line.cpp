#include "view/map/fog_search_line.h"

#include <algorithm>

#include "engine/app/app.h"
#include "sim/match/match_view.h"

namespace {

constexpr float Width = 0.08f, Height = 1.1f;
constexpr Color LineColor = Color::Hex(0xFFF6D8);

// A side of a tile, from corner to corner. A corner has the index of the tile to its upper right.
struct Side {
    TileIndex from, to;
    bool isAtOpenGround;
};

std::vector<Side> FindOuterSides(const MapGrid& grid, std::span<const TileIndex> tiles) {
    // The corners of each side, in the order of NeighborOffsetList4.
    constexpr TileIndex Corners[][2] = {{{1, 1}, {0, 1}}, {{1, 1}, {1, 0}}, {{0, 0}, {1, 0}}, {{0, 0}, {0, 1}}};
    std::vector<Side> sides;
    for (const TileIndex tile : tiles) {
        const bool isOpen = grid.GetTileWeight(tile, NavMap::Soldier, false) == DefaultWeight;
        for (size_t i = 0; i < std::size(Corners); ++i) {
            const TileIndex neighbor = tile + MapAlgorithms::NeighborOffsetList4[i];
            if (std::ranges::find(tiles, neighbor) == tiles.end())
                sides.push_back({tile + Corners[i][0], tile + Corners[i][1], isOpen});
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

void FogSearchLine::DrawLine(std::span<const Vector3> points) { _line.Replace(LineAlong(points, false, LineColor)); }

Routine FogSearchLine::DelayDrawLine(std::vector<Vector3> points) {
    constexpr float SecondsPerPoint = 0.05f;
    for (size_t count = 1; count <= points.size(); ++count) {
        DrawLine(std::span(points).first(count));
        co_await Wait(SecondsPerPoint);
    }
}

std::vector<Vector3> FogSearchLine::CalculateLinePoints(const MapGrid& grid, std::span<const TileIndex> tiles) {
    std::vector<Side> sides = FindOuterSides(grid, tiles);
    if (sides.empty()) return {};
    const auto open = std::ranges::find(sides, true, &Side::isAtOpenGround);
    TileIndex corner = open == sides.end() ? sides.front().from : open->from;
    std::ranges::reverse(sides);  // Where the line can go several ways, it takes the side that was found last.

    std::vector<Vector3> points;
    while (true) {
        points.push_back({float(corner.x) - 0.5f, Height, float(corner.y) - 0.5f});
        const auto next =
            std::ranges::find_if(sides, [&](const Side& side) { return side.from == corner || side.to == corner; });
        if (next == sides.end()) break;
        corner = next->from == corner ? next->to : next->from;
        sides.erase(next);
    }
    points.push_back(points.back());
    return points;
}
