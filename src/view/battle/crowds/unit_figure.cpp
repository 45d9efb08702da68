#include "view/battle/crowds/unit_figure.h"

#include <cmath>

namespace {

constexpr int IdleClip = int(UnitClip::IDLE), WalkClip = int(UnitClip::WALK);
constexpr int AttackClip = int(UnitClip::ATTACK), DieClip = int(UnitClip::DIE);
constexpr float FlinchDepth = 0.22f;

// So that a troop does not march as one.
float SecondsOutOfStep(Entity entity) { return float(entity.index * 37 % 101) / 50; }

}  // namespace

void UnitFigure::Appear(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library,
                        Fix now) {
    isSeen = true;
    motion.JumpTo(place);
    hurt = {};
    lastAttack = -1;
    animator = {.bookId = animator.bookId, .lastChangeAnimationTime = -1};
    Follow(place, asked, library, now, {});
    if (animator.loop) animator.Play(library, SecondsOutOfStep(entity));
}

void UnitFigure::Follow(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library,
                        Fix now, MotionStep step) {
    const bool isOnItsWay = motion.Follow(place, step);
    const float time = float(now);
    const auto catchUp = [&] {
        animator.ResetAnimationToAtkBefore(library, float((now - asked.startTime) * asked.speed));
    };
    if (asked.clip == UnitClip::DIE) {
        if (animator.animationIndex == DieClip) return;
        animator.SetAnimationIndexNoCheckNoLoopWithDefaultIndex(DieClip, -1, time);
        catchUp();
    } else if (asked.clip == UnitClip::ATTACK && place.Lock && asked.startTime != lastAttack) {
        lastAttack = asked.startTime;
        animator.SetAnimationIndexNoCheckNoLoopWithDefaultIndex(AttackClip, IdleClip, time, float(asked.speed));
        catchUp();
    } else if (!place.Lock) {
        const bool stood = animator.animationIndex != WalkClip;
        animator.SetAnimationIndexHelper(isOnItsWay ? WalkClip : IdleClip, time);
        if (animator.animationIndex != AttackClip) animator.defaultIndex = -1;
        if (stood && animator.animationIndex == WalkClip) animator.Play(library, SecondsOutOfStep(entity));
    } else if (animator.animationIndex != AttackClip) {
        animator.SetAnimationIndexHelper(asked.clip == UnitClip::WALK ? WalkClip : IdleClip, time);
    }
    if (animator.animationIndex == IdleClip) animator.loop = true;  // Also after an attack.
}

Matrix4 UnitFigure::Place(float tilt, float shake) const {
    const float sine = std::sin(Radians(motion.yaw)), cosine = std::cos(Radians(motion.yaw));
    const auto [x, y, z] = motion.position;
    Matrix4 place = {{Vector4{cosine, 0, -sine, 0}, {0, 1, 0, 0}, {sine, 0, cosine, 0}, {x, y, z, 1}}};
    if (tilt != 0) place = place * Matrix4::Placed({}, Quaternion::AroundAxis({1, 0, 0}, -tilt));
    if (shake <= 0 || shake >= 1) return place;
    const float squash = FlinchDepth * std::sin(2 * Pi * shake) * (1 - shake);
    return EcsScale{{1 + squash, 1 - squash, 1 + squash}}.AppliedTo(place);
}
