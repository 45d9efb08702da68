#include "engine/random/random.h"

int Random::Int(int lower, int upper) {
    return upper > lower ? std::uniform_int_distribution(lower, upper - 1)(_numbers) : lower;
}

float Random::Float(float lower, float upper) {
    return Lerp(lower, upper, std::generate_canonical<float, 24>(_numbers));
}

Vector2 Random::InUnitCircle() {
    for (;;) {
        const Vector2 point{Float(-1, 1), Float(-1, 1)};
        if (Dot(point, point) <= 1) return point;
    }
}
