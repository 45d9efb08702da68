#pragma once

#include <memory>

#include "engine/math/quaternion.h"
#include "engine/motion/curve.h"
#include "engine/motion/ease.h"

// The easing functions behind the named eases, also by a number of their own, and what else can be done with an ease.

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
EaseFunction ExpoEaseIn, ExpoEaseOut, ExpoEaseInOut;  // ExpoEaseIn ends a thousandth short of the change.
EaseFunction QuadEaseIn, QuadEaseOut, QuadEaseInOut;
EaseFunction QuartEaseIn, QuartEaseOut, QuartEaseInOut;
EaseFunction QuintEaseIn, QuintEaseOut, QuintEaseInOut;
EaseFunction SineEaseIn, SineEaseOut, SineEaseInOut;
EaseFunction StrongEaseIn, StrongEaseOut, StrongEaseInOut;  // As Quint.

// An ease that swings beyond its start and end, by as much as `s` says.
using BackFunction = float(float t, float b, float c, float d, float s);
BackFunction BackEaseInFull, BackEaseOutFull, BackEaseInOutFull;

// An ease that swings like a spring, with amplitude `a` and period `p`; 0 stands for the usual ones.
using ElasticFunction = float(float t, float b, float c, float d, float a, float p);
ElasticFunction ElasticEaseInFull, ElasticEaseOutFull, ElasticEaseInOutFull;

}  // namespace ConcreteEaseMethods

namespace EaseMethods {

// Empty for a number that is no style.
Ease GetEase(EaseStyle style);

// The value at the part `t` of the way between two values.
float EasedLerp(const Ease& ease, float from, float to, float t);

// The curve as it is drawn: its value at the seconds that have passed.
Ease FromAnimationCurve(std::shared_ptr<const Curve> curve);

// The curve stretched over the duration, 0 being the start and 1 the end. These two take the end where the other eases
// take the change; it is the same for a value that starts at 0.
Ease FromScalingAnimationCurve(std::shared_ptr<const Curve> curve);
Ease FromVerticalScalingAnimationCurve(std::shared_ptr<const Curve> curve);

// Between four levels that the value is drawn to, at even distances in time.
Ease CubicBezier(float p0, float p1, float p2, float p3);

Vector2 EaseVector2(const Ease& ease, Vector2 start, Vector2 end, float t, float dur);
Vector3 EaseVector3(const Ease& ease, Vector3 start, Vector3 end, float t, float dur);
Vector4 EaseVector4(const Ease& ease, Vector4 start, Vector4 end, float t, float dur);

// Never beyond the start or the end.
Quaternion EaseQuaternion(const Ease& ease, Quaternion start, Quaternion end, float t, float dur);

}  // namespace EaseMethods
