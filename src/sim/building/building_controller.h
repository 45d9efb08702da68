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

// Runs the workers' jobs: to build, upgrade and rebuild, and to remove natural resources.
class BuildingController : public ControllerBasic {
public:
    explicit BuildingController(Scope& match);

    // These execute an order without checking it or paying for it.
    void UpgradeBuilding(BuildingDao& building);
    void RepairBuilding(BuildingDao& building);  // Also rebuilds ruins. Unfreezes the match.
    void RemoveNaturalResource(TileIndex index, int64_t playerId);
    void CutInLine(TileIndex building);

    // Null if the tile has no natural resource that can be removed.
    const NrResourceConfig* GetRemovableNrResource(TileIndex index) const;

    // From 0 to 1. Only valid while a worker is at work on the building.
    Fix GetWorkProgress(const BuildingDao& building) const;
    Fix GetWorkDuration(const BuildingDao& building) const { return GetWork(building).duration; }  // In seconds.

    // How many jobs of the same player start before this building's job. -1 if it is not waiting.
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

    struct Task {
        int64_t playerId = Everybody;
        bool waits = false, hasWorker = false;

        bool IsFor(int64_t player) const { return playerId == player || playerId == Everybody || player == Everybody; }
    };
    Task GetTask(TileIndex index) const;
    void FetchTaskForWorker(int64_t playerId, Fix now);
    void StartTask(TileIndex index, int64_t playerId, Fix now);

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
