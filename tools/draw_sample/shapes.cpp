#include "shapes.h"

MeshData Block(Vector3 size, Color color, float top) {
    const auto corner = [&](float x, float y, float z) {
        const float narrowed = y > 0 ? top / 2 : 0.5f;
        return Vector3{x * size.x * narrowed, y * size.y, z * size.z * narrowed};
    };
    MeshData block;
    block.AddFace({corner(-1, 0, -1), corner(-1, 1, -1), corner(1, 1, -1), corner(1, 0, -1)}, color);
    block.AddFace({corner(1, 0, -1), corner(1, 1, -1), corner(1, 1, 1), corner(1, 0, 1)}, color);
    block.AddFace({corner(1, 0, 1), corner(1, 1, 1), corner(-1, 1, 1), corner(-1, 0, 1)}, color);
    block.AddFace({corner(-1, 0, 1), corner(-1, 1, 1), corner(-1, 1, -1), corner(-1, 0, -1)}, color);
    block.AddFace({corner(-1, 1, -1), corner(-1, 1, 1), corner(1, 1, 1), corner(1, 1, -1)}, color);
    return block;
}

MeshData Roof(Vector3 size, Color color, Color gable) {
    const float x = size.x / 2, z = size.z / 2;
    const Vector3 left = {-x, size.y, 0}, right = {x, size.y, 0};
    MeshData roof;
    roof.AddFace({{-x, 0, -z}, left, right, {x, 0, -z}}, color);
    roof.AddFace({{x, 0, z}, right, left, {-x, 0, z}}, color);
    roof.AddFace({{x, 0, -z}, right, {x, 0, z}}, gable);
    roof.AddFace({{-x, 0, z}, left, {-x, 0, -z}}, gable);
    return roof;
}

MeshData Turned(std::initializer_list<Ring> rings, int corners, float unevenness) {
    const auto corner = [&](const Ring& ring, int i) {
        const float angle = Radians(360.0f * float(i % corners) / float(corners));
        const float radius = ring.radius * (1 + unevenness * std::sin(float(i % corners) * 2.4f + ring.height * 5));
        return Vector3{radius * std::sin(angle), ring.height, radius * std::cos(angle)};
    };
    MeshData body;
    for (const Ring* ring = rings.begin(); ring + 1 != rings.end(); ++ring) {
        for (int i = 0; i < corners; ++i) {
            const Vector3 low = corner(ring[0], i), lowNext = corner(ring[0], i + 1);
            const Vector3 high = corner(ring[1], i), highNext = corner(ring[1], i + 1);
            if (ring[1].radius > 0) body.AddFace({low, highNext, high}, ring->color);
            if (ring[0].radius > 0) body.AddFace({low, lowNext, highNext}, ring->color);
        }
    }
    return body;
}
