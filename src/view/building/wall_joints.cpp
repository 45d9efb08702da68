#include "view/building/wall_joints.h"

WallPiece FindWallPiece(const BuildingModel& buildings, const MapGrid& grid, TileIndex wall) {
    // Indexed by the sum of the sides that have a wall: 1 near, 2 right, 4 far, 8 left.
    constexpr WallPiece Pieces[16] = {{0, 0}, {1, 3}, {1, 2}, {3, 2}, {1, 1}, {2, 1}, {3, 1}, {4, 1},
                                      {1, 0}, {3, 3}, {2, 0}, {4, 2}, {3, 0}, {4, 3}, {4, 0}, {5, 0}};
    constexpr std::pair<TileIndex, int> Sides[] = {{{0, -1}, 1}, {{1, 0}, 2}, {{0, 1}, 4}, {{-1, 0}, 8}};
    int joints = 0;
    for (const auto& [offset, side] : Sides) {
        const int neighbor = grid.building.Get(wall + offset, -1);
        if (neighbor < 0) continue;
        const BuildingDao* building = buildings.GetBuildingDaoByIndex(MapAlgorithms::GetTileIndexById(neighbor));
        if (building && building->config->building_type == BuildingTypeType::WALL) joints |= side;
    }
    return Pieces[joints];
}
