#include "view/map/program_animation_play_system.h"

#include <algorithm>

#include "engine/motion/curve.h"

namespace {

// The time of each curve runs from 0 at the clip's start to 1 at its end.
struct AnimationClip {
    float seconds;
    Curve width, height;  // 1 at rest.
    Curve lean;           // In degrees.
};

constexpr float LastShown = 0.99f;  // The part of a clip after which the thing is at rest again.

const AnimationClip& ClipOf(AnimationKey key) {
    static const Curve rest = Curve::Straight({{0, 1}}), upright = Curve::Straight({{0, 0}});
    static const AnimationClip clips[] = {
        {0.6f,
         {{{0, 0, 0, 3}, {0.5f, 1.12f, 0, 0}, {0.8f, 0.96f, 0, 0}, {1, 1, 0, 0}}},
         {{{0, 0, 0, 2}, {0.55f, 1.2f, 0, 0}, {0.82f, 0.94f, 0, 0}, {1, 1, 0, 0}}},
         upright},
        {0.4f,
         {{{0, 1, 0, 0}, {0.25f, 1.15f, 0, 0}, {0.6f, 0.94f, 0, 0}, {1, 1, 0, 0}}},
         {{{0, 1, 0, 0}, {0.25f, 0.8f, 0, 0}, {0.6f, 1.1f, 0, 0}, {1, 1, 0, 0}}},
         upright},
        {0.35f, rest, rest, {{{0, 0, 0, 0}, {0.2f, 6, 0, 0}, {0.5f, -4, 0, 0}, {0.75f, 2, 0, 0}, {1, 0, 0, 0}}}},
    };
    return clips[size_t(key)];
}

Matrix4 PoseOf(const AnimationClip& clip, float time) {
    const float part = time / clip.seconds, width = clip.width.At(part);
    const auto lean = Quaternion::FromEuler({0, 0, clip.lean.At(part)});
    return Matrix4::Placed({}, lean, {width, clip.height.At(part), width});
}

}  // namespace

void ProgramAnimationPlaySystem::PlayAnimationAt(AnimationKey key, TileIndex tile, float delay, bool independent) {
    std::erase_if(_playing, [&](const Playing& playing) { return playing.tile == tile; });
    _playing.push_back({tile, key, delay, independent, 0, false, PoseOf(ClipOf(key), 0)});
}

void ProgramAnimationPlaySystem::Step() {
    std::erase_if(_playing, [](const Playing& playing) { return playing.ended; });
    for (Playing& playing : _playing) {
        const float seconds = playing.independent ? _clock.UnscaledDeltaTime() : _clock.DeltaTime();
        if (playing.delay > 0) {
            playing.delay -= seconds;
            continue;
        }
        const AnimationClip& clip = ClipOf(playing.key);
        playing.ended = playing.time > clip.seconds * LastShown;
        playing.pose = playing.ended ? Matrix4() : PoseOf(clip, playing.time);
        playing.time += seconds;
    }
}
