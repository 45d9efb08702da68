/*
 * Renders a model in software. Its triangles are turned to the camera and lit, fitted into a
 * square, drawn with a depth buffer at several samples per pixel, and averaged into the final
 * pixels. The steps pass on one list of corners, in which every three neighbours form a triangle.
 * The outline comes after all triangles, because it follows the edge of the finished shape. Up to
 * the averaging, sizes are in samples, not in pixels.
 */
#include "packer/portrait.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr int Samples = 3;         // Per pixel, in x and in y.
constexpr float Outline = 0.022f;  // As a share of the picture's width.
constexpr Color Ink = Color::Hex(0x3A3434);

struct Corner {
    Vector3 place;  // x to the right, y down, z away.
    Color color;
    bool yard;  // Part of the ground around a building. The picture may cut it off.
};

// Three corners for each triangle, lit from the upper left.
std::vector<Corner> SeenFromAbove(const Model& model) {
    // Turns the model's front to the camera. Unturned, buildings and figures look in opposite directions.
    const Quaternion turn = Quaternion::FromEuler({0, model.FindPart("figure") ? 205.0f : 30.0f, 0});
    const Quaternion view = Quaternion::FromEuler({-32, 0, 0}) * turn;
    const Vector3 toSun = Normalized(Vector3{-0.5f, 1, -0.6f});
    const std::vector<Matrix4> places = ModelPose(model).Places();
    std::vector<Corner> corners;
    for (size_t i = 0; i < places.size(); ++i) {
        const MeshData& mesh = model.parts[i].mesh.Data();
        for (const uint32_t index : mesh.indices) {
            const Vertex& vertex = mesh.vertices[index];
            const Vector3 seen = view * places[i].Point(vertex.position);
            // Uses `turn` without the camera's tilt, so the sun stays fixed relative to the
            // upright model and normal.y still tells whether a face points up.
            const Vector3 normal = turn * places[i].Direction(vertex.normal);
            // For unit normals this runs from 0.72, facing away from the sun, to 1.14, facing it.
            // Colours can therefore exceed 1 until they are clamped at the end.
            const float light = 0.72f + 0.42f * std::max(Dot(normal, toSun), 0.0f);
            const Color color = {vertex.color.r * light, vertex.color.g * light, vertex.color.b * light};
            // y changes its sign because picture rows count downwards. A corner is yard if its
            // face points up and it lies almost at ground height.
            corners.push_back(
                {{seen.x, -seen.y, seen.z}, color, normal.y > 0.9f && places[i].Point(vertex.position).y < 0.05f});
        }
    }
    return corners;
}

// Moves and scales the corners into a square picture. A wide yard is cut off.
void Fit(std::vector<Corner>& corners, float width) {
    constexpr float HardlyWider = 1.25f;
    Bounds seen, whole;
    for (const Corner& corner : corners) {
        whole.Include(corner.place);
        if (!corner.yard) seen.Include(corner.place);
    }
    // If the building is 4 wide, a yard up to just under 5 still fits into the picture. With a
    // yard of 6, only the building sets the frame.
    if (whole.Size().x < seen.Size().x * HardlyWider) seen = whole;
    // Leaves 1.5 outlines free on each side. At a width of 300 samples the model takes up to
    // 280.2, so 9.9 remain on each side for an outline of 6.
    const float scale = width * (1 - 3 * Outline) / std::max(seen.Size().x, seen.Size().y);
    for (Corner& corner : corners)
        corner.place = (corner.place - seen.Center()) * scale + Vector3{width / 2, width / 2, 0};
}

// Shows only the cloth. Parts of other colours become invisible, but still hide what is behind them.
void ShowOnly(Color cloth, std::vector<Corner>& corners) {
    constexpr float Tolerance = 0.02f;
    for (Corner& corner : corners) {
        // Lighting multiplied all three channels by the same factor, so blue gives it back, and
        // red and green must then agree. `cloth.b` must not be 0. Very dark corners are refused,
        // because there the tolerance would accept almost any colour.
        const float light = corner.color.b / cloth.b;
        const bool isCloth = std::abs(corner.color.r - cloth.r * light) < Tolerance &&
                             std::abs(corner.color.g - cloth.g * light) < Tolerance && light > 0.3f;
        corner.color = {light, light, light, isCloth ? 1.0f : 0.0f};
    }
}

// A picture with a depth buffer.
class Canvas {
public:
    explicit Canvas(int width)
        : _width(width),
          _colors(size_t(width) * width, Color{0, 0, 0, 0}),
          _distances(size_t(width) * width, std::numeric_limits<float>::max()),
          _inked(size_t(width) * width) {}

