#pragma once

#include "engine/model/animation_library.h"

// The baked clip that a figure plays, and how far it has come. `fixedTime` is the time of the match, in seconds.
struct VA_AnimatorComponent {
    int bookId = -1;              // Below 0, the figure has no clips, and a FigureCrowd does not draw it.
    int animationIndex = 0;       // A clip's index in the book, like the next two.
    int animationIndexNext = -1;  // The clip to blend into, or -1.
    int defaultIndex = -1;        // The clip to play when this one ends, or -1.
    bool noCheck = false;         // Allows every switch of clips.
    bool loop = true;
    float speed = 1;
    float animationTime = 0;
    float lastChangeAnimationTime = 0;

    // Switches to a looping clip, unless it plays already. Refuses if the last switch was less than half a second ago,
    // except if `unchecked` or noCheck is true.
    void SetAnimationIndexHelper(int animationId, float fixedTime, bool unchecked = false, float newSpeed = 1);

    // Plays a clip once from its start, and then the default clip.
    void SetAnimationIndexNoCheckNoLoopWithDefaultIndex(int animationId, int defaultAnimationId, float fixedTime,
                                                        float newSpeed = 1);

    // Jumps to the point that the clip reaches after `seconds` at speed 1.
    void ResetAnimationToAtkBefore(const VA_AnimationLibrary& library, float seconds);

    void Play(const VA_AnimationLibrary& library, float deltaTime);

    // For the shader's "_AnimationData": time and layer of this frame, then of the next.
    Vector4 ShaderData(const VA_AnimationLibrary& library) const;
};
