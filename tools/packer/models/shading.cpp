#include "packer/models/shading.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float ShadowReach = 0.6f;             // Only faces within this distance darken a corner.
constexpr Color Shadow = {0.52f, 0.44f, 0.5f};  // What remains of a colour in full shadow.
constexpr float GroundDarkness = 0.45f;         // Low, because the ground reflects much light.
constexpr float LowestCamera = 20;              // In degrees above the horizon.

Vector3 NormalOf(const PaintedFace& face) {
    return Normalized(Cross(face.corners[1] - face.corners[0], face.corners[2] - face.corners[0]));
}

Vector3 MiddleOf(const PaintedFace& face) {
    Vector3 sum;
    for (const Vector3 corner : face.corners) sum += corner;
    return sum / float(face.corners.size());
}

// Directions that are evenly spread over the sphere.
std::vector<Vector3> Directions(int count) {
    std::vector<Vector3> directions;
    for (int i = 0; i < count; ++i) {
        const float height = 1 - 2 * (float(i) + 0.5f) / float(count);
        const float width = std::sqrt(1 - height * height), angle = 2.39996f * float(i);
        directions.push_back({width * std::cos(angle), height, width * std::sin(angle)});
    }
    return directions;
}

// The faces that block rays.
class Obstacles {
public:
    explicit Obstacles(std::span<const PaintedFace> faces) {
        for (const PaintedFace& face : faces) {
            for (size_t i = 2; i < face.corners.size(); ++i) {
                const Vector3 a = face.corners[0], b = face.corners[i - 1], c = face.corners[i];
                const Vector3 middle = (a + b + c) / 3;
                const float reach = std::max({Distance(middle, a), Distance(middle, b), Distance(middle, c)});
                _triangles.push_back({a, b - a, c - a, middle, reach * reach});
            }
        }
    }

    // The triangles that a ray can meet within `reach` of a point.
    Obstacles Around(Vector3 point, float reach) const {
        Obstacles near({});
        for (const Triangle& triangle : _triangles) {
            if (Distance(triangle.middle, point) < reach + std::sqrt(triangle.reachSquared))
                near._triangles.push_back(triangle);
        }
        return near;
    }

    // The distance to the first face that the ray hits, or infinity.
    float Hit(Vector3 from, Vector3 direction) const {
        float nearest = Missed;
        for (const Triangle& triangle : _triangles) nearest = std::min(nearest, triangle.Hit(from, direction));
        return nearest;
    }

    // Whether the ray hits any face. Tries the last one first, because similar rays mostly hit the same face.
    bool Block(Vector3 from, Vector3 direction) const {
        const auto isHit = [&](const Triangle& triangle) { return triangle.Hit(from, direction) < Missed; };
        if (_lastHit < _triangles.size() && isHit(_triangles[_lastHit])) return true;
        const auto hit = std::ranges::find_if(_triangles, isHit);
        if (hit == _triangles.end()) return false;
        _lastHit = size_t(hit - _triangles.begin());
        return true;
    }

private:
    static constexpr float Missed = std::numeric_limits<float>::infinity();

    struct Triangle {
        Vector3 corner, sideB, sideC, middle;
        float reachSquared;

        float Hit(Vector3 from, Vector3 direction) const {
            const Vector3 toMiddle = middle - from;
            const float along = Dot(toMiddle, direction);
            if (Dot(toMiddle, toMiddle) - along * along > reachSquared) return Missed;
            const Vector3 across = Cross(direction, sideC);
            const float volume = Dot(sideB, across);
            if (std::abs(volume) < 1e-9f) return Missed;
            const Vector3 away = from - corner;
            const float b = Dot(away, across) / volume;
            if (b < 0 || b > 1) return Missed;
            const Vector3 other = Cross(away, sideB);
            const float c = Dot(direction, other) / volume;
            if (c < 0 || b + c > 1) return Missed;
            const float far = Dot(sideC, other) / volume;
            return far > 0.001f ? far : Missed;
        }
    };
    std::vector<Triangle> _triangles;
    mutable size_t _lastHit = 0;
};

