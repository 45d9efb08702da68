#pragma once

#include <optional>

#include "sim/building/building_dao.h"
#include "view/building/worker_station.h"

class BuildingController;
class IdleLaborSystem;
class LaborSystem;
class Navigation;
struct Model;

// The people shown at one building: its builder and its own workers.
class BuildingCrew {
public:
    BuildingCrew(Scope& scene, TileIndex tile);

    // Shows a builder during long work. Call this after a change of the building's state.
    void FollowWork(const BuildingDao& building);

    // Shows the building's gatherer, and a porter if the model has a spot for one.
    void Open(const BuildingDao& building, const Model& model);
    void Close();

    void DismissAll();

private:
    bool NeedsBuilder(const BuildingDao& building) const;

    const BuildingController& _work;
    const Navigation& _navigation;
    LaborSystem& _labor;
    IdleLaborSystem& _porters;
    WorkerStations& _stations;
    const TileIndex _tile;
    std::optional<WorkerStation> _station;  // Chosen when the building first opens.
};
