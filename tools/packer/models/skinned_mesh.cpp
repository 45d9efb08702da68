/*
 * Bakes the parts of a model into one list of triangles and derives coarser versions of it.
 * Combine puts each part into its rest pose and notes its bone; the simplifier can then collapse
 * edges, average normals, build a lump or turn the list into vertices and indices. Triangles hold
 * copies of their corners, so Meet decides which copies count as one corner. Averaging normals
 * before indexing lets more corners merge.
 */
#include "packer/models/skinned_mesh.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>

namespace {

// The limit applies to the squared distance, so this is true below a distance of 0.00001.
bool Coincide(Vector3 a, Vector3 b) { return Dot(a - b, a - b) < 1e-10f; }
// Corners of different bones never meet, even in the same place, because they part when the bones
// move.
bool Meet(const SkinnedVertex& a, const SkinnedVertex& b) {
    return a.bone == b.bone && Coincide(a.position, b.position);
}

bool IsCollapsed(const SkinnedTriangle& t) { return Meet(t[0], t[1]) || Meet(t[1], t[2]) || Meet(t[2], t[0]); }

float Perimeter(const SkinnedTriangle& t) {
    return Distance(t[0].position, t[1].position) + Distance(t[1].position, t[2].position) +
           Distance(t[2].position, t[0].position);
}

// The normal; its length is twice the triangle's area.
Vector3 AreaNormal(const SkinnedTriangle& t) {
    return Cross(t[1].position - t[0].position, t[2].position - t[0].position);
}

// Returns copies, because Simplify changes and erases triangles while it still compares corners
// with both ends.
std::pair<SkinnedVertex, SkinnedVertex> ShortestEdge(const SkinnedTriangle& t) {
    const auto length = [&](int i) { return Distance(t[i].position, t[(i + 1) % 3].position); };
    const int first = std::ranges::min({0, 1, 2}, {}, length);
    return {t[first], t[(first + 1) % 3]};
}

// Passes twice the triangle's area as a weight, so that in sums large faces count for more than
// finely divided ones.
void ForEachSkinnedCorner(const SkinnedMesh& mesh, auto visit) {
    for (const SkinnedTriangle& triangle : mesh) {
        for (const SkinnedVertex& corner : triangle) visit(corner, Length(AreaNormal(triangle)));
    }
}

// An ellipsoid of about the same size and proportions as the mesh.
struct BodyShape {
    // The first pass finds the mean position and the bone with the largest surface, the second the
    // spread around that mean. The mesh needs at least one triangle with an area, because the sums
    // are divided by the total.
    explicit BodyShape(const SkinnedMesh& mesh) {
        float whole = 0;
        std::map<int, float> areaOfBone;
        ForEachSkinnedCorner(mesh, [&](const SkinnedVertex& corner, float area) {
            middle += corner.position * area;
            areaOfBone[corner.bone] += area;
            whole += area;
        });
        middle = middle / whole;
        bone = std::ranges::max_element(areaOfBone, {}, [](const auto& entry) { return entry.second; })->first;
        Vector3 variance;
        ForEachSkinnedCorner(mesh, [&](const SkinnedVertex& corner, float area) {
            const auto [x, y, z] = corner.position - middle;
            variance += Vector3{x * x, y * y, z * z} * (area / whole);
        });
        // On a sphere of radius 1, the surface deviates by about 0.58 along each axis, so the
        // factor gives a radius of about 1.04.
        radii = Vector3{std::sqrt(variance.x), std::sqrt(variance.y), std::sqrt(variance.z)} * 1.8f;
    }

