#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/bounds.h"
#include "engine/draw/gpu_copy.h"
#include "engine/math/color.h"
#include "engine/math/matrix.h"

struct Vertex {
    Vector3 position;
    Vector3 normal = {0, 1, 0};
    Color color;
    Vector2 uv;
};

// The triangles of a shape: plain data that code builds, reads and combines.
struct MeshData {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;  // Three a triangle, clockwise seen from the front.

    // A face with corners of its own, so that it looks flat: three or more points of a plane, clockwise. On one with
    // four corners the whole texture lies, its lower left at the first.
    void AddFace(std::initializer_list<Vector3> corners, Color color = {});

    void Append(const MeshData& part, const Matrix4& place = {});

    // Smooth normals: the average of each vertex's triangles.
    void RecalculateNormals();
};

// A shape that can be drawn. Its data stay readable; a new shape shows from the next frame on.
class Mesh {
public:
    Mesh() = default;
    explicit Mesh(MeshData data) { Replace(std::move(data)); }

    // A full-screen triangle, for shaders that take its corners as they are.
    static Mesh WholePicture();

    void Replace(MeshData data);
    const MeshData& Data() const { return _data; }

    const Bounds& Extent() const { return _extent; }

    // What throws its shadow: itself, unless it was given a shape with fewer triangles for that.
    const Mesh& Shadow() const { return _shadow ? *_shadow : *this; }
    void SetShadow(MeshData shape) { _shadow = std::make_shared<const Mesh>(std::move(shape)); }

    // What is drawn from afar: itself, unless it was given a shape with fewer triangles for that.
    const Mesh& Far() const { return _far ? *_far : *this; }
    void SetFar(MeshData shape) { _far = std::make_shared<const Mesh>(std::move(shape)); }

private:
    friend class Gpu;

    MeshData _data;
    Bounds _extent;
    std::shared_ptr<const Mesh> _shadow, _far;
    mutable std::shared_ptr<GpuCopy> _onGpu;
};

namespace Miscs {

// A mesh of its own with the same triangles: nothing on the GPU is shared, and it throws its own shadow.
inline Mesh Clone(const Mesh& mesh) { return Mesh(mesh.Data()); }

}  // namespace Miscs

// A band along the points, for materials with the shader "line", which turns it to the camera and gives it its width.
// Along the band the texture runs once a unit of length.
MeshData LineAlong(std::span<const Vector3> points, bool closed = false, Color color = {});
