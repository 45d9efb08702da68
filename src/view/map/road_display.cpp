#include "view/map/road_display.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/match/match_view.h"

RoadDisplay::Piece RoadDisplay::PieceAt(const MapGrid& grid, TileIndex tile) {
    // Indexed by the neighbours that are roads: 8 for the left one, 4 upper, 2 right, 1 lower.
    static constexpr Piece Pieces[] = {{Alone, 0}, {End, 3},  {End, 2},  {Bend, 2},    {End, 1},      {Straight, 1},
                                       {Bend, 1},  {Fork, 1}, {End, 0},  {Bend, 3},    {Straight, 0}, {Fork, 2},
                                       {Bend, 0},  {Fork, 3}, {Fork, 0}, {Crossing, 0}};
    int neighbors = 0;
    for (const TileIndex offset : {TileIndex{-1, 0}, {0, 1}, {1, 0}, {0, -1}})
        neighbors = neighbors * 2 + IsRoad(grid, tile + offset);
    return Pieces[neighbors];
}

bool RoadDisplay::IsRoad(const MapGrid& grid, TileIndex tile) {
    return grid.road.Get(tile, -1) == int8_t(RoadStateType::BUILT);
}

RoadDisplay::RoadDisplay(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()), _models(scene.Need<Models>()), _blocks(_grid.Width()) {
    _material.Set("_IsScenery", 1.0f);
    _material.castsShadow = false;
    TakeLevel(scene.Need<MatchView>().Read<BuildingModel>().Data().headquarterLevel);

    auto& events = scene.Need<EventBus>();
    events.Listen<ON_ROAD_CHANGED>(*this, [this](const auto& road) { _blocks.Change(road.index); });
    events.Listen<ON_HEADQUARTER_LEVEL_UP>(*this, [this](const auto& level) { TakeLevel(level.Value); });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void RoadDisplay::TakeLevel(int level) {
    for (int shape = 0; shape < ShapeCount; ++shape)
        _meshes[size_t(shape)] = &_models.Get(fmt::format("road_{}_{}", level, shape)).parts[0].mesh;
}

void RoadDisplay::Draw(DrawList& list) {
    _blocks.RebuildChanged([this](Block& block, auto&& forEachTile) {
        for (auto& places : block) places.clear();
        forEachTile([&](TileIndex tile) {
            if (!IsRoad(_grid, tile)) return;
            const auto [shape, quarterTurns] = PieceAt(_grid, tile);
            const auto turn = Quaternion::FromEuler({0, 90.0f * float(quarterTurns), 0});
            const Vector3 middle = MapAlgorithms::GetTilePositionByTileIndex(tile);
            block[shape].push_back(Matrix4::Placed(middle, turn));

            constexpr TileIndex AroundCorner[] = {{1, 0}, {0, 1}, {1, 1}};
            if (std::ranges::all_of(AroundCorner, [&](TileIndex offset) { return IsRoad(_grid, tile + offset); }))
                block[Patch].push_back(Matrix4::Placed(middle + Vector3{0.5f, 0, 0.5f}));
        });
    });
    _blocks.ForEach([&](const Block& block) {
        for (size_t shape = 0; shape < block.size(); ++shape)
            list.DrawInstances(*_meshes[shape], _material, block[shape]);
    });
}
