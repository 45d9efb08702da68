#include "sim/ecs/movement/people_rush_system.h"

#include <optional>
#include <utility>

#include "engine/base/scope.h"
#include "sim/math/random_helper.h"

namespace {

// Whether the soldier is walking, or about to walk.
bool IsCalledAway(const WalkComponentData& walker) { return walker.Dirty || walker.Walking; }

// The cell that the soldier was ordered to. His position if he has no order, or no path to the cell.
Vector3d HomeOfRusher(const WalkComponentData& walker, Vector3d position) {
    const bool hasPost = walker.Target != Vector2d::Zero && !walker.Stranded;
    return Standing(hasPost ? walker.Target + Vector2d(Fix::Half, Fix::Half) : OnGround(position));
}

// The control point of the curve back: the middle of the way, moved aside by up to half a tile.
Vector3d BendOfRush(const RushComponentData& rush, int seed) {
    const Vector3d aside = Vector3d::Cross(rush.BackPos - rush.RushingTarget, Vector3d::Up).Normalized();
    return (rush.RushingTarget + rush.BackPos) / 2 + aside * RandomHelper::RandomFix(-Fix::Half, Fix::Half, seed);
}

// Moves the soldier on. Returns the clip to play, or null to keep the current one.
std::optional<UnitClip> AdvanceRush(RushComponentData& rush, Vector3d& position, Fix now) {
    const Fix time = now - rush.RushingStartTime;
    const Vector3d way = rush.RushingTarget - rush.BackPos;
    const Fix length = way.Magnitude();
    if (time < rush.RushingForwardTime) {
        position = rush.BackPos + way.Normalized() * length * (time / rush.RushingForwardTime);
        rush.RushingForwardEndTag = rush.RushingForwardTagged = false;
        return std::nullopt;
    }

    const Fix returning = time - rush.RushingForwardTime - rush.StayingTime;
    const Fix returnTime = length / rush.RushingBackwardSpeed;
    if (returning > Mathd::Max(returnTime, 0)) {
        rush.Rushing = false;
        rush.RushingTarget = RushComponentData::Nowhere;
        position = rush.BackPos;
        return UnitClip::IDLE;
    }

    if (!rush.RushingForwardTagged) rush.RushingForwardEndTag = rush.RushingForwardTagged = true;
    if (returning <= 0) {
        position = rush.RushingTarget;
        return std::nullopt;
    }
    if (rush.ControlPos == RushComponentData::Nowhere)
        rush.ControlPos = BendOfRush(rush, Mathd::FloorToInt(now * 100) + Mathd::FloorToInt(position.x));
    position = BezierUtil::Bezier2(rush.RushingTarget, rush.ControlPos, rush.BackPos, returning / returnTime);
    return UnitClip::WALK;
}

}  // namespace

PeopleRushSystem::PeopleRushSystem(Scope& match) : _rushers(match.Need<World>()) {}

void PeopleRushSystem::StartRushHelper(RushComponentData& rusher, Vector3d target, Fix forwardTime, Fix stayingTime,
                                       Fix backwardSpeed) {
    if (rusher.Rushing) return;
    rusher.StartRush = true;
    rusher.RushingTarget = target;
    rusher.RushingForwardTime = forwardTime;
    rusher.StayingTime = stayingTime;
    rusher.RushingBackwardSpeed = backwardSpeed;
    rusher.ControlPos = rusher.BackPos = RushComponentData::Nowhere;
}

void PeopleRushSystem::OnFixedUpdate(Fix now, Fix) {
    _rushers.ForEachParallel([now](const SoldierComponentData& soldier, const WalkComponentData& walker,
                                   RushComponentData& rush, FixedPosition& place, UnitAnimation& animation) {
        if (soldier.IsDead()) rush.StartRush = rush.Rushing = false;
        if (std::exchange(rush.StartRush, false) && !IsCalledAway(walker)) {
            place.Position = rush.BackPos = HomeOfRusher(walker, place.Position);
            rush.RushingForwardTagged = false;
            rush.Rushing = true;
            rush.RushingStartTime = now;
        }
        if (!rush.Rushing) return;
        const std::optional<UnitClip> clip = AdvanceRush(rush, place.Position, now);
        if (clip && *clip != animation.clip) animation.Play(*clip, now);
    });
}
