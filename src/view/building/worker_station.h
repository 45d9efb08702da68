#pragma once

#include <string>
#include <vector>

#include "sim/building/building_dao.h"

class Scope;

// Who brings in the wood or the stone that a building lives from, and where he finds it: none for other buildings.
struct WorkerStation {
    std::string figure;
    std::vector<TileIndex> tiles;
};
WorkerStation FindWorkerStation(Scope& scene, const BuildingDao& building);
