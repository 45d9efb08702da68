#include "online/platform/kit/kit_math.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/time/wall_clock.h"

namespace CoreKit::MathUtil {
namespace {

// Returns the bits [lowest, aboveHighest), shifted down. Bounds outside the value wrap around.
template <typename Bits>
Bits BitsBetween(Bits value, int lowest, int aboveHighest) {
    constexpr int Width = 8 * sizeof(Bits);
    const Bits below = ~Bits(0) >> ((Width - aboveHighest) & (Width - 1));
    return (value & below) >> (lowest & (Width - 1));
}

float SquaredSpan(Vector2 span) { return span.x * span.x + span.y * span.y; }

Vector2 TurnedBy(Vector2 span, float radians) {
    const float cosine = std::cos(radians), sine = std::sin(radians);
    return {span.x * cosine - span.y * sine, span.x * sine + span.y * cosine};
}

}  // namespace

int64_t NowMillisecond(const WallClock& clock) {
    return std::chrono::floor<std::chrono::milliseconds>(clock.Now().Local() - MakeDateTime(1, 1, 1)).count();
}

uint64_t GetTimeNow(const WallClock& clock) {
    const TimeSpan since1970 = clock.Now().Local().time_since_epoch();
    return std::chrono::floor<std::chrono::milliseconds>(since1970 + std::chrono::microseconds(500)).count();
}

uint32_t getIntegerSomeBit(uint32_t value, int start, int end) { return BitsBetween(value, 32 - end, 32 - start); }
uint32_t getUint64SomeBit(uint64_t value, int start, int end) {
    return uint32_t(BitsBetween(value, 64 - end, 64 - start));
}
uint32_t getIntegerSomeBit_FromLow(uint32_t value, int start, int end) { return BitsBetween(value, start, end); }
uint64_t getIntegerSomeBit64_FromLow(uint64_t value, int start, int end) { return BitsBetween(value, start, end); }

float DistanceBetweenTwoPoints(Vector2 a, Vector2 b) { return std::sqrt(SquaredSpan(a - b)); }

float EvaluatePointToLine(Vector2 point, Vector2 a, Vector2 b) {
    return a.y * b.x - a.x * b.y + (a.x - b.x) * point.y + (b.y - a.y) * point.x;
}

float DistanceFromPointToLine(Vector2 point, Vector2 a, Vector2 b) {
    return float(std::abs(EvaluatePointToLine(point, a, b)) / std::sqrt(double(SquaredSpan(a - b))));
}

bool IsPointInTriangle(Vector2 point, Vector2 a, Vector2 b, Vector2 c) {
    const auto [least, most] = std::minmax(
        {EvaluatePointToLine(point, a, b), EvaluatePointToLine(point, b, c), EvaluatePointToLine(point, c, a)});
    return least >= 0 || most <= 0;
}

bool IsCircleIntersectLineSeg(Vector2 centre, float radius, Vector2 a, Vector2 b) {
    const Vector2 span = b - a, toCentre = centre - a;
    const float length = SquaredSpan(span);
    const float along = length > 0 ? std::clamp((toCentre.x * span.x + toCentre.y * span.y) / length, 0.f, 1.f) : 0;
    return SquaredSpan(toCentre - span * along) <= radius * radius;
}

bool isCollisionWithCircle(Vector2 centre1, Vector2 centre2, float radius1, float radius2) {
    return std::hypot(double(centre1.x - centre2.x), double(centre1.y - centre2.y)) <= radius1 + radius2;
}

bool IsCircleIntersectRectangle(Vector2 centre, float radius, Vector2 middle, Vector2 end1, Vector2 end2) {
    const Vector2 beyond{DistanceFromPointToLine(centre, middle, end1) - DistanceBetweenTwoPoints(middle, end2),
                         DistanceFromPointToLine(centre, middle, end2) - DistanceBetweenTwoPoints(middle, end1)};
    if (beyond.x > radius || beyond.y > radius) return false;
    return beyond.x <= 0 || beyond.y <= 0 || SquaredSpan(beyond) <= radius * radius;
}

bool IsCircleIntersectFan(Vector2 centre, float radius, Vector2 apex, Vector2 tip, float theta) {
    const float reach = DistanceBetweenTwoPoints(apex, tip) + radius;
    if (SquaredSpan(centre - apex) > reach * reach) return false;
    const Vector2 left = apex + TurnedBy(tip - apex, theta / 2), right = apex + TurnedBy(tip - apex, -theta / 2);
    if (EvaluatePointToLine(centre, apex, left) >= 0 && EvaluatePointToLine(centre, right, apex) >= 0) return true;
    return IsCircleIntersectLineSeg(centre, radius, apex, left) ||
           IsCircleIntersectLineSeg(centre, radius, apex, right);
}

float Vec2ToAngle(Vector2 direction) { return std::atan2(direction.y, direction.x) * 57.29578f; }
Vector2 AngleToVec2(float degrees) { return TurnedBy({1, 0}, degrees * 0.017453292f); }

}  // namespace CoreKit::MathUtil
