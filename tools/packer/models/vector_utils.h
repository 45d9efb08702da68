#pragma once

#include "engine/math/vector.h"

// Encodes unit vectors as numbers from 0 to 1.
namespace VectorUtils {

// A spheremap projection, which figure.glsl decodes. Vectors near +z are the most precise.
float EncodeFloat3ToFloat1(Vector3 normal);
Vector2 DecodeFloat1ToFloat2(float packed);
Vector3 DecodeFloat2ToFloat3(Vector2 projected);
inline Vector3 DecodeFloat1ToFloat3(float packed) { return DecodeFloat2ToFloat3(DecodeFloat1ToFloat2(packed)); }

// These functions are unused. Decoding does not restore the vector that was encoded.
Vector2 Float3ToFloat2(Vector3 vector);
inline float Float2ToFloat(Vector2 steps) { return (steps.x + steps.y * 16) / 255; }
inline float Float3ToFloat(Vector3 vector) { return Float2ToFloat(Float3ToFloat2(vector)); }
Vector2 FloatToFloat2(float packed);
Vector3 Float2ToFloat3(Vector2 angles);
inline Vector3 FloatToFloat3(float packed) { return Float2ToFloat3(FloatToFloat2(packed)); }

}  // namespace VectorUtils
