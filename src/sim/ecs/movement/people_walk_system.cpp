#include "sim/ecs/movement/people_walk_system.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "engine/base/scope.h"
#include "sim/core/state_hash.h"
#include "sim/map/navigation.h"

namespace {

// Each tick handles path requests until the sum of their straight-line lengths exceeds this number of cells.
constexpr Fix SearchBudget = 100;

bool IsCloserThan(auto a, auto b, Fix distance) { return (a - b).SqrMagnitude() < distance * distance; }

void FollowPath(WalkComponentData& walker, Vector3d& position, std::span<const Vector3d> points, Fix deltaTime) {
    const int last = int(points.size()) - 1;
    int& index = walker.CurrentPathIndex;
    if (index == 0 && !walker.CheckedPath) {
        walker.CheckedPath = true;
        if (last > 0 && IsCloserThan(points[0], position, Fix::Half)) index = 1;  // Already near the first point.
    }
    index = std::clamp(index, 0, last);
    if (IsCloserThan(points[size_t(index)], position, Fix::PointOne)) {
        walker.Walking = index < last;
        if (!walker.Walking) return;
        ++index;
    }
    const Vector3d way = points[size_t(index)] - position;
    const Vector3d step = way.Normalized() * deltaTime * walker.Speed;
    position = position + (way.SqrMagnitude() <= step.SqrMagnitude() ? way : step);
}

}  // namespace

PeopleWalkSystem::PeopleWalkSystem(Scope& match)
    : _world(match.Need<World>()), _navigation(match.Need<Navigation>()), _walkers(_world) {}

void PeopleWalkSystem::OnFixedUpdate(Fix now, Fix deltaTime) {
    _walkers.ForEachParallel([&](Entity entity, const SoldierComponentData& soldier, const RushComponentData& rush,
                                 WalkComponentData& walker, FixedPosition& place) {
        if (walker.Dead) return _world.DestroyLater(entity);
        walker.LastWalking = walker.Walking;
        // A dead soldier must not follow the path of the reborn one, who has the same id.
        if (rush.Rushing || soldier.IsDead()) {
            walker.Walking = false;
        } else {
            Step(walker, place.Position, now, deltaTime);
        }
    });
}

void PeopleWalkSystem::Step(WalkComponentData& walker, Vector3d& position, Fix now, Fix deltaTime) {
    if (!IsCloserThan(walker.Target, walker.LastTarget, Fix::PointOne)) walker.LastTarget = walker.Target;
    if (walker.StopWalking) {
        walker.Walking = false;
    } else if (IsCloserThan(OnGround(position), walker.Target, Fix(0.01))) {
        walker.Walking = walker.Stranded = false;
        walker.CurrentPathIndex = 0;
    } else if (walker.Dirty) {
        RequestPath(walker, position, now);
    } else if (walker.Walking) {
        const auto path = _paths.find(walker.WalkerId);
        if (path == _paths.end() || path->second.isAwaited) return;
        walker.Stranded = path->second.points.empty();
        walker.Walking = !walker.Stranded;  // Without a path, he stands still and can fight.
        if (walker.Walking) FollowPath(walker, position, path->second.points, deltaTime);
    }
}

// Newer requests and farther targets get a higher priority.
void PeopleWalkSystem::RequestPath(WalkComponentData& walker, Vector3d position, Fix now) {
    const SoldierCell start = SoldierCell::At(OnGround(position));
    const SoldierCell end = {Mathd::RoundToInt(walker.Target.x), Mathd::RoundToInt(walker.Target.y)};
    const int lengthSq = Mathd::FloorToInt(Vector2d::DistanceSqr(start.Corner(), end.Corner()));
    _requests.Append({.WalkerId = walker.WalkerId,
                      .Priority = walker.WalkerId + Mathd::FloorToInt(now * 100) + lengthSq,
                      .Start = start,
                      .End = end});
    walker.Dirty = walker.CheckedPath = walker.Stranded = false;
    walker.Walking = true;
    walker.CurrentPathIndex = 0;
}

void PeopleWalkSystem::AfterAllUpdate() {
    QueueRequests();
    for (Fix spent; spent <= SearchBudget && !_tasks.empty(); _tasks.pop_back()) {
        const PathfindingTask& task = _tasks.back();
        spent += Vector2d::Distance(task.Start.Corner(), task.End.Corner());
        Path& path = _paths[task.WalkerId];
        if (path.commandId != task.CommandId) continue;
        path.points = Search(task);
        path.isAwaited = false;
    }
}

void PeopleWalkSystem::QueueRequests() {
    if (_requests.Empty()) return;
    for (PathfindingTask task : _requests) {
        task.CommandId = ++_lastCommandId;
        _paths[task.WalkerId] = {.commandId = task.CommandId, .isAwaited = true};
        _tasks.push_back(task);
    }
    _requests.Clear();
    std::ranges::sort(_tasks, {}, [](const PathfindingTask& task) {
        return std::tuple(task.Priority, -task.WalkerId, -task.CommandId);
    });
}

// Soldiers walk on cells, but Navigation works with tiles. The cell (x, y) counts as the tile (x + 1, y + 1).
std::vector<Vector3d> PeopleWalkSystem::Search(const PathfindingTask& task) const {
    NavPath path = _navigation.GetPathFromToInMap(task.Start.WeighedTile(), task.End.WeighedTile(), NavMap::Soldier);
    for (Vector3d& point : path.points) point = point - Vector3d(1, 0, 1);
    return std::move(path.points);
}

// Paths are not hashed: if they differ, the soldiers' positions soon differ, too.
void PeopleWalkSystem::AddToHash(StateHash& hash) const {
    hash.Shared("requests", _requests);
    hash.Shared("tasks", _tasks);
}
