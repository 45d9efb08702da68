#pragma once

#include "engine/model/animation_library.h"

// The baked clip that a figure plays.
struct VA_AnimatorComponent {
    int bookId = -1;              // Below 0, the figure has no clips, and a FigureCrowd does not draw it.
    int animationIndex = 0;       // The clip's index in its VA_AnimationBook.
    int animationIndexNext = -1;  // The clip of the next frame, or -1 for the same clip.
    int defaultIndex = -1;        // The clip to play when this one ends, or -1.
    bool noCheck = false;         // Lets the clip switch at any time.
    bool loop = true;
    float speed = 1;
    float animationTime = 0;
    float lastChangeAnimationTime = 0;

    // Switches to another clip and sets `loop`. `fixedTime` is the match's time in seconds.
    // Within half a second of `lastChangeAnimationTime`, only sets the speed, unless `unchecked` or `noCheck` is set.
    void SetAnimationIndexHelper(int animationId, float fixedTime, bool unchecked = false, float newSpeed = 1);

    // Plays a clip once from its start, and then the default clip once.
    void SetAnimationIndexNoCheckNoLoopWithDefaultIndex(int animationId, int defaultAnimationId, float fixedTime,
                                                        float newSpeed = 1);

    // Jumps to the point that the clip reaches after `seconds` at speed 1.
    void ResetAnimationToAtkBefore(const VA_AnimationLibrary& library, float seconds);

    void Play(const VA_AnimationLibrary& library, float deltaTime);

    // For the shader's "_AnimationData": time and layer of this frame, then of the next.
    Vector4 ShaderData(const VA_AnimationLibrary& library) const;
};
