/*
 * Keeps track of which baked clip a figure plays and how far it has come. The setters choose the
 * clip, Play moves the time on and handles the clip's end, and ShaderData turns the result into
 * two frames for the shader. Without a book, these last two leave the clip's data alone.
 */
#include "engine/model/vertex_animator.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float LeastTimeBetweenClips = 0.5f;

}  // namespace

void VA_AnimatorComponent::SetAnimationIndexHelper(int animationId, float fixedTime, bool unchecked, float newSpeed) {
    speed = newSpeed;
    // The same clip runs on without a restart, only at the new speed.
    if (animationId == animationIndex) return;
    // After a change at 10.0, a call at 10.3 is ignored and one at 10.5 goes through.
    if (fixedTime - lastChangeAnimationTime < LeastTimeBetweenClips && !unchecked && !noCheck) return;
    lastChangeAnimationTime = fixedTime;
    animationIndex = animationId;
    animationTime = 0;
    loop = true;
}

void VA_AnimatorComponent::SetAnimationIndexNoCheckNoLoopWithDefaultIndex(int animationId, int defaultAnimationId,
                                                                          float fixedTime, float newSpeed) {
    speed = newSpeed;
    // Restarts even the same clip, and holds off SetAnimationIndexHelper for the next half second.
    lastChangeAnimationTime = fixedTime;
    animationIndex = animationId;
    defaultIndex = defaultAnimationId;
    animationTime = 0;
    loop = false;
}

void VA_AnimatorComponent::ResetAnimationToAtkBefore(const VA_AnimationLibrary& library, float seconds) {
    if (bookId >= 0) animationTime = library.Animation(bookId, animationIndex).frameTime * seconds;
}

void VA_AnimatorComponent::Play(const VA_AnimationLibrary& library, float deltaTime) {
    if (bookId < 0) return;
    const VA_AnimationData& clip = library.Animation(bookId, animationIndex);
    animationTime += deltaTime * clip.frameTime * speed;
    if (animationTime < clip.duration) return;
    if (defaultIndex != -1) {
        // Takes the default clip only once, and before `loop` is considered.
        animationIndex = std::exchange(defaultIndex, -1);
        animationTime = 0;
    } else {
        // With a duration of 1, a loop turns 1.1 into 0.1. A duration of 0 must not reach fmod,
        // which would return NaN.
        animationTime = loop && clip.duration > 0 ? std::fmod(animationTime, clip.duration) : clip.duration;
    }
}

Vector4 VA_AnimatorComponent::ShaderData(const VA_AnimationLibrary& library) const {
    if (bookId < 0) return {};
    const VA_AnimationData& clip = library.Animation(bookId, animationIndex);
    const VA_AnimationData& next = animationIndexNext < 0 ? clip : library.Animation(bookId, animationIndexNext);
    float nextTime = animationTime + 1 / float(next.maxFrames);
    // At 0.95 with 10 frames and a duration of 1, the next time is 1.05: a loop wraps it to 0.05,
    // otherwise it stays at 1. The minimum covers clips shorter than one step.
    if (nextTime > next.duration) nextTime = loop ? std::min(nextTime - next.duration, next.duration) : next.duration;
    return {animationTime, float(clip.animationMapIndex), nextTime, float(next.animationMapIndex)};
}
