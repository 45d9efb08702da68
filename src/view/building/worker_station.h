#pragma once

#include <string>
#include <vector>

#include "sim/building/building_dao.h"

class MapModel;
class Random;
class Scope;
struct MapGrid;

// The figure that gathers a building's resource, and the tiles where it works. Both are empty if there is nothing to
// gather.
struct WorkerStation {
    std::string figure;
    std::vector<TileIndex> tiles;
};

// Chooses where a building's gatherer is seen at work: scene.Get<WorkerStations>().
class WorkerStations {
public:
    explicit WorkerStations(Scope& scene);

    WorkerStation Choose(const BuildingDao& building);

private:
    const MapGrid& _grid;
    const MapModel& _land;
    Random& _random;
};
