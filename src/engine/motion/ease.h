#pragma once

#include <functional>

// How a change runs over its time: the value after `current` of `duration` seconds, for a value that starts at
// `initialValue` and changes by `totalChange`. Nothing is clamped: before and after its time the formula goes on.
using EaseFunction = float(float current, float initialValue, float totalChange, float duration);
using Ease = std::function<EaseFunction>;

// The named eases, by the numbers that templates hold.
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

// The formula of a named ease. Unset, and any number that names none, gives the default: OutQuad.
EaseFunction& FunctionOf(EaseKind kind);
