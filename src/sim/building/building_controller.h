#pragma once

#include "sim/core/controller_basic.h"
#include "sim/math/vectord.h"

class BuildingLife;
class BuildingModel;
class Cues;
class DataUtil;
class GameBuffController;
class GameTimer;
class MapController;
class MapModel;
class MatchTables;
class ResourceModel;
struct BuildingDao;
struct BuildingModelDao;
struct MapGrid;
struct NrResourceConfig;
struct RemovableNrResourceDao;

// Begins the town, and lets its workers build, upgrade and rebuild what the players have ordered and clear away natural
// resources. They take their jobs in the order of one queue.
class BuildingController : public ControllerBasic {
public:
    explicit BuildingController(Scope& match);

    // Orders are carried out unchecked: the caller has tested them, and has paid.
    void UpgradeBuilding(BuildingDao& building);
    void RepairBuilding(BuildingDao& building);  // Also rebuilds a ruin. The match's time begins with the first.
    void RemoveNaturalResource(TileIndex index, int64_t playerId);
    void CutInLine(TileIndex building);

    // What can be cleared away from a tile; null if nothing.
    const NrResourceConfig* GetRemovableNrResource(TileIndex index) const;

    // From 0 to 1, as long as a worker is at it.
    Fix GetWorkProgress(const BuildingDao& building) const;
    Fix GetWorkDuration(const BuildingDao& building) const { return GetWork(building).duration; }  // Of that job.

    // How many jobs workers will take before that of a building; -1 when it does not wait for a worker.
    int GetWorkerPriority(TileIndex building) const;
    int GetIdleWorkerCount(int64_t playerId) const;

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void BeginTown();
    void AddPredefinedBuildings(const BuildingPredefine& town);
    void AddHeadquarters();

    struct Work {
        Fix start, duration;
    };
    Work GetWork(const BuildingDao& building) const;
    void UpdateWorkerProcess(Fix now);
    void UpdateBuildingBuildStatus(Fix now);
    bool AdvanceWork(BuildingDao& building, Fix now);
    void EndWork(BuildingDao& building);
    void UpdateRemoval(const RemovableNrResourceDao& removal, Fix now);

    // An entry of the queue.
    struct Task {
        int64_t playerId = 0;  // Whose workers do it.
        bool waits = false, hasWorker = false;
    };
    Task GetTask(TileIndex index) const;
    void FetchTaskForWorker(int64_t playerId, Fix now);
    void StartTask(TileIndex index, Fix now);

    const LessonRules& _lesson;
    const MatchTables& _tables;
    GameBuffController& _buffs;
    GameTimer& _timer;
    DataUtil& _notes;
    const MapGrid& _grid;
    MapModel& _land;
    const MapController& _map;
    BuildingModel& _buildings;
    BuildingModelDao& _town;
    ResourceModel& _stock;
    BuildingLife& _life;
    Cues& _cues;
};
