#pragma once

#include "engine/random/random.h"
#include "sim/building/building_model.h"

// The middle of a building, on the ground. One of even width reaches one tile further right and up.
inline Vector3 MiddleOfBuilding(TileIndex index, int width) {
    const float aside = width % 2 == 0 ? 0.5f : 0;
    return MapAlgorithms::GetTilePositionByTileIndex(index) + Vector3{aside, 0, aside};
}

// Where the people of the town go when they go anywhere, and where the weather finds them: scene.Get<TownPlaces>().
class TownPlaces {
public:
    explicit TownPlaces(Scope& scene);

    // A finished, undamaged building, if wanted one that people can enter; null when the town has none.
    const BuildingDao* RandomBuilding(bool onlyWalkable);

    // A tile of free ground not far from a building; the middle of the map when the town has none.
    TileIndex RandomTileNearABuilding(bool onlyWalkable);

    Random random;

private:
    const BuildingModel& _buildings;
    const MapController& _land;
    const MapGrid& _grid;
};
