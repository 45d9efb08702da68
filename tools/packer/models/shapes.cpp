/*
 * Turns one part recipe into a list of flat, coloured faces. ShapeOf calls a builder for each
 * shape that the recipe holds, and the builders append to one Faces object, whose Add removes
 * doubled corners and drops faces that have shrunk to a line or a point. Builders that know the
 * winding of their corners use Add or AddBand; the others give AddFacing a rough outward
 * direction. Roughening comes last, on the finished list.
 */
#include "packer/models/shapes.h"

#include <algorithm>
#include <cmath>

#include "engine/math/quaternion.h"
#include "packer/cells.h"

namespace {

using Ring = std::vector<Vector3>;  // The corners of a cross-section. Clockwise from above if it is horizontal.

class Faces {
public:
    // Adds a face. Its corners are clockwise from the visible side.
    void Add(std::vector<Vector3> corners, size_t kind, float shade = 1) {
        const auto same = [](Vector3 a, Vector3 b) { return Distance(a, b) < 0.0005f; };
        // A quad with two equal corners becomes a triangle here, so a band that narrows to a
        // point, or the end of a hipped roof, needs no case of its own.
        const auto doubled = std::ranges::unique(corners, same);
        corners.erase(doubled.begin(), doubled.end());
        // The call above compares neighbours in the list only, so the pair that closes the loop
        // needs its own test.
        if (corners.size() > 1 && same(corners.front(), corners.back())) corners.pop_back();
        if (corners.size() >= 3) _faces.push_back({std::move(corners), kind, shade});
    }

    // Adds a face that is visible from the side to which `outward` roughly points.
    void AddFacing(Vector3 outward, std::vector<Vector3> corners, size_t kind, float shade = 1) {
        // The cross product points to the side from which the corners run clockwise. Only the
        // first three corners decide, so there must be at least three.
        if (Dot(Cross(corners[1] - corners[0], corners[2] - corners[0]), outward) < 0) std::ranges::reverse(corners);
        Add(std::move(corners), kind, shade);
    }

    // Adds the faces between two horizontal rings. They are visible from outside if `low` is below `high`.
    void AddBand(const Ring& low, const Ring& high, size_t kind) {
        // Both rings need the same number of corners, with matching corners at equal indices. The
        // last corner joins the first.
        for (size_t i = 0; i < low.size(); ++i) {
            const size_t next = (i + 1) % low.size();
            Add({low[i], low[next], high[next], high[i]}, kind);
        }
    }