    Vector3 middle, radii;
    int bone = 0;
};

// The mean colour of the surface towards `direction`, or the team's colour if there is much of it.
Color ColorTowards(const SkinnedMesh& mesh, Vector3 middle, Vector3 direction) {
    Vector4 own;
    float ownWeight = 1e-9f, teamWeight = 0;
    ForEachSkinnedCorner(mesh, [&](const SkinnedVertex& corner, float area) {
        // A corner straight ahead weighs e^3, about 20 times its area, and one on the opposite
        // side only about 0.05 times.
        const float weight = area * std::exp(3 * Dot(Normalized(corner.position - middle), direction));
        const auto [r, g, b, a] = corner.color;
        (a < 0 ? teamWeight : ownWeight) += weight;
        if (a >= 0) own = own + Vector4{r, g, b, a} * weight;
    });
    // True if the team's colour has more than a quarter of the whole weight: 2 against 5 is
    // enough, as 6 > 5.
    if (3 * teamWeight > ownWeight) return {0.9f, 0.9f, 0.9f, -1};
    own = own / ownWeight;
    return {own.x, own.y, own.z, own.w};
}

// The mean colour. If one corner has the team's colour, the result has it, too.
Color MeanColor(const SkinnedTriangle& t) {
    const Color &a = t[0].color, &b = t[1].color, &c = t[2].color;
    return {(a.r + b.r + c.r) / 3, (a.g + b.g + c.g) / 3, (a.b + b.b + c.b) / 3, std::min({a.a, b.a, c.a})};
}

// The mesh seen from one side, in few pixels.
class SmallPicture {
public:
    // Projects without perspective, and `radius` fills half the picture: with a radius of 2, one
    // unit covers 8 pixels and `middle` lands at 16, 16.
    void Draw(const SkinnedTriangle& triangle, const Quaternion& view, Vector3 middle, float radius) {
        std::array<Vector3, 3> corners;  // In pixels.
        for (int i = 0; i < 3; ++i)
            corners[i] = view * (triangle[i].position - middle) * (Size / 2 / radius) + Vector3{Size / 2, Size / 2, 0};
        const auto [a, b, c] = corners;
        const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
        if (std::abs(area) < 1e-6f) return;
        for (int y = 0; y < Size; ++y) {
            for (int x = 0; x < Size; ++x) {
                const float px = float(x) + 0.5f, py = float(y) + 0.5f;
                // The shares of corners b and c at the pixel's centre. Dividing by the signed area
                // makes them positive inside for either winding, so triangles seen from behind are
                // drawn, too.
                const float ofB = ((px - a.x) * (c.y - a.y) - (c.x - a.x) * (py - a.y)) / area;
                const float ofC = ((b.x - a.x) * (py - a.y) - (px - a.x) * (b.y - a.y)) / area;
                Pixel& pixel = _pixels[y * Size + x];
                const float depth = a.z + (b.z - a.z) * ofB + (c.z - a.z) * ofC;
                if (ofB < 0 || ofC < 0 || ofB + ofC > 1 || depth >= pixel.depth) continue;
                pixel = {depth, MeanColor(triangle)};
            }
        }
    }

    // Skips parts in the team's colour.
    void AddColors(std::vector<Vector3>& colors) const {
        for (const Pixel& pixel : _pixels) {
            if (pixel.depth < Far && pixel.color.a >= 0)
                colors.emplace_back(pixel.color.r, pixel.color.g, pixel.color.b);
        }
    }

private:
    static constexpr int Size = 32;
    static constexpr float Far = 1e9f;
    struct Pixel {
        float depth = Far;
        Color color;
    };
    std::array<Pixel, size_t(Size* Size)> _pixels;
};

// The most common colour of the mesh when seen from above. Ignores parts in the team's colour.
Vector3 MainColor(const SkinnedMesh& mesh) {
    constexpr float LooksDown = 45, Alike = 0.3f;
    const BodyShape body(mesh);
    float radius = 0;
    ForEachSkinnedCorner(mesh, [&](const SkinnedVertex& corner, float) {
        radius = std::max(radius, Distance(corner.position, body.middle));
    });
    std::vector<Vector3> seen;
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        SmallPicture picture;
        const Quaternion view = Quaternion::FromEuler({-LooksDown, 0, 0}) * Quaternion::FromEuler({0, yaw, 0});
        for (const SkinnedTriangle& triangle : mesh) picture.Draw(triangle, view, body.middle, radius);
        picture.AddColors(seen);
    }
    Vector3 main;
    int most = 0;
    // Finds the colour with the most others within `Alike` and takes the mean of that group. Four
    // pictures give at most 4096 colours, so this compares up to 16.8 million pairs. If only the
    // team's colour is seen, the result stays black.
    for (const Vector3 color : seen) {
        Vector3 sum;
        int count = 0;
        for (const Vector3 other : seen) {
            if (Distance(color, other) > Alike) continue;
            sum += other;
            ++count;
        }
        if (count > most) main = sum / float(most = count);
    }
    return main;
}

float Brightness(Color color) { return 0.3f * color.r + 0.6f * color.g + 0.1f * color.b; }

}  // namespace

SkinnedMesh MeshCombiner::Combine(const Model& model) {
    SkinnedMesh mesh;
    const std::vector<Matrix4> places = ModelPose(model).Places();
    for (size_t bone = 0; bone < places.size(); ++bone) {
        const MeshData& part = model.parts[bone].mesh.Data();
        for (size_t i = 0; i < part.indices.size(); ++i) {
            if (i % 3 == 0) mesh.emplace_back();
            Vertex vertex = part.vertices[part.indices[i]];
            vertex.position = places[bone].Point(vertex.position);
            vertex.normal = places[bone].Direction(vertex.normal);
            vertex.color.a = vertex.uv.x;
            mesh.back()[i % 3] = {vertex, int(bone)};
        }
    }
    return mesh;
}

