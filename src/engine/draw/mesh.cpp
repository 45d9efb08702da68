/*
 * Builds triangle lists in MeshData, whose indices count from the start of its own vertex list, so
 * AddFace and Append shift new indices by the number of vertices already there. A finished
 * MeshData is moved into a Mesh, which derives its extent from the positions.
 */
#include "engine/draw/mesh.h"

// Needs at least three corners, because the normal comes from the first three. Corners are not
// shared with other faces, which keeps the edges between faces sharp.
void MeshData::AddFace(std::initializer_list<Vector3> corners, Color color) {
    constexpr Vector2 OnTexture[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    const Vector3* corner = corners.begin();
    const Vector3 normal = Normalized(Cross(corner[1] - corner[0], corner[2] - corner[0]));
    const uint32_t first = uint32_t(vertices.size());
    for (uint32_t i = 0; i < corners.size(); ++i) vertices.push_back({corner[i], normal, color, OnTexture[i % 4]});
    // A fan around the first corner: four corners give the triangles 0, 1, 2 and 0, 2, 3.
    for (uint32_t i = 2; i < corners.size(); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
}

void MeshData::Append(const MeshData& part, const Matrix4& place) {
    // Keeps normals perpendicular to a face that is scaled unevenly.
    const Vector3 right = place.Direction({1, 0, 0}), up = place.Direction({0, 1, 0}),
                  forward = place.Direction({0, 0, 1});
    // If x is stretched by 2, these are (1, 0, 0), (0, 2, 0) and (0, 0, 2), so a normal along (1,
    // 1, 0) turns to (1, 2, 0).
    const Vector3 alongX = Cross(up, forward), alongY = Cross(forward, right), alongZ = Cross(right, up);

    const uint32_t first = uint32_t(vertices.size());
    for (Vertex vertex : part.vertices) {
        const Vector3 normal = vertex.normal;
        vertex.normal = Normalized(alongX * normal.x + alongY * normal.y + alongZ * normal.z);
        vertex.position = place.Point(vertex.position);
        vertices.push_back(vertex);
    }
    for (const uint32_t index : part.indices) indices.push_back(first + index);
}

void MeshData::RecalculateNormals() {
    for (Vertex& vertex : vertices) vertex.normal = {};
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        Vertex& a = vertices[indices[i]];
        Vertex& b = vertices[indices[i + 1]];
        Vertex& c = vertices[indices[i + 2]];
        const Vector3 facing = Cross(b.position - a.position, c.position - a.position);
        for (Vertex* vertex : {&a, &b, &c}) vertex->normal += facing;  // Large triangles weigh more.
    }
    for (Vertex& vertex : vertices) vertex.normal = Normalized(vertex.normal);
}

void Mesh::Replace(MeshData data) {
    _data = std::move(data);
    // The GPU copy and the simpler shapes belong to the old data. Call SetShadow and SetFar again
    // after replacing it.
    _onGpu.reset();
    _shadow.reset();
    _far.reset();
    _extent = {};
    for (const Vertex& vertex : _data.vertices) _extent.Include(vertex.position);
}

MeshData LineAlong(std::span<const Vector3> points, bool closed, Color color) {
    MeshData line;
    const size_t count = points.size();
    if (count < 2) return line;
    float length = 0;
    // A closed line visits its first point twice, so that the end of the ribbon has its own
    // vertices with the full length. A closed unit square gets the lengths 0 to 4.
    for (size_t i = 0; i < count + closed; ++i) {
        const Vector3 here = points[i % count];
        const Vector3 before = i > 0 ? points[i - 1] : closed ? points[count - 1] : here;
        if (i > 0 && here == before) continue;  // A repeated point has no direction.
        const Vector3 after = i + 1 < count || closed ? points[(i + 1) % count] : here;
        if (i > 0) length += Distance(before, here);
        const Vector3 along = Normalized(after - before);
        // Both vertices lie on the point itself and differ only in uv.y. The normal holds the
        // line's direction.
        line.vertices.push_back({here, along, color, {length, -1}});
        line.vertices.push_back({here, along, color, {length, 1}});
    }
    for (uint32_t i = 0; i + 3 < line.vertices.size(); i += 2) {
        line.indices.insert(line.indices.end(), {i, i + 2, i + 1, i + 1, i + 2, i + 3});
    }
    return line;
}

Mesh Mesh::WholePicture() {
    MeshData data;
    // The screen spans -1 to 1, so it shows just the uv range from 0 to 1.
    data.vertices = {{{-1, -1, 0}, {}, {}, {0, 0}}, {{-1, 3, 0}, {}, {}, {0, 2}}, {{3, -1, 0}, {}, {}, {2, 0}}};
    data.indices = {0, 1, 2};
    return Mesh(std::move(data));
}
