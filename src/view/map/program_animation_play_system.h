#pragma once

#include <vector>

#include "engine/math/matrix.h"
#include "engine/time/frame_clock.h"
#include "sim/math/vectord.h"

enum class AnimationKey { BORN, CLICK_RESPONSE, SHAKE };

// Short animations of the things on tiles, such as a tree that shakes under an axe.
class ProgramAnimationPlaySystem {
public:
    explicit ProgramAnimationPlaySystem(const FrameClock& clock) : _clock(clock) {}

    // Replaces the tile's current animation. An independent animation does not slow down with the match.
    void PlayAnimationAt(AnimationKey key, TileIndex tile, float delay, bool independent);

    // Call this once a frame, before the things are drawn.
    void Step();

    // Calls `visit(tile, pose)` for each tile with an animation.
    template <typename Visitor>
    void ForEach(Visitor&& visit) const {
        for (const Playing& playing : _playing) visit(playing.tile, playing.pose);
    }

private:
    struct Playing {
        TileIndex tile;
        AnimationKey key;
        float delay;
        bool independent;
        float time = 0;
        bool ended = false;
        Matrix4 pose;
    };

    const FrameClock& _clock;
    std::vector<Playing> _playing;
};