    void Draw(const Corner& a, const Corner& b, const Corner& c) {
        // Twice the signed area of the triangle from, to, (x, y). It is positive if the three run
        // clockwise on the screen, as y points down.
        const auto side = [](Vector3 from, Vector3 to, float x, float y) {
            return (to.x - from.x) * (y - from.y) - (to.y - from.y) * (x - from.x);
        };
        const float area = side(a.place, b.place, c.place.x, c.place.y);
        // This also drops triangles without area, which would divide by zero below.
        if (area <= 0) return;  // A back face.
        const auto [left, right] = std::minmax({a.place.x, b.place.x, c.place.x});
        const auto [top, bottom] = std::minmax({a.place.y, b.place.y, c.place.y});
        for (int y = std::max(0, int(top)); y <= std::min(_width - 1, int(bottom)); ++y) {
            for (int x = std::max(0, int(left)); x <= std::min(_width - 1, int(right)); ++x) {
                const float atX = float(x) + 0.5f, atY = float(y) + 0.5f;
                // Each weight is the share of the triangle opposite its corner. In (0, 0), (4, 0),
                // (0, 4) the area is 16, and the sample at (0.5, 0.5) gets 12/16 for a, 2/16 for b
                // and 2/16 for c. A weight of 0 counts as inside, so neighbouring triangles leave
                // no gap.
                const float ofA = side(b.place, c.place, atX, atY) / area,
                            ofB = side(c.place, a.place, atX, atY) / area;
                const float ofC = 1 - ofA - ofB;
                if (ofA < 0 || ofB < 0 || ofC < 0) continue;
                const float distance = a.place.z * ofA + b.place.z * ofB + c.place.z * ofC;
                const size_t pixel = size_t(y) * _width + x;
                // At equal distance the triangle drawn first stays.
                if (distance >= _distances[pixel]) continue;
                _distances[pixel] = distance;
                // Alpha comes from one corner and is not blended, so a triangle is either wholly
                // visible or wholly invisible.
                _colors[pixel] = {a.color.r * ofA + b.color.r * ofB + c.color.r * ofC,
                                  a.color.g * ofA + b.color.g * ofB + c.color.g * ofC,
                                  a.color.b * ofA + b.color.b * ofB + c.color.b * ofC, a.color.a};
            }
        }
    }

    // Marks ink in a separate buffer. If it wrote into the colours, IsDrawn would take fresh ink
    // for the shape, and the outline would keep growing during the loop.
    void AddOutline(int reach) {
        for (int y = 0; y < _width; ++y) {
            for (int x = 0; x < _width; ++x) {
                const bool within = IsDrawn(x - 1, y) && IsDrawn(x + 1, y) && IsDrawn(x, y - 1) && IsDrawn(x, y + 1);
                if (IsDrawn(x, y) && !within) InkAround(x, y, reach);
            }
        }
    }

    // Empty samples add nothing and the others add a ninth of their colour and of full alpha,
    // which makes the result premultiplied. With 6 of 9 samples white, all four channels are about
    // 0.67.
    Color Pixel(int x, int y) const {
        constexpr float Share = 1.0f / (Samples * Samples);
        Color sum = {0, 0, 0, 0};
        for (int i = 0; i < Samples * Samples; ++i) {
            const size_t sample = size_t(y * Samples + i / Samples) * _width + x * Samples + i % Samples;
            const bool isDrawn = _colors[sample].a > 0;
            if (!isDrawn && !_inked[sample]) continue;
            // Ink shows only where nothing is drawn, so the outline lies outside the shape.
            const Color color = isDrawn ? _colors[sample] : Ink;
            sum = {sum.r + color.r * Share, sum.g + color.g * Share, sum.b + color.b * Share, sum.a + Share};
        }
        return sum;
    }

private:
    bool IsDrawn(int x, int y) const {
        return x >= 0 && x < _width && y >= 0 && y < _width && _colors[size_t(y) * _width + x].a > 0;
    }

    void InkAround(int x, int y, int reach) {
        for (int atY = std::max(0, y - reach); atY <= std::min(_width - 1, y + reach); ++atY) {
            for (int atX = std::max(0, x - reach); atX <= std::min(_width - 1, x + reach); ++atX) {
                if ((atX - x) * (atX - x) + (atY - y) * (atY - y) <= reach * reach)
                    _inked[size_t(atY) * _width + atX] = true;
            }
        }
    }

    int _width;
    std::vector<Color> _colors;
    std::vector<float> _distances;
    std::vector<bool> _inked;
};

}  // namespace

std::vector<uint32_t> DrawPortrait(const Model& model, int size, std::optional<Color> cloth) {
    std::vector<Corner> corners = SeenFromAbove(model);
    if (cloth) ShowOnly(*cloth, corners);
    Fit(corners, float(size * Samples));
    Canvas canvas(size * Samples);
    for (size_t i = 0; i + 2 < corners.size(); i += 3) canvas.Draw(corners[i], corners[i + 1], corners[i + 2]);
    // `size` 100 gives a reach of 6 samples, or 2 pixels. Below a `size` of 16 the reach is 0, and
    // no outline is seen.
    if (!cloth) canvas.AddOutline(int(Outline * float(size * Samples)));

    std::vector<uint32_t> pixels;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const Color color = canvas.Pixel(x, y);
            const auto byte = [](float share) { return uint32_t(std::lround(std::clamp(share, 0.0f, 1.0f) * 255)); };
            pixels.push_back(byte(color.a) << 24 | byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b));
        }
    }
    return pixels;
}
