#include "sim/ecs/movement/obstacle_lines.h"

#include <algorithm>
#include <optional>

#include "engine/containers/inline_array.h"

namespace {

using RVOMath::Det;
using RVOMath::Legs;
using RVOMath::Line;
using RVOMath::Sqr;
using RVOMath::TurnedLeft;
using RVOMath::TurnedRight;

constexpr Fix ObstacleTimeHorizon = 10;  // How far agents look ahead, in seconds.
constexpr Fix InvObstacleTimeHorizon = Fix::One / ObstacleTimeHorizon;

// A corner of a tile, and the edge that begins there, anticlockwise. All edges have the length 1.
struct Obstacle {
    Vector2d Point;  // Relative to the agent.
    Vector2d Direction;

    Obstacle Next() const { return {Point + Direction, TurnedLeft(Direction)}; }
    Vector2d BackDirection() const { return TurnedLeft(Direction); }  // Back along the previous edge.
};

struct ObstacleNeighbor {
    Obstacle edge;
    Fix distanceSq;
};
using ObstacleNeighbors = InlineArray<ObstacleNeighbor, 12>;

// The edges within range that face the agent, the nearest first.
void ComputeObstacleNeighbors(const Agent& agent, std::span<const TileIndex> tiles, ObstacleNeighbors& neighbors) {
    const Fix rangeSq = Sqr(ObstacleTimeHorizon * agent.MaxSpeed + agent.Radius);
    for (const TileIndex tile : tiles) {
        Obstacle edge = {Vector2d(tile) - Vector2d(Fix::Half, Fix::Half) - agent.Position, Vector2d::Right};
        for (int side = 0; side < 4; ++side, edge = edge.Next()) {
            const Vector2d end = edge.Next().Point;
            if (RVOMath::LeftOf(edge.Point, end, Vector2d::Zero) >= 0) continue;
            const Fix distanceSq = RVOMath::DistSqPointLineSegment(edge.Point, end, Vector2d::Zero);
            if (distanceSq >= rangeSq || !neighbors.Add({edge, distanceSq})) continue;
            for (int slot = neighbors.Count() - 1; slot > 0 && distanceSq < neighbors[slot - 1].distanceSq; --slot)
                neighbors.Swap(slot, slot - 1);
        }
    }
}

// Whether a line already excludes all velocities that lead to the edge.
bool IsEdgeCovered(const Obstacle& edge, Fix radius, std::span<const Line> lines) {
    const Vector2d first = InvObstacleTimeHorizon * edge.Point, second = InvObstacleTimeHorizon * edge.Next().Point;
    const Fix least = InvObstacleTimeHorizon * radius - Fix::Epsilon;
    return std::ranges::any_of(lines, [&](const Line& line) {
        return Det(first - line.Point, line.Direction) >= least && Det(second - line.Point, line.Direction) >= least;
    });
}

// The velocities that lead into the edge form a cone. Returns its tangent nearest to the agent's velocity.
std::optional<Line> LineAlongCone(const Agent& agent, const Obstacle& left, const Obstacle& right) {
    const Vector2d leftCutoff = InvObstacleTimeHorizon * left.Point, rightCutoff = InvObstacleTimeHorizon * right.Point;
    const Vector2d fromLeft = agent.Velocity - leftCutoff, fromRight = agent.Velocity - rightCutoff;
    const auto tangent = [&](Vector2d cutoff, Vector2d direction) {
        return Line{direction, cutoff + agent.Radius * InvObstacleTimeHorizon * TurnedLeft(direction)};
    };

    // A leg is one side of the cone. If it would point into the tile, the neighbouring edge adds a line instead.
    Vector2d leftLeg = Legs(left.Point, agent.Radius).Left(), rightLeg = Legs(right.Point, agent.Radius).Right();
    const bool isLeftForeign = Det(leftLeg, left.BackDirection()) >= 0;
    const bool isRightForeign = Det(rightLeg, right.Direction) <= 0;
    if (isLeftForeign) leftLeg = left.BackDirection();
    if (isRightForeign) rightLeg = right.Direction;

    const bool isCorner = left.Point == right.Point;
    const Vector2d tip = rightCutoff - leftCutoff;
    const Fix t = isCorner ? Fix::Half : Vector2d::Dot(fromLeft, tip) / tip.SqrMagnitude();
    const Fix tLeft = Vector2d::Dot(fromLeft, leftLeg), tRight = Vector2d::Dot(fromRight, rightLeg);
    if (tLeft < 0 && (t < 0 || (isCorner && tRight < 0)))
        return tangent(leftCutoff, TurnedRight(fromLeft.Normalized()));
    if (t > 1 && tRight < 0) return tangent(rightCutoff, TurnedRight(fromRight.Normalized()));

    const Fix toTip = t < 0 || t > 1 || isCorner ? Fix::MaxValue : Vector2d::DistanceSqr(fromLeft, t * tip);
    const Fix toLeft = tLeft < 0 ? Fix::MaxValue : Vector2d::DistanceSqr(fromLeft, tLeft * leftLeg);
    const Fix toRight = tRight < 0 ? Fix::MaxValue : Vector2d::DistanceSqr(fromRight, tRight * rightLeg);
    if (toTip <= toLeft && toTip <= toRight) return tangent(leftCutoff, -left.Direction);
    if (toLeft <= toRight) return isLeftForeign ? std::optional<Line>() : tangent(leftCutoff, leftLeg);
    return isRightForeign ? std::optional<Line>() : tangent(rightCutoff, -rightLeg);
}

std::optional<Line> LineOfEdge(const Agent& agent, const Obstacle& first) {
    const Obstacle second = first.Next();
    const Fix radiusSq = Sqr(agent.Radius);
    const Fix along = Vector2d::Dot(-first.Point, first.Direction);
    const bool touchesLine = (first.Point + along * first.Direction).SqrMagnitude() <= radiusSq;

    // An agent that touches the tile may move in any direction except into the tile.
    if (along < 0 && first.Point.SqrMagnitude() <= radiusSq) return Line{TurnedLeft(first.Point).Normalized()};
    if (along > 1 && second.Point.SqrMagnitude() <= radiusSq) {
        if (Det(second.Point, second.Direction) < 0) return std::nullopt;
        return Line{TurnedLeft(second.Point).Normalized()};
    }
    if (along >= 0 && along < 1 && touchesLine) return Line{-first.Direction};

    if (along < 0 && touchesLine) return LineAlongCone(agent, first, first);
    if (along > 1 && touchesLine) return LineAlongCone(agent, second, second);
    return LineAlongCone(agent, first, second);
}

}  // namespace

void AddObstacleLines(const Agent& agent, std::span<const TileIndex> blockedTiles, RVOMath::Lines& lines) {
    ObstacleNeighbors neighbors;
    ComputeObstacleNeighbors(agent, blockedTiles, neighbors);
    for (int i = 0; i < neighbors.Count(); ++i) {
        const Obstacle& edge = neighbors[i].edge;
        if (IsEdgeCovered(edge, agent.Radius, lines.All())) continue;
        if (const std::optional<Line> line = LineOfEdge(agent, edge)) lines.Add(*line);
    }
}
