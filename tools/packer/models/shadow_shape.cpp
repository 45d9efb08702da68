#include "packer/models/shadow_shape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "packer/models/skinned_mesh.h"

namespace {

constexpr float Grain = 0.12f;       // In tiles. Corners in the same cell of this size are merged.
constexpr float LeastRise = 0.15f;   // Anything flatter than this casts no visible shadow.
constexpr float LeastArea = 0.012f;  // In square tiles. Triangles that never add this much shadow are left out.
constexpr float CellSize = 0.03f;

// Heights of the sun in degrees, and the number of directions tried at each height.
constexpr float SunHeights[] = {40, 55};
constexpr int SunSides = 8;

using Triangle = std::array<Vector3, 3>;  // Clockwise from the visible side.

Vector3 Facing(const Triangle& triangle) { return Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]); }

// The shadow on the ground for one position of the sun. It is a grid of small cells.
class GroundShadow {
public:
    GroundShadow(Vector3 toSun, const Bounds& extent) : _toSun(toSun), _ground(std::min(extent.low.y, 0.0f)) {
        Bounds covered = extent;
        for (const Vector3 corner : {extent.low, extent.high}) {
            for (const float y : {extent.low.y, extent.high.y}) covered.Include(OnGround({corner.x, y, corner.z}));
        }
        _low = covered.low;
        _width = CellOf(covered.Size().x) + 2;
        _heights.resize(size_t(_width * (CellOf(covered.Size().z) + 2)));
    }

    // The area of ground that the triangle shades, in square tiles. Ground that is already in shadow only counts if
    // this triangle is clearly higher than those that shade it.
    float Gain(const Triangle& triangle) const {
        int cells = 0;
        const float steepness = Dot(Normalized(Facing(triangle)), _toSun);  // From 0, for grazing light, to 1.
        Cover(triangle, [&](size_t cell, float height) {
            cells += (_heights[cell] > 0 ? (height - _heights[cell]) * steepness : height) > LeastRise;
        });
        return float(cells) * CellSize * CellSize;
    }

    void Add(const Triangle& triangle) {
        Cover(triangle, [&](size_t cell, float height) { _heights[cell] = std::max(_heights[cell], height); });
    }

private:
    static int CellOf(float length) { return int(length / CellSize); }

    // Where the shadow of a point falls. The result's y is the height of the point above the ground.
    Vector3 OnGround(Vector3 point) const {
        const float height = point.y - _ground;
        const Vector3 fallen = point - _toSun * (height / _toSun.y);
        return {fallen.x, height, fallen.z};
    }

    // Calls visit(cell, height) for each cell that the triangle shades.
    void Cover(const Triangle& triangle, auto&& visit) const {
        if (Dot(Facing(triangle), _toSun) <= 0) return;
        const Vector3 a = OnGround(triangle[0]), b = OnGround(triangle[1]), c = OnGround(triangle[2]);
        Bounds box;
        for (const Vector3 corner : {a, b, c}) box.Include(corner - _low);
        for (int z = CellOf(box.low.z); z <= CellOf(box.high.z); ++z) {
            for (int x = CellOf(box.low.x); x <= CellOf(box.high.x); ++x) {
                const Vector3 at = _low + Vector3{float(x) + 0.5f, 0, float(z) + 0.5f} * CellSize;
                const Vector3 shares = {Facing({at, b, c}).y, Facing({a, at, c}).y, Facing({a, b, at}).y};
                const float whole = shares.x + shares.y + shares.z;
                if (std::min({shares.x, shares.y, shares.z}) < 0 || whole <= 0) continue;
                visit(size_t(x + z * _width), Dot(shares, Vector3{a.y, b.y, c.y}) / whole);
            }
        }
    }

    Vector3 _toSun;
    float _ground;  // Below 0 for models that are built around their centre, such as the cube of a scaffold.
    Vector3 _low;
    int _width;
    std::vector<float> _heights;  // For each cell, the height of the highest triangle that shades it.
};

std::vector<GroundShadow> ShadowsOfAllSuns(const Bounds& extent) {
    std::vector<GroundShadow> shadows;
    for (const float height : SunHeights) {
        for (int side = 0; side < SunSides; ++side) {
            const Quaternion sun = Quaternion::FromEuler({height, height + 360.0f * float(side) / SunSides, 0});
            shadows.emplace_back(sun * Vector3{0, 0, -1}, extent);
        }
    }
    return shadows;
}