// Moves both ends of a collapsed edge to its middle, because moving only one would make the figure lopsided.
SkinnedMesh MeshSimplifier::Simplify(SkinnedMesh mesh, float quality) {
    // Counts the triangles before collapsed ones are erased, and rounds down: 301 triangles at 0.5
    // leave at most 150.
    const auto target = size_t(float(mesh.size()) * quality);
    std::erase_if(mesh, IsCollapsed);
    // Relies on the corners of a triangle sharing a bone, as they do after Combine: then the moved
    // ends meet, and each pass erases at least the chosen triangle.
    while (mesh.size() > target) {
        const auto [from, to] = ShortestEdge(*std::ranges::min_element(mesh, {}, Perimeter));
        for (SkinnedTriangle& triangle : mesh) {
            for (SkinnedVertex& corner : triangle) {
                // Moves the copies in neighbouring triangles as well, so that no gap opens.
                // Normals and colours stay as they were.
                if (Meet(corner, from) || Meet(corner, to)) corner.position = (from.position + to.position) / 2;
            }
        }
        std::erase_if(mesh, IsCollapsed);
    }
    return mesh;
}

SkinnedMesh MeshSimplifier::Smoothed(SkinnedMesh mesh) {
    // The sums need an unchanged copy, as normals that are already averaged would distort those of
    // later corners.
    const SkinnedMesh faceted = mesh;
    for (SkinnedTriangle& triangle : mesh) {
        for (SkinnedVertex& corner : triangle) {
            Vector3 sum;
            for (const SkinnedTriangle& other : faceted) {
                for (const SkinnedVertex& near : other) {
                    if (Meet(corner, near)) sum += near.normal;
                }
            }
            // Normals that cancel out, as on both sides of a thin sheet, leave no usable
            // direction, so the corner points up.
            corner.normal = Length(sum) > 0.1f ? Normalized(sum) : Vector3{0, 1, 0};
        }
    }
    return mesh;
}

// Joins two six-sided pyramids at their bases, 12 triangles in all, which hang from a single bone.
SkinnedMesh MeshSimplifier::Lump(const SkinnedMesh& mesh) {
    const BodyShape body(mesh);
    const auto corner = [&](Vector3 way) {
        const Vector3 offset = {way.x * body.radii.x, way.y * body.radii.y, way.z * body.radii.z};
        const Vector3 normal = Normalized(way + Vector3{0, 0.3f, 0});
        return SkinnedVertex{{body.middle + offset, normal, ColorTowards(mesh, body.middle, way), {}}, body.bone};
    };
    constexpr int Sides = 6;
    const auto around = [&](int side) {
        // The remainder makes corner 6 exactly corner 0, which closes the ring.
        return corner(Quaternion::FromEuler({0, 360.0f / Sides * float(side % Sides), 0}) * Vector3{0, 0, 1});
    };
    const SkinnedVertex top = corner({0, 1, 0}), bottom = corner({0, -1, 0});
    SkinnedMesh lump;
    for (int side = 0; side < Sides; ++side) {
        lump.push_back({top, around(side), around(side + 1)});
        lump.push_back({bottom, around(side + 1), around(side)});
    }
    // The lump takes the figure's main colour, so that a horde does not change colour when detailed figures replace the
    // lumps.
    const auto [red, green, blue] = MainColor(mesh);
    // The lower limit avoids a division by 0 if the main colour is black.
    const float brightness = std::max(Brightness({red, green, blue}), 0.01f);
    for (SkinnedTriangle& triangle : lump) {
        for (Color& color : triangle | std::views::transform(&SkinnedVertex::color)) {
            if (color.a < 0) continue;
            // Keeps some of the corner's own light and shade: a brightness of 0.3 against a main
            // one of 0.5 gives 0.6, which is raised to 0.8.
            const float shade = std::clamp(Brightness(color) / brightness, 0.8f, 1.1f);
            color = {std::min(red * shade, 1.0f), std::min(green * shade, 1.0f), std::min(blue * shade, 1.0f), color.a};
        }
    }
    return lump;
}

MeshSimplifier::IndexedMesh MeshSimplifier::ToMesh(const SkinnedMesh& mesh, float colorTolerance) {
    IndexedMesh indexed;
    ForEachSkinnedCorner(mesh, [&](const SkinnedVertex& corner, float) {
        // Takes the first alike vertex, whose colour then stands for all corners merged into it.
        // The alpha is compared as well, so a tolerance below 1 keeps the team's colour apart from
        // the others.
        const auto same = std::ranges::find_if(indexed.vertices, [&](const SkinnedVertex& other) {
            const Color a = corner.color, b = other.color;
            return Meet(corner, other) && Coincide(corner.normal, other.normal) &&
                   std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)}) <=
                       colorTolerance;
        });
        // Must come before push_back, which may invalidate `same`. For a new corner, the distance
        // to the end is already its future index.
        indexed.indices.push_back(uint32_t(same - indexed.vertices.begin()));
        if (same == indexed.vertices.end()) indexed.vertices.push_back(corner);
    });
    return indexed;
}
