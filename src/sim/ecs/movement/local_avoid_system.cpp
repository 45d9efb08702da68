#include "sim/ecs/movement/local_avoid_system.h"

#include "engine/base/scope.h"
#include "sim/ecs/movement/agent_neighbors.h"
#include "sim/ecs/movement/velocity_solver.h"
#include "sim/map/flow_fields.h"
#include "sim/math/collision_detect_helper.h"

namespace {

// The step that the flow field gives at the point. Off the map, the way to the middle of the map.
TileIndex FlowAt(const TileMap<int8_t>& flow, Vector2d point) {
    const TileIndex tile = TileAt(point);
    if (flow.Contains(tile)) return CollisionDetectHelper::GetDirByDirIndex(flow[tile]);
    return TileIndex{flow.Width() / 2, flow.Width() / 2} - tile;
}

Vector2d UnitVectorAlong(TileIndex way) {
    const bool isUnit = way.x * way.x + way.y * way.y == 1;  // Saves the square root for straight steps.
    return isUnit ? Vector2d(way) : Vector2d(way).Normalized();
}

// Returns the tiles around `own` that have no direction in the flow field. Enemies treat them as blocked.
std::span<const TileIndex> ComputeObstacleList(const TileMap<int8_t>& flow, TileIndex own,
                                               std::array<TileIndex, 8>& tiles) {
    static constexpr TileIndex Around[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
    size_t count = 0;
    for (const TileIndex offset : Around) {
        if (flow.Get(own + offset, 0) == -1) tiles[count++] = own + offset;
    }
    return {tiles.data(), count};
}

// Shortens a long step if the path turns, so that it does not cut the corner.
Vector2d PlaceAfterStep(const Agent& agent, const TileMap<int8_t>& flow, Fix deltaTime) {
    const Vector2d step = agent.Velocity * deltaTime, target = agent.Position + step;
    if (step.SqrMagnitude() <= Fix::One) return target;
    const Vector2d probe = agent.Position + agent.Velocity.Normalized();
    const TileIndex way = FlowAt(flow, agent.Position);
    return FlowAt(flow, probe) == way && FlowAt(flow, target) == way ? target : probe;
}

}  // namespace

LocalAvoidSystem::LocalAvoidSystem(Scope& match)
    : _flow(match.Need<FlowFields>()), _grid(match.Need<EnemyGrid>()), _enemies(match.Need<World>()) {}

void LocalAvoidSystem::OnFixedUpdate(Fix, Fix deltaTime) {
    const Fix invTimeStep = Fix::One / deltaTime;
    _enemies.ForEachParallel([&](Entity entity, const EnemyBuffComponentData& buff, const EnemyIdleComponent& idle,
                                 Agent& agent, FixedPosition& place) {
        if (place.Lock || idle.Idle) return;
        agent.Position = OnGround(place.Position);
        const TileMap<int8_t>& flow = _flow.DirectionsOf(agent.MapIndex);
        agent.PrefVelocity = UnitVectorAlong(FlowAt(flow, agent.Position)) * buff.GetMovingSpeed(agent.MaxSpeed);
        agent.Velocity = FindVelocity(entity, agent, flow, invTimeStep);
        place.Position = Standing(PlaceAfterStep(agent, flow, deltaTime));
    });
}

Vector2d LocalAvoidSystem::FindVelocity(Entity entity, const Agent& agent, const TileMap<int8_t>& flow,
                                        Fix invTimeStep) const {
    VelocitySolver solver(agent, invTimeStep);
    std::array<TileIndex, 8> blocked;
    solver.AvoidTiles(ComputeObstacleList(flow, TileAt(agent.Position), blocked));
    const AgentNeighbors neighbors(_grid, entity, agent.Position);
    for (size_t rank = 0; rank < neighbors.Count(); ++rank) {
        const size_t place = neighbors.PlaceOf(rank);
        solver.AvoidAgent(_grid.All()[place].Position, _grid.Motions()[place]);
    }
    return solver.ComputeNewVelocity();
}
