#pragma once

#include <span>

#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/movement/rvo_math.h"

// Finds one agent's velocity for one tick. Call AvoidTiles before AvoidAgent.
class VelocitySolver {
public:
    // `invTimeStep` is 1 / the length of a tick.
    VelocitySolver(const Agent& agent, Fix invTimeStep) : _agent(agent), _invTimeStep(invTimeStep) {}

    void AvoidTiles(std::span<const TileIndex> blocked);
    void AvoidAgent(Vector2d position, const AgentMotion& other);  // Call this for the nearest neighbour first.

    // Not faster than the agent's MaxSpeed, apart from rounding errors.
    Vector2d ComputeNewVelocity() const;

private:
    Fix GetAgentWeight(Fix otherWeight);

    const Agent& _agent;
    Fix _invTimeStep;
    RVOMath::Lines _lines;
    size_t _obstacleLineCount = 0;
    Fix _lastOtherWeight = -1, _lastShare;  // A cache: most neighbours have the same weight.
};
