#pragma once

#include <optional>

#include "sim/building/building_dao.h"
#include "view/building/worker_station.h"

class BuildingController;
class IdleLaborSystem;
class LaborSystem;
class Navigation;
struct Model;

// The people who are seen at one building: a builder while it is worked on, and its own while it is open.
class BuildingCrew {
public:
    BuildingCrew(Scope& scene, TileIndex tile);

    // After a change of its state. For a short job no builder comes.
    void FollowWork(const BuildingDao& building);

    // Shows its gatherers, and a porter if its model has a spot for one.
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
    std::optional<WorkerStation> _station;  // Chosen when it opens for the first time.
};
