#include "view/objects/object_animation.h"

#include <algorithm>
#include <initializer_list>

#include "engine/motion/ease.h"

namespace {

struct Step {
    float start, duration;
    float end;
    EaseKind ease;
};

float After(double seconds, float value, std::initializer_list<Step> steps) {
    for (const auto& [start, duration, end, ease] : steps) {
        if (seconds <= start) break;
        const float time = std::min(float(seconds) - start, duration);
        value = FunctionOf(ease)(time, value, end - value, duration);
    }
    return value;
}

float BornAlongAxis(double seconds, float lag) {
    return After(seconds, 0,
                 {{0, 0.15f, 1.2f, EaseKind::OutCubic},
                  {0.15f + lag, 0.3f, 0.85f, EaseKind::InBack},
                  {0.45f + lag, 0.2f, 1, EaseKind::OutBack}});
}

// Grows to `peak` and shrinks again.
float Swelling(double seconds, float peak) {
    constexpr float Duration = 0.15f;
    const double fromEnd = std::min(seconds, 2 * Duration - seconds);
    return After(fromEnd, 1, {{0, Duration, peak, EaseKind::OutCirc}});
}

}  // namespace

Vector3 ObjectAnimation::Born(double seconds) {
    return {BornAlongAxis(seconds, 0), BornAlongAxis(seconds, 0.16f), BornAlongAxis(seconds, 0.08f)};
}

Vector3 ObjectAnimation::ClickResponse(double seconds) {
    return {Swelling(seconds, 1.2f), Swelling(seconds - 0.1, 1.2f), Swelling(seconds - 0.2, 1.2f)};
}

Vector3 ObjectAnimation::ClickResponseBuilding(double seconds, float width) {
    const float across = Swelling(seconds, 1 + 0.3f / (0.8f * width));
    return {across, Swelling(seconds - 0.05, 1.2f), across};
}

float ObjectAnimation::Vanish(double seconds) { return After(seconds, 1, {{0, 0.15f, 0, EaseKind::InBack}}); }

float ObjectAnimation::Rise(double seconds, float depth) {
    return After(seconds, -depth, {{0, 0.3f, 0.1f, EaseKind::OutCubic}, {0.3f, 0.2f, 0, EaseKind::InBack}});
}
