/*
 * Evaluates curves and gradients by blending the first key after a time with the key before it, so
 * the keys must be sorted. Curves use cubic Hermite segments, gradients linear blends. If several
 * keys share a time, the last of them counts from that time on.
 */
#include "engine/motion/curve.h"

#include <algorithm>

namespace {

// The first key after `time`, or the end of the list.
template <typename Key>
auto Next(const std::vector<Key>& keys, float time) {
    return std::upper_bound(keys.begin(), keys.end(), time, [](float at, const Key& key) { return at < key.time; });
}

}  // namespace

Curve Curve::Straight(const std::vector<Vector2>& points) {
    Curve curve;
    for (const Vector2 point : points) {
        CurveKey key{.time = point.x, .value = point.y};
        if (!curve.keys.empty()) {
            CurveKey& last = curve.keys.back();
            // Points at the same time make a step: the slope between them is not finite, but At
            // never picks a segment without length.
            last.outTangent = key.inTangent = (key.value - last.value) / (key.time - last.time);
        }
        curve.keys.push_back(key);
    }
    return curve;
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    const auto next = Next(keys, time);
    if (next == keys.begin()) return next->value;
    const CurveKey& last = next[-1];
    if (next == keys.end()) return last.value;

    const float length = next->time - last.time;
    const float part = (time - last.time) / length, left = 1 - part;
    // The slopes are per unit of time, hence the factor `length`. Keys (0, 0) and (2, 4) with
    // slopes of 2 give 0.5 + 1.5 = 2 at time 1.
    return left * left * ((1 + 2 * part) * last.value + part * length * last.outTangent) +
           part * part * ((1 + 2 * left) * next->value - left * length * next->inTangent);
}

Color Gradient::At(float time) const {
    if (keys.empty()) return {};
    const auto next = Next(keys, time);
    if (next == keys.begin()) return next->color;
    const GradientKey& last = next[-1];
    if (next == keys.end()) return last.color;
    return Lerp(last.color, next->color, (time - last.time) / (next->time - last.time));
}
