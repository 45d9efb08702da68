/*
 * Computes eases from shapes that run from 0 to 1. A shape is written once as an ease-in, and Out
 * and InOut mirror it into the other forms; elastic eases compute their swing directly instead.
 * The functions in ConcreteEaseMethods scale the result to a start b, a change c and a duration d,
 * and GetEase picks one of them by its style. The rest of EaseMethods makes eases from curves or
 * Bezier values, or applies an ease to numbers, vectors and rotations.
 */
#include "engine/motion/ease_methods.h"

#include <algorithm>
#include <cmath>

#include "engine/base/absent_error.h"

namespace {

// Functions that ease a value from 0 to 1 while `part` runs from 0 to 1. The parameter `in` is an ease-in.

template <typename Shape>
float Out(Shape in, float part) {
    // Runs the ease-in backwards and upside down. Quad at 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    return 1 - in(1 - part);
}

template <typename Shape>
float InOut(Shape in, float part) {
    // Each half is a whole ease-in at half the height, the second one mirrored. Quad at 0.75 gives
    // 1 - 0.25 / 2 = 0.875.
    return part < 0.5f ? in(2 * part) / 2 : 1 - in(2 - 2 * part) / 2;
}

float Quad(float part) { return part * part; }
float Cubic(float part) { return part * part * part; }
float Quart(float part) { return Quad(Quad(part)); }
float Quint(float part) { return Quart(part) * part; }
float Strong(float part) { return Quint(part); }
float Sine(float part) { return 1 - std::cos(part * (Pi / 2)); }
float Circle(float part) { return 1 - std::sqrt(1 - part * part); }
// Without the case for 0, an ease-in would start at 2^-10, and Out would end that much short of 1.
float Expo(float part) { return part == 0 ? 0 : std::exp2(10 * (part - 1)); }

float Bounce(float part) {
    const float left = 1 - part;
    // A parabola whose top is at 1 - height, so 0.75 makes a hop of 0.25. The factor is 2.75 *
    // 2.75, which brings the arcs down to 0 where they meet: the first one at left = 1 / 2.75.
    const auto arc = [left](float middle, float height) { return 1 - (7.5625f * Quad(left - middle) + height); };
    if (left < 1 / 2.75f) return arc(0, 0);
    if (left < 2 / 2.75f) return arc(1.5f / 2.75f, 0.75f);
    if (left < 2.5f / 2.75f) return arc(2.25f / 2.75f, 0.9375f);
    return arc(2.625f / 2.75f, 0.984375f);
}

auto Back(float overshoot) {
    return [overshoot](float part) { return part * part * ((overshoot + 1) * part - overshoot); };
}

// The swing of an elastic ease: a sine wave that grows or fades exponentially.
struct Elastic {
    float amplitude, period, phase, duration;

    // A wave smaller than the change could not span it, so the change replaces a smaller amplitude
    // and the phase is a quarter period. Either way Swing(0, 0) is -c, which the eases below rely
    // on to meet their start, middle or end.
    Elastic(float c, float d, float a, float p) : amplitude(a), period(p), phase(p / 4), duration(d) {
        if (a == 0 || a < std::abs(c)) {
            amplitude = c;
        } else {
            phase = p / (2 * Pi) * std::asin(c / a);
        }
    }
    float Swing(float part, float power) const {
        return amplitude * std::exp2(10 * power) * std::sin((part * duration - phase) * (2 * Pi) / period);
    }
};

// Lets Back dip to about -0.1, near part 0.42.
constexpr float Overshoot = 1.70158f;

}  // namespace

