#pragma once

#include <unordered_map>
#include <vector>

#include "engine/ecs/query.h"
#include "engine/job/parallel_list.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

class Navigation;

// Makes soldiers walk to their targets, and removes corpses.
class PeopleWalkSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleWalkSystem(Scope& match);

    static void SetTargetHelper(WalkComponentData& walker, Vector2d target) {
        walker.LastTarget = walker.Target;
        walker.Target = target;
        walker.Dirty = true;
    }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

private:
    struct PathfindingTask {
        int WalkerId = 0;
        int CommandId = 0;  // Grows with each request. A walker's older requests are dropped.
        int Priority = 0;
        SoldierCell Start, End;
        RECORD(PathfindingTask, WalkerId, CommandId, Priority, Start, End)
    };

    struct Path {
        int commandId = 0;
        bool isAwaited = false;
        std::vector<Vector3d> points;  // Empty if there is no path.
    };

    void Step(WalkComponentData& walker, Vector3d& position, Fix now, Fix deltaTime);
    void RequestPath(WalkComponentData& walker, Vector3d position, Fix now);
    void QueueRequests();
    std::vector<Vector3d> Search(const PathfindingTask& task) const;

    World& _world;
    const Navigation& _navigation;
    Query<const Entity, const SoldierComponentData, const RushComponentData, WalkComponentData, FixedPosition> _walkers;

    ParallelList<PathfindingTask> _requests;
    std::vector<PathfindingTask> _tasks;   // The last task is handled first.
    std::unordered_map<int, Path> _paths;  // By WalkerId.
    int _lastCommandId = 0;
};
