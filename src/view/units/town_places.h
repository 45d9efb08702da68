#pragma once

#include "engine/random/random.h"
#include "sim/building/building_model.h"

// The middle of a building, on the ground. A building of even width has one more tile to the right and above.
inline Vector3 MiddleOfBuilding(TileIndex index, int width) {
    const float aside = width % 2 == 0 ? 0.5f : 0;
    return MapAlgorithms::GetTilePositionByTileIndex(index) + Vector3{aside, 0, aside};
}

// Random places in the town: scene.Get<TownPlaces>().
class TownPlaces {
public:
    explicit TownPlaces(Scope& scene);

    // A finished, undamaged building. With `onlyWalkable`, people can enter it. Null if many random tries find none.
    const BuildingDao* RandomBuilding(bool onlyWalkable);

    // A free tile near a building, or the middle of the map if many random tries find none.
    TileIndex RandomTileNearABuilding(bool onlyWalkable);

    Random random;

private:
    const BuildingModel& _buildings;
    const MapController& _land;
    const MapGrid& _grid;
};
