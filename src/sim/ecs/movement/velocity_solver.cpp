#include "sim/ecs/movement/velocity_solver.h"

#include <algorithm>

#include "sim/ecs/movement/obstacle_lines.h"

// [[gnu::flatten]] inlines the operations of Fix and Vector2d, which -O2 would not.

namespace {

using RVOMath::Det;
using RVOMath::Line;
using RVOMath::Sqr;

constexpr Fix InvAgentTimeHorizon = Fix::One / 10;  // Agents look ten seconds ahead.

// The best velocity is the one nearest to a point, or the one furthest along a direction.
enum class Optimum { NearestTo, FurthestAlong };

// Finds the best velocity on the last line. The earlier lines must allow it. False if there is no such velocity.
template <Optimum Kind>
bool LinearProgram1(std::span<const Line> lines, Fix radius, Vector2d optimum, Vector2d& result) {
    const Line& line = lines.back();
    const Fix dot = Vector2d::Dot(line.Point, line.Direction);
    const Fix discriminant = Sqr(dot) + Sqr(radius) - line.Point.SqrMagnitude();
    if (discriminant < 0) return false;

    const Fix root = Mathd::Sqrt(discriminant);
    Fix tLeft = -dot - root, tRight = -dot + root;
    for (const Line& earlier : lines.first(lines.size() - 1)) {
        const Fix denominator = Det(line.Direction, earlier.Direction);
        const Fix numerator = Det(earlier.Direction, line.Point - earlier.Point);
        if (Mathd::Abs(denominator) <= Fix::Epsilon) {  // Parallel.
            if (numerator < 0) return false;
            continue;
        }
        // tLeft and tRight are only compared after the loop, so that no branch waits for the division.
        const Fix t = numerator / denominator;
        const int64_t boundsLeft = denominator.Raw() >> 63;
        const auto choose = [boundsLeft](Fix left, Fix right) {
            return Fix::FromRaw((left.Raw() & boundsLeft) | (right.Raw() & ~boundsLeft));
        };
        tLeft = Mathd::Max(tLeft, choose(t, Fix::MinValue));
        tRight = Mathd::Min(tRight, choose(Fix::MaxValue, t));
    }
    if (tLeft > tRight) return false;

    const Fix t = Kind == Optimum::FurthestAlong
                      ? (Vector2d::Dot(optimum, line.Direction) > 0 ? tRight : tLeft)
                      : Mathd::Min(Mathd::Max(Vector2d::Dot(line.Direction, optimum - line.Point), tLeft), tRight);
    result = line.Point + t * line.Direction;
    return true;
}

// Finds the best velocity that obeys all lines. If there is none, stops at the first line that can't be obeyed.
// Returns the number of obeyed lines.
template <Optimum Kind>
size_t LinearProgram2(std::span<const Line> lines, Fix radius, Vector2d optimum, Vector2d& result) {
    if (Kind == Optimum::FurthestAlong) {
        result = optimum * radius;
    } else {
        result = optimum.SqrMagnitude() > Sqr(radius) ? optimum.Normalized() * radius : optimum;
    }
    for (size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].Violation(result) > 0 && !LinearProgram1<Kind>(lines.first(i + 1), radius, optimum, result))
            return i;
    }
    return lines.size();
}

// Each line limits the velocity. Adds the line of velocities that violate both given limits equally. If the given lines
// are opposite, `agentWeight` decides where the new line is. If they have the same direction, adds nothing.
void AddProjection(const Line& line, const Line& earlier, Fix agentWeight, RVOMath::Lines& projections) {
    const Fix determinant = Det(line.Direction, earlier.Direction);
    Vector2d point;
    if (Mathd::Abs(determinant) > Fix::Epsilon) {
        point = line.Point + Det(earlier.Direction, line.Point - earlier.Point) / determinant * line.Direction;
    } else if (Vector2d::Dot(line.Direction, earlier.Direction) <= 0) {
        point = agentWeight * (line.Point + earlier.Point);
    } else {
        return;
    }
    projections.Add({(earlier.Direction - line.Direction).Normalized(), point});
}

