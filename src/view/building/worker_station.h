#pragma once

#include <string>
#include <vector>

#include "sim/building/building_dao.h"

class MapModel;
class Random;
class Scope;
struct MapGrid;

// Who brings in the wood or the stone that a building lives from, and where he finds it: none for other buildings.
struct WorkerStation {
    std::string figure;
    std::vector<TileIndex> tiles;
};

// Chooses them: scene.Get<WorkerStations>().
class WorkerStations {
public:
    explicit WorkerStations(Scope& scene);

    WorkerStation Choose(const BuildingDao& building);

private:
    const MapGrid& _grid;
    const MapModel& _land;
    Random& _random;
};
