#pragma once

#include <optional>
#include <string_view>

#include "engine/math/matrix.h"
#include "engine/motion/clip.h"
#include "engine/time/frame_clock.h"

// Animates one thing on the map: plays a clip of its model, and scales or lifts it.
class ObjectAnimator {
public:
    explicit ObjectAnimator(const FrameClock& clock) : _clock(clock) {}

    // Starts `from` seconds into the clip.
    void PlayClip(const Clip& clip, double speed = 1, double from = 0) {
        _clip = {clip.name, _clock.Time(), speed, from};
    }
    void StopClip() { _clip = {_clip.name, _clock.Time(), 0, ClipSeconds()}; }  // Freezes the current pose.
    std::string_view ClipName() const { return _clip.name; }
    double ClipSeconds() const { return _clip.from + (_clock.Time() - _clip.start) * _clip.speed; }

    // Starts a tween, which replaces the running one. "building_born" and another tween can run together.
    void PlayTween(std::string_view key, bool unscaled, float delay);
    void CompleteTweens() { _scaled = _risen = {}; }

    // Returns how the tweens move and scale a thing of this size.
    // Empty unless a tween has begun in the last second or is about to begin.
    std::optional<Matrix4> Tweened(float width, float height) const;

private:
    struct PlayingClip {
        std::string_view name;
        double start = 0, speed = 0, from = 0;
    };
    struct TweenStart {
        double time = -1e9;
        bool unscaled = false;
    };
    enum class Scaling { Born, ClickResponse, ClickResponseBuilding };

    double Now(bool unscaled) const { return unscaled ? _clock.UnscaledTime() : _clock.Time(); }
    double Since(TweenStart start) const { return Now(start.unscaled) - start.time; }
    Vector3 Scale(float width) const;

    const FrameClock& _clock;
    PlayingClip _clip;
    Scaling _scaling = Scaling::Born;
    TweenStart _scaled, _risen;
};
