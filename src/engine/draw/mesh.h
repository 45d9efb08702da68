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

struct MeshData {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;  // Three for each triangle, clockwise when seen from the front.

    // Adds a flat face of three or more corners, clockwise. The first corner shows the texture's lower left.
    void AddFace(std::initializer_list<Vector3> corners, Color color = {});

    void Append(const MeshData& part, const Matrix4& place = {});

    // Makes each normal the average of the vertex's triangles.
    void RecalculateNormals();
};

// A shape that can be drawn. Its data stays readable.
class Mesh {
public:
    Mesh() = default;
    explicit Mesh(MeshData data) { Replace(std::move(data)); }

    // A triangle that covers the whole screen, for shaders that use its positions unchanged.
    static Mesh WholePicture();

    void Replace(MeshData data);
    const MeshData& Data() const { return _data; }

    const Bounds& Extent() const { return _extent; }

    const Mesh& Shadow() const { return _shadow ? *_shadow : *this; }
    void SetShadow(MeshData shape) { _shadow = std::make_shared<const Mesh>(std::move(shape)); }

    // The mesh that is drawn from afar.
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

// A new mesh with the same triangles, but without the simpler shapes for shadows and distance.
inline Mesh Clone(const Mesh& mesh) { return Mesh(mesh.Data()); }

}  // namespace Miscs

// Makes a ribbon along the points, for materials with the shader "line" or "trail".
MeshData LineAlong(std::span<const Vector3> points, bool closed = false, Color color = {});
