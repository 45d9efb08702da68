#include "sim/math/vectord.h"

Vector3d Vector3d::RotateAround(Vector3d v, Vector3d axis, Fix angle) {
    const Fix cosine = Mathd::Cos(angle);
    const Vector3d along = (Dot(v, axis) * (Fix::One - cosine)) * axis;
    return cosine * v + along + Cross(Mathd::Sin(angle) * axis, v);
}

Fix Vector3d::Angle(Vector3d from, Vector3d to) {
    const Fix cosine = Mathd::Clamp(Dot(from.Normalized(), to.Normalized()), -1, 1);
    return Mathd::Acos(cosine) * Mathd::Rad2Deg;
}

Vector3d BezierUtil::Bezier2(Vector3d start, Vector3d control, Vector3d end, Fix t) {
    const Fix left = Fix::One - t;
    return left * left * start + Fix(2) * t * left * control + t * t * end;
}