    std::vector<Face> Take() { return std::move(_faces); }

private:
    std::vector<Face> _faces;
};

// `x` and `z` are half widths. Side i runs from corner i to the next, so sides 0 to 3 face -x, +z,
// +x and -z, which AddBox and AddRoof rely on.
Ring Rectangle(float x, float y, float z) { return {{-x, y, -z}, {-x, y, z}, {x, y, z}, {x, y, -z}}; }

void AddBox(Faces& faces, const PartRecipe& part) {
    const Vector3 size = *part.box;
    const float x = size.x / 2, z = size.z / 2;
    const float topX = x * part.top.x, topZ = z * part.top.y, bevel = part.bevel;
    const Ring low = Rectangle(x, 0, z);
    // The share of the height that the bevel takes. With a height of 2 and a bevel of 0.5 it is
    // 0.25, so a half width of 1 that tapers to 0.6 is 0.7 where the bevel starts, and the walls
    // stay straight.
    const float bevelled = bevel / std::max(size.y, bevel);
    const Ring high = Rectangle(Lerp(topX, x, bevelled), size.y - bevel, Lerp(topZ, z, bevelled));
    faces.AddBand(low, high, 0);
    const Ring top = bevel > 0 ? Rectangle(topX - bevel, size.y, topZ - bevel) : high;
    if (bevel > 0) faces.AddBand(high, top, 1);
    if (part.peak == 0) {
        faces.Add(top, 1);
        return;
    }
    // The ridge runs along x above the middle of the top. The gables take the walls' colour, the
    // slopes that of the top.
    const Vector3 left = {-topX, size.y + part.peak, 0}, right = {topX, size.y + part.peak, 0};
    faces.Add({top[0], top[1], left}, 0);
    faces.Add({top[2], top[3], right}, 0);
    faces.Add({top[1], top[2], right, left}, 1);
    faces.Add({top[3], top[0], left, right}, 1);
}

// Builds the slopes row by row, from the eaves up to a ridge along x. `rows` must be at least 1,
// because `way` divides by it.
void AddRoof(Faces& faces, const PartRecipe& part) {
    const Vector3 size = *part.roof;
    const bool hipped = part.inset > 0;  // A hipped roof slopes to all four sides.
    const auto course = [&](int row, float lower = 0) {
        const float way = float(row) / float(part.rows);  // From 0 at the eaves to 1 at the ridge.
        // The flare lets the slope sag between its fixed ends: with a height of 4 and a flare of
        // 0.4, the point half-way lies at 4 * (0.5 - 0.4 * 0.25) = 1.6 instead of 2.
        const float height = size.y * (way - part.flare * way * (1 - way));
        return Rectangle(size.x / 2 - part.inset * way, height - lower, size.z / 2 * (1 - way));
    };
    const auto slopes = [&](const Ring& low, const Ring& high, size_t kind, float shade) {
        for (size_t side = hipped ? 0 : 1; side < 4; side += hipped ? 1 : 2) {
            const size_t next = (side + 1) % 4;
            faces.Add({low[side], low[next], high[next], high[side]}, kind, shade);
        }
    };
    for (int row = 0; row < part.rows; ++row) {
        const Ring low = course(row), high = course(row + 1);
        slopes(low, high, 0, row % 2 == 0 ? 1.0f : 0.93f);
        if (hipped) continue;
        // Gable ends show the roof's thickness, so each slope's edge gets a strip down to a copy
        // that lies `thick` lower.
        const Ring lowEdge = course(row, part.thick), highEdge = course(row + 1, part.thick);
        for (size_t corner = 0; corner < 4; ++corner)
            faces.AddFacing({low[corner].x, 0, 0}, {low[corner], high[corner], highEdge[corner], lowEdge[corner]}, 1);
    }
    slopes(course(0, part.thick), course(0), 1, 1);
}

// Turns a profile around the y axis: a point's x is the radius and its y the height. The points
// must go upwards for the bands to be visible from outside.
void AddLathe(Faces& faces, const PartRecipe& part) {
    const auto ring = [&](Vector2 point) {
        Ring corners;
        for (int i = 0; i < part.sides; ++i) {
            const float angle = 2 * Pi * (float(i) + 0.5f) / float(part.sides);  // A flat side faces +z.
            corners.push_back({point.x * std::sin(angle), point.y, point.x * std::cos(angle)});
        }
        return corners;
    };
    // Each band has the colour of its index, and both ends share the next one: three points give
    // bands 0 and 1 and ends 2.
    for (size_t i = 0; i + 1 < part.lathe.size(); ++i) faces.AddBand(ring(part.lathe[i]), ring(part.lathe[i + 1]), i);
    // The ring is clockwise from above, but the bottom is seen from below. An end with radius 0
    // shrinks to a point, which Add drops.
    Ring bottom = ring(part.lathe.front());
    std::ranges::reverse(bottom);
    faces.Add(std::move(bottom), part.lathe.size() - 1);
    faces.Add(ring(part.lathe.back()), part.lathe.size() - 1);
}

void AddBall(Faces& faces, const PartRecipe& part) {
    constexpr float A = 0.525731f, B = 0.850651f;  // The coordinates of an icosahedron's corners.
    constexpr Vector3 Corners[] = {{-A, 0, B}, {A, 0, B},   {-A, 0, -B}, {A, 0, -B}, {0, B, A},  {0, B, -A},
                                   {0, -B, A}, {0, -B, -A}, {B, A, 0},   {-B, A, 0}, {B, -A, 0}, {-B, -A, 0}};
    constexpr int Triangles[][3] = {{0, 4, 1}, {0, 9, 4},  {9, 5, 4},  {4, 5, 8},  {4, 8, 1},  {8, 10, 1}, {8, 3, 10},
                                    {5, 3, 8}, {5, 2, 3},  {2, 7, 3},  {7, 10, 3}, {7, 6, 10}, {7, 11, 6}, {11, 0, 6},
                                    {0, 1, 6}, {6, 1, 10}, {9, 0, 11}, {9, 11, 2}, {9, 2, 5},  {7, 2, 11}};
    const auto add = [&](Vector3 a, Vector3 b, Vector3 c) {
        const auto place = [&](Vector3 corner) { return Scale(*part.ball / 2, corner + Vector3{0, 1, 0}); };
        faces.AddFacing(a + b + c, {place(a), place(b), place(c)}, 0);
    };
    for (const auto& [first, second, third] : Triangles) {
        const Vector3 a = Corners[first], b = Corners[second], c = Corners[third];
        if (!part.fine) {
            add(a, b, c);
            continue;
        }
        // Pushes the middles of the edges out to the sphere, so that four triangles replace each
        // one: 80 faces instead of 20.
        const Vector3 ab = Normalized(a + b), bc = Normalized(b + c), ca = Normalized(c + a);
        add(a, ab, ca);
        add(ab, b, bc);
        add(ca, bc, c);
        add(ab, bc, ca);
    }
}

void AddOutline(Faces& faces, const PartRecipe& part) {
    std::vector<Vector3> front, back;
    for (const Vector2 point : part.outline) {
        front.push_back({point.x, point.y, -part.depth / 2});
        back.push_back({point.x, point.y, part.depth / 2});
    }
    Vector3 middle;
    for (const Vector3 corner : front) middle += corner / float(front.size());
    // The mean of the front corners lies at -depth / 2. Moving it between both planes keeps the
    // outward directions level with the edge faces.
    middle.z = 0;
    for (size_t i = 0; i < front.size(); ++i) {
        const size_t next = (i + 1) % front.size();
        const Vector3 outward = (front[i] + back[next]) / 2 - middle;
        faces.AddFacing(outward, {front[i], front[next], back[next], back[i]}, 1);
    }
    faces.AddFacing({0, 0, -1}, front, 0);
    faces.AddFacing({0, 0, 1}, back, 0);
}

// Makes a separate closed bar with a square cross-section for each pair of neighbouring points.
void AddBeam(Faces& faces, const PartRecipe& part) {
    for (size_t i = 0; i + 1 < part.beam.size(); ++i) {
        const Vector3 from = part.beam[i], to = part.beam[i + 1];
        const Quaternion turn = Quaternion::Look(to - from);
        const float half = part.thick / 2;
        const auto end = [&](Vector3 center) {
            return Ring{center + turn * Vector3{-half, -half, 0}, center + turn * Vector3{-half, half, 0},
                        center + turn * Vector3{half, half, 0}, center + turn * Vector3{half, -half, 0}};
        };
        const Ring first = end(from), last = end(to);
        for (size_t side = 0; side < 4; ++side) {
            const size_t next = (side + 1) % 4;
            const Vector3 outward = (first[side] + first[next]) / 2 - from;
            faces.AddFacing(outward, {first[side], first[next], last[next], last[side]}, 0);
        }
        faces.AddFacing(from - to, first, 1);
        faces.AddFacing(to - from, last, 1);
    }
}

void AddSheet(Faces& faces, const PartRecipe& part) {
    const Vector3 normal = Cross(part.sheet[1] - part.sheet[0], part.sheet[2] - part.sheet[0]);
    faces.AddFacing(normal, part.sheet, 0);
    faces.AddFacing(-normal, part.sheet, 0);
}

// Moves each corner at random, by up to `far` along each axis. Corners at a height of 0 or less only move sideways.
// Faces that share a corner stay joined.
void Roughen(std::vector<Face>& faces, float far) {
    for (Face& face : faces) {
        for (Vector3& corner : face.corners) {
            // The seed comes from the position, rounded to 1/512, and not from the face, so equal
            // corners of different faces stray equally. It is taken before the corner moves.
            const auto stray = [&, seed = std::lround(corner.x * 512) + std::lround(corner.y * 512) * 757 +
                                          std::lround(corner.z * 512) * 1327](int axis) {
                uint32_t hash = uint32_t(seed) * 2654435761u + uint32_t(axis) * 40503u;
                hash = (hash ^ (hash >> 15)) * 2246822519u;
                // Maps the hash to one of 2001 steps from -1 to 1: a remainder of 500 gives -0.5
                // times `far`.
                return far * (float((hash ^ (hash >> 13)) % 2001) / 1000 - 1);
            };
            corner += Vector3{stray(0), corner.y > 0.001f ? stray(1) : 0, stray(2)};
        }
    }
}

template <typename T>
void Expect(const std::vector<T>& points, size_t least, const char* shape) {
    if (points.size() < least) throw CellError(fmt::format("{}: at least {} points", shape, least));
}

}  // namespace

std::vector<Face> ShapeOf(const PartRecipe& part) {
    Faces faces;
    if (part.box) AddBox(faces, part);
    if (part.roof) AddRoof(faces, part);
    if (part.ball) AddBall(faces, part);
    if (!part.lathe.empty()) {
        Expect(part.lathe, 2, "lathe");
        AddLathe(faces, part);
    }
    if (!part.outline.empty()) {
        Expect(part.outline, 3, "outline");
        AddOutline(faces, part);
    }
    if (!part.beam.empty()) {
        Expect(part.beam, 2, "beam");
        AddBeam(faces, part);
    }
    if (!part.sheet.empty()) {
        Expect(part.sheet, 3, "sheet");
        AddSheet(faces, part);
    }
    std::vector<Face> shape = faces.Take();
    // Roughens all shapes together, so that corners which different shapes share stay joined, too.
    if (part.rough > 0) Roughen(shape, part.rough);
    return shape;
}
