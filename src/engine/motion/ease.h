#pragma once

#include <functional>

#include "engine/record/enumerator_names.h"

// Returns the value `current` seconds after the start of a change. Does not clamp `current` to the duration.
using EaseFunction = float(float current, float initialValue, float totalChange, float duration);
using Ease = std::function<EaseFunction>;

// The named eases. Template files refer to them by name: "out_quad".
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
template <>
inline constexpr int LastEnumerator<EaseKind> = int(EaseKind::InOutBounce);

// The function of a named ease. Unset and unknown numbers give the default, OutQuad.
EaseFunction& FunctionOf(EaseKind kind);