// False if rounding errors have made the agent too fast, or lead it into a tile.
bool KeepsHardLimits(Vector2d velocity, Fix radius, std::span<const Line> obstacleLines) {
    constexpr Fix Tolerance = Fix(0.005);
    return Mathd::Max(Mathd::Abs(velocity.x), Mathd::Abs(velocity.y)) <= radius + Tolerance &&  // Prevents overflow.
           velocity.SqrMagnitude() <= Sqr(radius + Tolerance) &&
           std::ranges::all_of(obstacleLines, [&](const Line& line) { return line.Violation(velocity) <= Tolerance; });
}

// Minimizes the worst violation, but keeps to all obstacle lines.
void LinearProgram3(std::span<const Line> lines, Fix agentWeight, size_t obstacleLineCount, size_t firstFailed,
                    Fix radius, Vector2d& result) {
    const std::span<const Line> obstacleLines = lines.first(obstacleLineCount);
    RVOMath::Lines projections;
    for (const Line& line : obstacleLines) projections.Add(line);

    Fix worst;
    for (size_t i = firstFailed; i < lines.size(); ++i) {
        const Line& line = lines[i];
        if (line.Violation(result) <= worst) continue;
        projections.KeepFirst(obstacleLineCount);
        for (size_t j = obstacleLineCount; j < i; ++j) AddProjection(line, lines[j], agentWeight, projections);

        Vector2d better;
        const Vector2d inwards = RVOMath::TurnedLeft(line.Direction);
        const size_t kept = LinearProgram2<Optimum::FurthestAlong>(projections.All(), radius, inwards, better);
        if (kept == projections.All().size() && KeepsHardLimits(better, radius, obstacleLines)) result = better;
        worst = line.Violation(result);
    }
}

}  // namespace

void VelocitySolver::AvoidTiles(std::span<const TileIndex> blocked) {
    if (blocked.empty()) return;
    AddObstacleLines(_agent, blocked, _lines);
    _obstacleLineCount = _lines.All().size();
}

// The velocities that lead to a collision form a cone. `escape` is the shortest way to its edge.
[[gnu::flatten]] void VelocitySolver::AvoidAgent(Vector2d position, const AgentMotion& other) {
    const Vector2d offset = position - _agent.Position, velocity = _agent.Velocity - other.Velocity;
    const Fix radius = _agent.Radius + other.Radius;
    const bool overlaps = offset.SqrMagnitude() <= Sqr(radius);
    const Fix invTime = overlaps ? _invTimeStep : InvAgentTimeHorizon;
    const Vector2d fromTip = velocity - invTime * offset;
    const Fix fromTipSq = fromTip.SqrMagnitude(), ahead = Vector2d::Dot(fromTip, offset);

    Vector2d direction, escape;
    if (overlaps || (ahead < 0 && Sqr(ahead) > Sqr(radius) * fromTipSq && fromTipSq > 0)) {
        const Fix length = Mathd::Sqrt(fromTipSq);
        const Vector2d outwards = fromTip / length;
        direction = RVOMath::TurnedRight(outwards);
        escape = (radius * invTime - length) * outwards;
    } else {
        const RVOMath::Legs legs(offset, radius);
        direction = Det(offset, fromTip) > 0 ? legs.Left() : -legs.Right();
        escape = Vector2d::Dot(velocity, direction) * direction - velocity;
    }
    _lines.Add({direction, _agent.Velocity + GetAgentWeight(other.Weight) * escape});
}

Fix VelocitySolver::GetAgentWeight(Fix otherWeight) {
    if (otherWeight != _lastOtherWeight) _lastShare = _agent.Weight / (_agent.Weight + otherWeight);
    _lastOtherWeight = otherWeight;
    return _lastShare;
}

[[gnu::flatten]] Vector2d VelocitySolver::ComputeNewVelocity() const {
    const std::span<const Line> lines = _lines.All();
    Vector2d result;
    const size_t kept = LinearProgram2<Optimum::NearestTo>(lines, _agent.MaxSpeed, _agent.PrefVelocity, result);
    if (kept < lines.size()) LinearProgram3(lines, _agent.Weight, _obstacleLineCount, kept, _agent.MaxSpeed, result);
    return result;
}
