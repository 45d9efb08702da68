#include "engine/math/bezier_util.h"

namespace BezierUtil {
namespace {

std::vector<Vector3> PointsAlong(int count, const auto& curve) {
    std::vector<Vector3> points;
    for (int i = 1; i <= count; ++i) points.push_back(curve(float(i) / float(count)));
    return points;
}

}  // namespace

Vector3 Bezier2(Vector3 start, Vector3 control, Vector3 end, float t) {
    const float u = 1 - t;
    return start * (u * u) + control * (2 * t * u) + end * (t * t);
}

Vector3 Bezier3(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, float t) {
    const float u = 1 - t;
    return start * (u * u * u) + control1 * (3 * t * u * u) + control2 * (3 * t * t * u) + end * (t * t * t);
}

std::vector<Vector3> Bezier2Path(Vector3 start, Vector3 control, Vector3 end, int pointCount) {
    return PointsAlong(pointCount, [&](float t) { return Bezier2(start, control, end, t); });
}

std::vector<Vector3> Bezier2Path(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, int pointCount) {
    return PointsAlong(pointCount, [&](float t) { return Bezier3(start, control1, control2, end, t); });
}

}  // namespace BezierUtil
