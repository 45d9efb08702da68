#pragma once

#include <functional>

// An easing function: the value after `current` of `duration` seconds, for a value that starts at `initialValue` and
// changes by `totalChange`. `current` is not clamped to the duration.
using EaseFunction = float(float current, float initialValue, float totalChange, float duration);
using Ease = std::function<EaseFunction>;

// The named eases. Templates contain their numbers.
// clang-format off
enum class EaseKind {
    Unset, Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce
};
// clang-format on

// The function of a named ease. Unset and unknown numbers give the default, OutQuad.
EaseFunction& FunctionOf(EaseKind kind);
