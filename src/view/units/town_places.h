#pragma once

#include "engine/random/random.h"
#include "sim/building/building_model.h"

// `index` is the building's middle tile. With an even width, the middle is the upper right corner of that tile.
inline Vector3 MiddleOfBuilding(TileIndex index, int width) {
    const float aside = width % 2 == 0 ? 0.5f : 0;
    return MapAlgorithms::GetTilePositionByTileIndex(index) + Vector3{aside, 0, aside};
}

// Random places in the town: scene.Get<TownPlaces>().
class TownPlaces {
public:
    explicit TownPlaces(Scope& scene);

    // Returns a finished, undamaged building. Null if many random tries find none.
    // With `onlyWalkable`, people can enter the building.
    const BuildingDao* RandomBuilding(bool onlyWalkable);

    // A tile near a building, or the headquarters' tile if many random tries find none.
    TileIndex RandomTileNearABuilding(bool onlyWalkable);

    Random random;

private:
    const BuildingModel& _buildings;
    const MapController& _land;
    const MapGrid& _grid;
};