namespace ConcreteEaseMethods {

#define EASE_FAMILY(Shape)                                                                         \
    float Shape##EaseIn(float t, float b, float c, float d) { return b + c * Shape(t / d); }       \
    float Shape##EaseOut(float t, float b, float c, float d) { return b + c * Out(Shape, t / d); } \
    float Shape##EaseInOut(float t, float b, float c, float d) { return b + c * InOut(Shape, t / d); }

EASE_FAMILY(Bounce)
EASE_FAMILY(Circle)
EASE_FAMILY(Cubic)
EASE_FAMILY(Quad)
EASE_FAMILY(Quart)
EASE_FAMILY(Quint)
EASE_FAMILY(Sine)
EASE_FAMILY(Strong)

float LinearEaseNone(float t, float b, float c, float d) { return b + c * (t / d); }
float LinearEaseIn(float t, float b, float c, float d) { return LinearEaseNone(t, b, c, d); }
float LinearEaseOut(float t, float b, float c, float d) { return LinearEaseNone(t, b, c, d); }
float LinearEaseInOut(float t, float b, float c, float d) { return LinearEaseNone(t, b, c, d); }

// Lowered by 0.001 so that the value leaves b almost without a jump: 2^-10 is about 0.00098.
float ExpoEaseIn(float t, float b, float c, float d) { return t == 0 ? b : b + c * (Expo(t / d) - 0.001f); }
float ExpoEaseOut(float t, float b, float c, float d) { return b + c * Out(Expo, t / d); }
float ExpoEaseInOut(float t, float b, float c, float d) { return b + c * InOut(Expo, t / d); }

float BackEaseIn(float t, float b, float c, float d) { return BackEaseInFull(t, b, c, d, Overshoot); }
float BackEaseOut(float t, float b, float c, float d) { return BackEaseOutFull(t, b, c, d, Overshoot); }
float BackEaseInOut(float t, float b, float c, float d) { return BackEaseInOutFull(t, b, c, d, Overshoot); }

float BackEaseInFull(float t, float b, float c, float d, float s) { return b + c * Back(s)(t / d); }
float BackEaseOutFull(float t, float b, float c, float d, float s) { return b + c * Out(Back(s), t / d); }
// InOut halves the dip, and the factor makes up for it. The default becomes about 2.595, which
// dips to -0.2 before the halving and to -0.1 after it.
float BackEaseInOutFull(float t, float b, float c, float d, float s) { return b + c * InOut(Back(s * 1.525f), t / d); }

float ElasticEaseIn(float t, float b, float c, float d) { return ElasticEaseInFull(t, b, c, d, 0, 0); }
float ElasticEaseOut(float t, float b, float c, float d) { return ElasticEaseOutFull(t, b, c, d, 0, 0); }
float ElasticEaseInOut(float t, float b, float c, float d) { return ElasticEaseInOutFull(t, b, c, d, 0, 0); }

float ElasticEaseInFull(float t, float b, float c, float d, float a, float p) {
    // The swing is still 2^-10 of its full size here, so the start needs its own exact answer.
    if (t == 0) return b;
    const float part = t / d;
    if (part == 1) return b + c;
    return b - Elastic(c, d, a, p ? p : 0.3f * d).Swing(part - 1, part - 1);
}

float ElasticEaseOutFull(float t, float b, float c, float d, float a, float p) {
    if (t == 0) return b;
    const float part = t / d;
    if (part == 1) return b + c;
    // The swing starts at -c, which cancels the change, and fades around the end value. With d = 1
    // and the defaults, the phase is 0.075, so the value first meets the end at part 0.075.
    return b + c + Elastic(c, d, a, p ? p : 0.3f * d).Swing(part, -part);
}

float ElasticEaseInOutFull(float t, float b, float c, float d, float a, float p) {
    if (t == 0) return b;
    // Runs from -1 to 1. At 0 both halves give b + c / 2, because Swing(0, 0) is -c.
    const float fromMiddle = t / (d / 2) - 1;
    if (fromMiddle == 1) return b + c;
    const Elastic elastic(c, d, a, p ? p : 0.45f * d);
    if (fromMiddle < 0) return b - elastic.Swing(fromMiddle, fromMiddle) / 2;
    return b + c + elastic.Swing(fromMiddle, -fromMiddle) / 2;
}

}  // namespace ConcreteEaseMethods

namespace EaseMethods {

// The table must follow the order of EaseStyle. The result holds a plain function pointer, by
// which PlayingTween::PartDone recognizes a built-in ease.
Ease GetEase(EaseStyle style) {
    using namespace ConcreteEaseMethods;
    // clang-format off
    static constexpr EaseFunction* Functions[] = {
        LinearEaseNone, LinearEaseIn, LinearEaseOut, LinearEaseInOut,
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
    return size_t(style) < std::size(Functions) ? Functions[size_t(style)] : Ease();
}

float EasedLerp(const Ease& ease, float from, float to, float t) { return ease(t, from, to - from, 1); }

Ease FromAnimationCurve(std::shared_ptr<const Curve> curve) {
    return [curve = std::move(curve)](float current, float, float, float) {
        // A null curve is accepted when the ease is made and throws only when it runs.
        if (!curve) throw AbsentError("the curve of an ease");
        return curve->At(current);
    };
}

Ease FromScalingAnimationCurve(std::shared_ptr<const Curve> curve) {
    return [ease = FromAnimationCurve(std::move(curve))](float current, float start, float end, float duration) {
        // From 10 to 20 in 2 seconds, a `current` of 1 reads the curve at 0.5, and a value of 0.3
        // there gives 13. Without a duration there is nothing to divide by, so the end applies at
        // once.
        return duration <= 0 ? end : Lerp(start, end, ease(current / duration, 0, 1, 1));
    };
}

Ease FromVerticalScalingAnimationCurve(std::shared_ptr<const Curve> curve) {
    return FromScalingAnimationCurve(std::move(curve));
}

Ease CubicBezier(float p0, float p1, float p2, float p3) {
    return [=](float current, float initialValue, float totalChange, float duration) {
        const float part = current / duration, left = 1 - part;
        // `part` is the parameter of the curve itself. The level runs from p0 to p3, so these must
        // be 0 and 1 to cover the whole change. With 0, 0, 1, 1, part 0.25 gives 0.15625.
        const float level = left * left * left * p0 + 3 * left * left * part * p1 + 3 * left * part * part * p2 +
                            part * part * part * p3;
        return initialValue + totalChange * level;
    };
}

Vector2 EaseVector2(const Ease& ease, Vector2 start, Vector2 end, float t, float dur) {
    // One call gives the progress for all components. The change and the end value are both 1
    // here, so eases made by FromScalingAnimationCurve fit too.
    return Lerp(start, end, ease(t, 0, 1, dur));
}

Vector3 EaseVector3(const Ease& ease, Vector3 start, Vector3 end, float t, float dur) {
    return Lerp(start, end, ease(t, 0, 1, dur));
}

Vector4 EaseVector4(const Ease& ease, Vector4 start, Vector4 end, float t, float dur) {
    return Lerp(start, end, ease(t, 0, 1, dur));
}

Quaternion EaseQuaternion(const Ease& ease, Quaternion start, Quaternion end, float t, float dur) {
    return Slerp(start, end, std::clamp(ease(t, 0, 1, dur), 0.0f, 1.0f));
}

}  // namespace EaseMethods
