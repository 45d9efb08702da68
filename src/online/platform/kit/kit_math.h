#pragma once

#include <cstdint>

#include "engine/math/vector.h"

class WallClock;

// Not used by the game yet. Matches have their own MathUtil.
namespace CoreKit::MathUtil {

inline constexpr float SpringFactor = 0.2f, DampingFactor = 0.8944272f;
inline constexpr uint32_t cSignMask = 0x80000000;

// Local time in milliseconds.
int64_t NowMillisecond(const WallClock& clock);  // Since the year 1.
uint64_t GetTimeNow(const WallClock& clock);     // Local time since 1970, rounded to the nearest millisecond.

// Return the bits [start, end), shifted down. Bit 0 is the highest bit.
uint32_t getIntegerSomeBit(uint32_t value, int start, int end);
uint32_t getUint64SomeBit(uint64_t value, int start, int end);
// In the _FromLow functions, bit 0 is the lowest bit.
uint32_t getIntegerSomeBit_FromLow(uint32_t value, int start, int end);
uint64_t getIntegerSomeBit64_FromLow(uint64_t value, int start, int end);
inline bool GetBit(uint32_t mask, int index) { return mask >> (index & 31) & 1; }
inline void SetBit(uint32_t& mask, int index) { mask |= 1u << (index & 31); }

float DistanceBetweenTwoPoints(Vector2 a, Vector2 b);

// The sign tells on which side of the line through `a` and `b` the point is.
float EvaluatePointToLine(Vector2 point, Vector2 a, Vector2 b);
float DistanceFromPointToLine(Vector2 point, Vector2 a, Vector2 b);

// In these checks, touching is enough.
bool IsPointInTriangle(Vector2 point, Vector2 a, Vector2 b, Vector2 c);
bool IsCircleIntersectLineSeg(Vector2 centre, float radius, Vector2 a, Vector2 b);
bool isCollisionWithCircle(Vector2 centre1, Vector2 centre2, float radius1, float radius2);

// `middle` is the rectangle's centre. `end1` and `end2` are the middles of two adjacent sides.
bool IsCircleIntersectRectangle(Vector2 centre, float radius, Vector2 middle, Vector2 end1, Vector2 end2);

// The fan starts at `apex`, reaches to `tip` and has an angle of `theta` radians.
bool IsCircleIntersectFan(Vector2 centre, float radius, Vector2 apex, Vector2 tip, float theta);

// In degrees.
float Vec2ToAngle(Vector2 direction);
Vector2 AngleToVec2(float degrees);

}  // namespace CoreKit::MathUtil
