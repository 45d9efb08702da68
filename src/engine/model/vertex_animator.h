#pragma once

#include "engine/model/animation_library.h"

// Which baked clip a figure plays, and how far it has come. `fixedTime` is the time of the match, in seconds.
struct VA_AnimatorComponent {
    int bookId = -1;              // Below 0 it is not animated.
    int animationIndex = 0;       // Within its book, as the next two.
    int animationIndexNext = -1;  // The clip to blend into; -1 for the playing one.
    int defaultIndex = -1;        // Follows when the clip ends; -1 for none.
    bool noCheck = false;         // No switch is ever refused.
    bool loop = true;
    float speed = 1;
    float animationTime = 0;
    float lastChangeAnimationTime = 0;

    // Switches to a looping clip, unless it plays already or the last switch was less than half a second ago.
    void SetAnimationIndexHelper(int animationId, float fixedTime, bool unchecked = false, float newSpeed = 1);

    // Plays a clip once from its start, and then the other.
    void SetAnimationIndexNoCheckNoLoopWithDefaultIndex(int animationId, int defaultAnimationId, float fixedTime,
                                                        float newSpeed = 1);

    // To where the clip is after so many seconds at speed 1.
    void ResetAnimationToAtkBefore(const VA_AnimationLibrary& library, float seconds);

    void Play(const VA_AnimationLibrary& library, float deltaTime);

    // For the shader's "_AnimationData": time and layer of this frame, then of the next.
    Vector4 ShaderData(const VA_AnimationLibrary& library) const;
};