// Whether a camera at LowestCamera or above can see the face.
bool IsSeen(const PaintedFace& face, const Obstacles& obstacles) {
    static const std::vector<Vector3> Views = Directions(72);
    const Vector3 normal = NormalOf(face), middle = MiddleOf(face);
    std::vector<Vector3> points = {middle};
    for (size_t i = 0; i < face.corners.size(); ++i) {
        const Vector3 corner = face.corners[i], next = face.corners[(i + 1) % face.corners.size()];
        // Most points are near the edges, because often only a narrow strip there is visible.
        for (const Vector3 point : {corner, (corner + next) / 2}) {
            points.push_back(point + Normalized(middle - point) * 0.01f);
            for (const float part : {0.05f, 0.1f, 0.2f, 0.35f, 0.55f, 0.75f})
                points.push_back(Lerp(point, middle, part));
        }
    }
    for (const Vector3 point : points) {
        for (const Vector3 view : Views) {
            if (view.y < std::sin(Radians(LowestCamera)) || Dot(view, normal) < 0.02f) continue;
            if (!obstacles.Block(point + normal * 0.002f, view)) return true;
        }
    }
    return false;
}

// The share of the ambient light that reaches a point, from 0 to 1.
float Openness(Vector3 point, Vector3 normal, const Obstacles& obstacles) {
    static const std::vector<Vector3> Rays = Directions(72);
    float light = 0, all = 0;
    for (const Vector3 ray : Rays) {
        const float weight = Dot(ray, normal);
        if (weight <= 0.05f) continue;
        const auto darkness = [](float distance) {
            const float near = 1 - std::min(distance / ShadowReach, 1.0f);
            return near * near;
        };
        float dark = darkness(obstacles.Hit(point, ray));
        if (ray.y < 0 && point.y > 0) dark = std::max(dark, GroundDarkness * darkness(point.y / -ray.y));
        light += weight * (1 - dark);
        all += weight;
    }
    return light / all;
}

Color Multiplied(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a}; }

// The normal of the smoothed shape at a corner. On a sheet of cloth, it points up.
Vector3 RoundNormal(std::span<const PaintedFace> faces, const PaintedFace& face, Vector3 corner) {
    Vector3 sum;
    for (const PaintedFace& other : faces) {
        if (other.shape != face.shape) continue;
        const bool meets = std::ranges::any_of(other.corners, [&](Vector3 c) { return Distance(c, corner) < 0.001f; });
        if (meets) sum += NormalOf(other);
    }
    return Length(sum) > 0.01f ? Normalized(sum) : Vector3{0, 1, 0};
}

// A random brightness near 1, so that the faces of a wall or a roof differ slightly.
float Unevenness(const PaintedFace& face) {
    const Vector3 middle = MiddleOf(face);
    const float wave = std::sin(middle.x * 12.9898f + middle.y * 78.233f + middle.z * 37.719f) * 43758.547f;
    return 1 + 0.05f * (wave - std::floor(wave) - 0.5f);
}

}  // namespace

MeshData Shade(std::span<const PaintedFace> faces, std::span<const PaintedFace> solid) {
    const Obstacles own(faces), obstacles(solid);
    MeshData mesh;
    for (const PaintedFace& face : faces) {
        if (!IsSeen(face, own)) continue;
        const Vector3 flat = NormalOf(face), middle = MiddleOf(face);
        const float tone = Unevenness(face);
        float width = 0;
        for (const Vector3 corner : face.corners) width = std::max(width, Distance(corner, middle));
        const Obstacles near = obstacles.Around(middle, width + ShadowReach);
        const uint32_t first = uint32_t(mesh.vertices.size());
        for (size_t i = 0; i < face.corners.size(); ++i) {
            const Vector3 corner = face.corners[i];
            const Vector3 normal =
                face.soft > 0 ? Normalized(Lerp(flat, RoundNormal(faces, face, corner), face.soft)) : flat;
            // Measured slightly inside the face, because its edges touch the neighbouring faces.
            const float open = Openness(Lerp(corner, middle, 0.15f) + flat * 0.004f, normal, near);
            const Color color = Multiplied(face.colors[i], Lerp(Shadow, Color{tone, tone, tone}, open));
            mesh.vertices.push_back({corner, normal, color, {face.glow, face.sway * corner.y}});
        }
        for (uint32_t i = 2; i < face.corners.size(); ++i)
            mesh.indices.insert(mesh.indices.end(), {first, first + i - 1, first + i});
    }
    return mesh;
}
