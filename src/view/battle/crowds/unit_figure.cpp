#include "view/battle/crowds/unit_figure.h"

namespace {

constexpr int IdleClip = int(UnitClip::IDLE), WalkClip = int(UnitClip::WALK);
constexpr int AttackClip = int(UnitClip::ATTACK), DieClip = int(UnitClip::DIE);

// Returns how far into its clip a unit starts, so that a troop does not march in step.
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
    if (animator.animationIndex == IdleClip) animator.loop = true;  // Attacks switch looping off.
}

Matrix4 UnitFigure::Place(float tilt, float shake) const {
    Matrix4 place = motion.Place();
    if (tilt != 0) place = place * Matrix4::Placed({}, Quaternion::AroundAxis({1, 0, 0}, -tilt));
    return Flinching(place, shake);
}
