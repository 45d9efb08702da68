/*
 * Finds the function that computes a named ease in a constant table.
 */
#include "engine/motion/ease.h"

#include <iterator>

#include "engine/motion/ease_methods.h"

// The table must follow the order of EaseKind, with slot 0 for Unset. A negative number becomes a
// huge size_t, so one comparison sends it and numbers past the end to slot 0.
EaseFunction& FunctionOf(EaseKind kind) {
    using namespace ConcreteEaseMethods;
    // clang-format off
    static constexpr EaseFunction* Functions[] = {
        QuadEaseOut, LinearEaseNone,
        SineEaseIn, SineEaseOut, SineEaseInOut,
        QuadEaseIn, QuadEaseOut, QuadEaseInOut,
        CubicEaseIn, CubicEaseOut, CubicEaseInOut,
        QuartEaseIn, QuartEaseOut, QuartEaseInOut,
        QuintEaseIn, QuintEaseOut, QuintEaseInOut,
        ExpoEaseIn, ExpoEaseOut, ExpoEaseInOut,
        CircleEaseIn, CircleEaseOut, CircleEaseInOut,
        ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut,
        BackEaseIn, BackEaseOut, BackEaseInOut,
        BounceEaseIn, BounceEaseOut, BounceEaseInOut
    };
    // clang-format on
    return *Functions[size_t(kind) < std::size(Functions) ? size_t(kind) : 0];
}
