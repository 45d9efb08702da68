/*
 * Turns simulated places, which change in ticks, into smooth positions and yaws for each rendered
 * frame. MotionStep::Of works out how far a figure may go in this frame, Follow applies that, and
 * Place makes the matrix to draw with. The other helpers squash a figure that is hit, notice
 * skipped ticks and compute rotations.
 */
#include "view/battle/unit_motion.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/text/numbers.h"
#include "engine/time/frame_clock.h"
#include "sim/commands/frame_sync_service.h"

namespace {

constexpr float RealSecondsPerTick = 0.1f;  // The same in a fast or paused match, but not in a fast or paused replay.
constexpr float FigureTurnSpeed = 300;      // Degrees a second.
constexpr float ArrivalDistance = 0.001f;
constexpr float FlinchDepth = 0.22f;
constexpr int MostTicksOfAPlayedFrame = 2;

// Corrects by one full turn at most, so the input must be at least -360 and below 720.
float WithinCircle(float degrees) { return degrees < 0 ? degrees + 360 : degrees >= 360 ? degrees - 360 : degrees; }

// Returns the direction's yaw, or `yaw` if the direction is vertical.
float YawAlong(Vector3 direction, float yaw) {
    if (Miscs::Approximately(Vector2{direction.x, direction.z}, {})) return yaw;
    return WithinCircle(Degrees(std::atan2(direction.x, direction.z)));
}

}  // namespace

MotionStep MotionStep::Of(const FrameClock& clock) {
    // A frame of 0.02 seconds gives a factor of 0.2. The cap at 1 keeps a figure from overshooting
    // its place after a long frame.
    return {std::min(clock.UnscaledDeltaTime() / RealSecondsPerTick, 1.0f), clock.DeltaTime() * FigureTurnSpeed};
}

void FigureMotion::JumpTo(const FixedPosition& place) {
    position = place.Position.ToVector3();
    yaw = YawAlong(Standing(place.LookAtDir).ToVector3(), yaw);
    knowsItsWay = place.Lock;
}

bool FigureMotion::Follow(const FixedPosition& place, MotionStep step) {
    const Vector3 gap = place.Position.ToVector3() - position;
    const float distance = Length(gap);
    const bool isOnItsWay = distance > ArrivalDistance;
    // Moves by a share of the gap that is left. With a factor of 0.2, a gap of 1 shrinks to 0.8
    // and then to 0.64.
    if (isOnItsWay) position += gap * step.factor;
    // A figure that has arrived and has no locked direction keeps its yaw. This also keeps the
    // division by `distance` below away from zero.
    if (!isOnItsWay && !place.Lock) return false;

    const float wanted = YawAlong(place.Lock ? Standing(place.LookAtDir).ToVector3() : gap / distance, yaw);
    // Picks the shorter way round. From yaw 350 to 10, the sum is -160, which wraps to 200 and
    // gives a turn of 20 instead of -340.
    const float turn = WithinCircle(wanted - yaw + 180) - 180;
    // The exchange stands first so that it runs in each turn. It lets only the first turn after an
    // unlocked jump be immediate.
    const bool turnsAtOnce = !std::exchange(knowsItsWay, true) || std::abs(turn) <= step.degrees;
    yaw = turnsAtOnce ? wanted : WithinCircle(yaw + std::copysign(step.degrees, turn));
    return isOnItsWay;
}

Matrix4 FigureMotion::Place() const {
    const float sine = std::sin(Radians(yaw)), cosine = std::cos(Radians(yaw));
    return {
        {Vector4{cosine, 0, -sine, 0}, {0, 1, 0, 0}, {sine, 0, cosine, 0}, {position.x, position.y, position.z, 1}}};
}

Matrix4 Flinching(const Matrix4& place, float flash) {
    if (flash <= 0 || flash >= 1) return place;
    // At a flash of 0.25 the figure is 16.5% wider and lower, and at 0.75 it is 5.5% narrower and
    // taller. The last factor lets the swing fade out.
    const float squash = FlinchDepth * std::sin(2 * Pi * flash) * (1 - flash);
    return EcsScale{{1 + squash, 1 - squash, 1 + squash}}.AppliedTo(place);
}

bool CatchUpWatch::HasJumped(const FrameSyncService& frames) {
    const int tick = frames.CurrentFrameIndex();
    // Going from tick 10 to 12 is normal play, but from 10 to 13 is a jump.
    return tick - std::exchange(_tick, tick) > MostTicksOfAPlayedFrame;
}

Matrix4 EcsScale::AppliedTo(Matrix4 place) const {
    const float scales[] = {value.x, value.y, value.z};
    // Normalizing drops the old scale. The fourth column, the position, stays as it is.
    for (size_t axis = 0; axis < 3; ++axis) {
        Vector4& column = place.columns[axis];
        const Vector3 scaled = Normalized(Vector3{column.x, column.y, column.z}) * scales[axis];
        column = {scaled.x, scaled.y, scaled.z, 0};
    }
    return place;
}

Quaternion MotionHelper::RotateAlongDirection(Vector3 direction, Quaternion rotation, float degreesPerSecond,
                                              float seconds) {
    const Vector3 axis = Cross(direction, {0, 1, 0});
    // A vertical direction has no sideways axis to turn around.
    if (axis == Vector3()) return rotation;
    return rotation * Quaternion::AroundAxis(Normalized(axis), degreesPerSecond * seconds);
}

float MotionHelper::GetAngleBetween(Vector3 from, Vector3 to) {
    const float lengths = Length(from) * Length(to);
    const float angle = lengths < 1e-15f ? 0 : Degrees(std::acos(std::clamp(Dot(from, to) / lengths, -1.0f, 1.0f)));
    // From +z to +x gives 90, and the reverse gives 270. Equal directions give 360, which wraps to
    // 0.
    return WithinCircle(Cross(from, to).y > 0 ? angle : 360 - angle);
}