Triangle TriangleAt(const MeshData& mesh, size_t first) {
    const auto corner = [&](size_t i) { return mesh.vertices[mesh.indices[first + i]].position; };
    return {corner(0), corner(1), corner(2)};
}

// The index at which each triangle begins, largest triangle first.
std::vector<size_t> BySize(const MeshData& mesh) {
    std::vector<size_t> firsts;
    for (size_t first = 0; first < mesh.indices.size(); first += 3) firsts.push_back(first);
    const auto size = [&](size_t first) { return Length(Facing(TriangleAt(mesh, first))); };
    std::ranges::stable_sort(firsts, std::greater(), size);
    return firsts;
}

MeshData WithoutUnusedCorners(const MeshData& mesh) {
    MeshData used;
    std::map<uint32_t, uint32_t> newIndices;
    for (const uint32_t index : mesh.indices) {
        const auto [entry, isNew] = newIndices.try_emplace(index, uint32_t(used.vertices.size()));
        if (isNew) used.vertices.push_back(mesh.vertices[index]);
        used.indices.push_back(entry->second);
    }
    return used;
}

// Whether the wind moves more than half of the vertices.
bool IsPlant(const MeshData& mesh) {
    const auto sways = [](const Vertex& vertex) { return vertex.uv.y > 0; };
    return 2 * std::ranges::count_if(mesh.vertices, sways) > std::ssize(mesh.vertices);
}

// Keeps the given share of the plant's triangles, and smooths the edges between them.
MeshData Simplified(const MeshData& plant, float trianglesKept, float colorTolerance) {
    SkinnedMesh triangles;
    for (size_t i = 0; i < plant.indices.size(); i += 3) {
        const auto corner = [&](size_t next) { return SkinnedVertex{plant.vertices[plant.indices[i + next]], 0}; };
        triangles.push_back({corner(0), corner(1), corner(2)});
    }
    const auto [vertices, indices] = MeshSimplifier::ToMesh(
        MeshSimplifier::Smoothed(MeshSimplifier::Simplify(triangles, trianglesKept)), colorTolerance);
    return {{vertices.begin(), vertices.end()}, indices};
}

}  // namespace

MeshData WithoutDetails(const MeshData& mesh) {
    std::map<std::array<long, 3>, uint32_t> firstInCell;
    const auto joined = [&](size_t i) {
        const auto [x, y, z] = mesh.vertices[mesh.indices[i]].position / Grain;
        return firstInCell.try_emplace({std::lround(x), std::lround(y), std::lround(z)}, mesh.indices[i]).first->second;
    };
    MeshData coarse = {mesh.vertices, {}};
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const uint32_t a = joined(i), b = joined(i + 1), c = joined(i + 2);
        if (a != b && b != c && c != a) coarse.indices.insert(coarse.indices.end(), {a, b, c});
    }
    return WithoutUnusedCorners(coarse);
}

MeshData ShadowShapeOf(const MeshData& mesh) {
    // Simplifies trees: they are numerous, and the corners of their crowns do not show in a shadow.
    const Mesh coarse(WithoutDetails(IsPlant(mesh) ? Simplified(mesh, 0.4f, 1) : mesh));
    const auto& [vertices, indices] = coarse.Data();
    if (indices.empty()) return {};

    std::vector<GroundShadow> shadows = ShadowsOfAllSuns(coarse.Extent());
    MeshData shape = {vertices, {}};
    for (const size_t first : BySize(coarse.Data())) {
        const Triangle triangle = TriangleAt(coarse.Data(), first);
        if (std::ranges::none_of(shadows, [&](const auto& shadow) { return shadow.Gain(triangle) >= LeastArea; }))
            continue;
        for (GroundShadow& shadow : shadows) shadow.Add(triangle);
        shape.indices.insert(shape.indices.end(), {indices[first], indices[first + 1], indices[first + 2]});
    }
    return WithoutUnusedCorners(shape);
}

// Keeps all triangles of a plant, but smooths the edges between them, so that they can share vertices. Other meshes
// need no far shape.
MeshData FarShapeOf(const MeshData& mesh) {
    constexpr size_t LeastTriangles = 30;  // Flags and flowers have fewer. They need no far shape.
    return IsPlant(mesh) && mesh.indices.size() >= 3 * LeastTriangles ? Simplified(mesh, 1, 0.1f) : MeshData();
}
