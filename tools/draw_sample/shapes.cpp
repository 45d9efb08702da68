#include "shapes.h"

#include <cmath>

MeshData Box(Vector3 size, Color color, float top) {
    const float x = size.x / 2, z = size.z / 2, h = size.y, tx = x * top, tz = z * top;
    const Vector3 foot[] = {{-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z}};
    const Vector3 head[] = {{-tx, h, -tz}, {tx, h, -tz}, {tx, h, tz}, {-tx, h, tz}};
    MeshData box;
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        box.AddFace({foot[i], head[i], head[next], foot[next]}, color);
    }
    box.AddFace({head[0], head[3], head[2], head[1]}, color);
    return box;
}

MeshData Gable(Vector3 size, Color color, Color wall) {
    const float x = size.x / 2, z = size.z / 2, h = size.y;
    const Vector3 ridge[] = {{-x, h, 0}, {x, h, 0}};
    MeshData roof;
    roof.AddFace({{-x, 0, -z}, ridge[0], ridge[1], {x, 0, -z}}, color);
    roof.AddFace({{x, 0, z}, ridge[1], ridge[0], {-x, 0, z}}, color);
    roof.AddFace({{x, 0, -z}, ridge[1], {x, 0, z}}, wall);
    roof.AddFace({{-x, 0, z}, ridge[0], {-x, 0, -z}}, wall);
    return roof;
}

MeshData Lathe(std::initializer_list<Ring> rings, int corners, float unrest) {
    const auto corner = [&](size_t ring, int i) {
        const Ring& r = rings.begin()[ring];
        const float angle = Radians(360) * float(i % corners) / float(corners);
        const float shift = unrest * std::sin(float(i % corners) * 2.4f + float(ring) * 1.7f);
        const float radius = r.radius * (1 + shift);
        return Vector3{radius * std::sin(angle), r.height * (1 + shift / 3), radius * std::cos(angle)};
    };
    MeshData body;
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        for (int i = 0; i < corners; ++i) {
            const Color color = rings.begin()[ring].color;
            if (rings.begin()[ring + 1].radius == 0) {
                body.AddFace({corner(ring, i), corner(ring + 1, 0), corner(ring, i + 1)}, color);
            } else if (rings.begin()[ring].radius == 0) {
                body.AddFace({corner(ring, 0), corner(ring + 1, i), corner(ring + 1, i + 1)}, color);
            } else {
                body.AddFace({corner(ring, i), corner(ring + 1, i), corner(ring + 1, i + 1)}, color);
                body.AddFace({corner(ring, i), corner(ring + 1, i + 1), corner(ring, i + 1)}, color);
            }
        }
    }
    return body;
}
