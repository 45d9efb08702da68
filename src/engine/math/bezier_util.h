#pragma once

#include <vector>

#include "engine/math/vector.h"

// Curves from a start to an end that bend towards one or two control points; t goes from 0 to 1.
namespace BezierUtil {

Vector3 Bezier2(Vector3 start, Vector3 control, Vector3 end, float t);
Vector3 Bezier3(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, float t);

// Points at even steps of t, without the start. The last point is `end`.
std::vector<Vector3> Bezier2Path(Vector3 start, Vector3 control, Vector3 end, int pointCount);
std::vector<Vector3> Bezier2Path(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, int pointCount);

}  // namespace BezierUtil
