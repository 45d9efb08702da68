#pragma once

#include <span>

#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/movement/rvo_math.h"

// Finds one agent's velocity for one tick. It is told the blocked tiles first and then the neighbours, the nearest
// first. Where no velocity avoids all, the agent jostles its neighbours as little as it can, and never enters a tile.
class VelocitySolver {
public:
    // `invTimeStep` is 1 / the tick's length: agents that overlap part within one tick.
    VelocitySolver(const Agent& agent, Fix invTimeStep) : _agent(agent), _invTimeStep(invTimeStep) {}

    void AvoidTiles(std::span<const TileIndex> blocked);
    void AvoidAgent(Vector2d position, const AgentMotion& other);

    // No faster than its MaxSpeed, whatever it prefers.
    Vector2d ComputeNewVelocity() const;

private:
    Fix GetAgentWeight(Fix otherWeight);

    const Agent& _agent;
    Fix _invTimeStep;
    RVOMath::Lines _lines;
    size_t _obstacleLineCount = 0;
    Fix _lastOtherWeight = -1, _lastShare;  // Neighbours are mostly of one kind, and dividing is slow.
};
