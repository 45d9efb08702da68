#include "engine/math/matrix.h"

Vector4 operator*(const Matrix4& m, Vector4 v) {
    return m.columns[0] * v.x + m.columns[1] * v.y + m.columns[2] * v.z + m.columns[3] * v.w;
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    return {{a * b.columns[0], a * b.columns[1], a * b.columns[2], a * b.columns[3]}};
}

Matrix4 Matrix4::Placed(Vector3 position, Quaternion rotation, Vector3 scale) {
    const Vector3 right = rotation * Vector3{scale.x, 0, 0};
    const Vector3 up = rotation * Vector3{0, scale.y, 0};
    const Vector3 forward = rotation * Vector3{0, 0, scale.z};
    return {{Vector4{right.x, right.y, right.z, 0},
             {up.x, up.y, up.z, 0},
             {forward.x, forward.y, forward.z, 0},
             {position.x, position.y, position.z, 1}}};
}

Matrix4 Matrix4::View(Vector3 position, Quaternion rotation) {
    const Quaternion back = rotation.Inverse();
    return Placed(back * -position, back);
}

Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float near, float far) {
    const float height = 1 / std::tan(Radians(fieldOfView) / 2);
    return {{Vector4{height / aspect, 0, 0, 0},
             {0, height, 0, 0},
             {0, 0, (far + near) / (far - near), 1},
             {0, 0, -2 * far * near / (far - near), 0}}};
}

Matrix4 Matrix4::Orthographic(float width, float height, float near, float far) {
    return {{Vector4{2 / width, 0, 0, 0},
             {0, 2 / height, 0, 0},
             {0, 0, 2 / (far - near), 0},
             {0, 0, -(far + near) / (far - near), 1}}};
}

Matrix4 Matrix4::Inverse() const {
    // Gauss-Jordan on the columns, with the largest pivot of each row.
    Matrix4 left = *this, right;
    const auto at = [](Vector4& v, int row) -> float& { return (&v.x)[row]; };
    for (int row = 0; row < 4; ++row) {
        int pivot = row;
        for (int column = row + 1; column < 4; ++column) {
            if (std::abs(at(left.columns[column], row)) > std::abs(at(left.columns[pivot], row))) pivot = column;
        }
        std::swap(left.columns[row], left.columns[pivot]);
        std::swap(right.columns[row], right.columns[pivot]);
        const float scale = 1 / at(left.columns[row], row);
        left.columns[row] *= scale;
        right.columns[row] *= scale;
        for (int column = 0; column < 4; ++column) {
            if (column == row) continue;
            const float part = at(left.columns[column], row);
            left.columns[column] -= left.columns[row] * part;
            right.columns[column] -= right.columns[row] * part;
        }
    }
    return right;
}

Vector3 Matrix4::Point(Vector3 point) const {
    const Vector4 v = *this * Vector4{point.x, point.y, point.z, 1};
    return {v.x, v.y, v.z};
}

Vector3 Matrix4::Direction(Vector3 direction) const {
    const Vector4 v = *this * Vector4{direction.x, direction.y, direction.z, 0};
    return {v.x, v.y, v.z};
}
