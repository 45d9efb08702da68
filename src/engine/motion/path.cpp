/*
 * Turns points into a chain of corners that know their distance from the start, and finds the
 * point at a fraction of the whole length. Curves are stored as short straight lines, so both
 * shapes share one lookup, and equal steps of `part` cover equal distances along the lines.
 */
#include "engine/motion/path.h"

#include <algorithm>

namespace {

// A point between `from` and `to`, on the Catmull-Rom spline through all four points.
Vector3 Rounded(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float part) {
    return 0.5f * (2 * from + part * (to - before) + part * part * (2 * before - 5 * from + 4 * to - after) +
                   part * part * part * (3 * from - before - 3 * to + after));
}

}  // namespace

Path::Path(const std::vector<Vector3>& points, PathShape shape) {
    constexpr int LinesPerCurve = 10;
    for (size_t i = 0; i < points.size(); ++i) {
        if (i > 0 && shape == PathShape::Curved) {
            // At either end of the path, the end point stands in for the neighbour that does not
            // exist.
            const Vector3 before = points[i > 1 ? i - 2 : 0], after = points[std::min(i + 1, points.size() - 1)];
            for (int line = 1; line < LinesPerCurve; ++line) {
                Add(Rounded(before, points[i - 1], points[i], after, float(line) / LinesPerCurve));
            }
        }
        Add(points[i]);
    }
}

void Path::Add(Vector3 point) {
    const float distance = _corners.empty() ? 0 : _corners.back().distance + Distance(_corners.back().point, point);
    _corners.push_back({point, distance});
}

Vector3 Path::At(float part) const {
    if (_corners.empty()) return {};
    const float distance = part * _corners.back().distance;
    const auto next = std::ranges::upper_bound(_corners, distance, {}, &Corner::distance);
    if (next == _corners.begin()) return next->point;
    const Corner& last = next[-1];
    if (next == _corners.end()) return last.point;
    // The divisor is above 0 even if corners coincide, because `next` lies beyond `distance` and
    // `last` does not. With corners at 0, 3 and 4, part 0.5 is distance 2, two thirds of the way
    // to the second corner.
    return Lerp(last.point, next->point, (distance - last.distance) / (next->distance - last.distance));
}
