#pragma once

#include <memory>

#include "engine/math/quaternion.h"
#include "engine/motion/curve.h"
#include "engine/motion/ease.h"

// The functions behind the named eases of ease.h. EaseStyle is a second list of names for them.

// clang-format off
enum class EaseStyle {
    Linear, LinearEaseIn, LinearEaseOut, LinearEaseInOut,
    BackEaseIn, BackEaseOut, BackEaseInOut,
    BounceEaseIn, BounceEaseOut, BounceEaseInOut,
    CircleEaseIn, CircleEaseOut, CircleEaseInOut,
    CubicEaseIn, CubicEaseOut, CubicEaseInOut,
    ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut,
    ExpoEaseIn, ExpoEaseOut, ExpoEaseInOut,
    QuadEaseIn, QuadEaseOut, QuadEaseInOut,
    QuartEaseIn, QuartEaseOut, QuartEaseInOut,
    QuintEaseIn, QuintEaseOut, QuintEaseInOut,
    SineEaseIn, SineEaseOut, SineEaseInOut,
    StrongEaseIn, StrongEaseOut, StrongEaseInOut
};
// clang-format on

namespace ConcreteEaseMethods {

EaseFunction LinearEaseNone, LinearEaseIn, LinearEaseOut, LinearEaseInOut;
EaseFunction BackEaseIn, BackEaseOut, BackEaseInOut;
EaseFunction BounceEaseIn, BounceEaseOut, BounceEaseInOut;
EaseFunction CircleEaseIn, CircleEaseOut, CircleEaseInOut;
EaseFunction CubicEaseIn, CubicEaseOut, CubicEaseInOut;
EaseFunction ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut;
EaseFunction ExpoEaseIn, ExpoEaseOut, ExpoEaseInOut;  // ExpoEaseIn ends at 0.999 of the change.
EaseFunction QuadEaseIn, QuadEaseOut, QuadEaseInOut;
EaseFunction QuartEaseIn, QuartEaseOut, QuartEaseInOut;
EaseFunction QuintEaseIn, QuintEaseOut, QuintEaseInOut;
EaseFunction SineEaseIn, SineEaseOut, SineEaseInOut;
EaseFunction StrongEaseIn, StrongEaseOut, StrongEaseInOut;  // The same as Quint.

// Eases that overshoot the start or the end. `s` sets how far.
using BackFunction = float(float t, float b, float c, float d, float s);
BackFunction BackEaseInFull, BackEaseOutFull, BackEaseInOutFull;

// Eases that swing like a spring. The amplitude is `a`, but at least the size of the change `c`. `p` is the period, or
// 0 for the default.
using ElasticFunction = float(float t, float b, float c, float d, float a, float p);
ElasticFunction ElasticEaseInFull, ElasticEaseOutFull, ElasticEaseInOutFull;

}  // namespace ConcreteEaseMethods

namespace EaseMethods {

// Empty for an unknown style.
Ease GetEase(EaseStyle style);

// `t` runs from 0 to 1.
float EasedLerp(const Ease& ease, float from, float to, float t);

// Makes an ease that returns the curve's value at its first argument, and ignores the others.
Ease FromAnimationCurve(std::shared_ptr<const Curve> curve);

// The returned eases stretch the curve over the duration. Their third argument is the end value, not the change.
Ease FromScalingAnimationCurve(std::shared_ptr<const Curve> curve);
Ease FromVerticalScalingAnimationCurve(std::shared_ptr<const Curve> curve);

// The progress follows a cubic Bezier curve with the control values p0 to p3.
Ease CubicBezier(float p0, float p1, float p2, float p3);

Vector2 EaseVector2(const Ease& ease, Vector2 start, Vector2 end, float t, float dur);
Vector3 EaseVector3(const Ease& ease, Vector3 start, Vector3 end, float t, float dur);
Vector4 EaseVector4(const Ease& ease, Vector4 start, Vector4 end, float t, float dur);

// Clamped between `start` and `end`.
Quaternion EaseQuaternion(const Ease& ease, Quaternion start, Quaternion end, float t, float dur);

}  // namespace EaseMethods
