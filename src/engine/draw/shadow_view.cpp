/*
 * Fits an orthographic view from the sun to the part of the camera's view that can show shadows.
 * SeenBySun measures that part, and FindShadowView rounds its size, snaps its position and extends
 * it towards the sun. Covers then tells whether an existing map still serves a newer view.
 */
#include "engine/draw/shadow_view.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/bounds.h"

namespace {

// Returns where the camera sees shadows, in the sun's coordinates.
Bounds SeenBySun(const Camera& camera, float aspect, const Surroundings& around, float distance) {
    Camera close = camera;
    // Shadows end at `distance`, so a nearer far plane spends the map's pixels on less ground.
    close.far = std::min(camera.far, distance);
    const Matrix4 toWorld = close.ToPicture(aspect).Inverse();
    const auto corner = [&](int i) {
        // The bits of `i` choose the signs of x, y and z: 5 is (1, -1, 1).
        const Vector4 place = toWorld * Vector4{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f, 1};
        return Vector3{place.x, place.y, place.z} / place.w;
    };
    Bounds seen;
    for (int i = 0; i < 8; ++i) {
        // Setting one bit leads to a neighbouring corner. If the bit is already set, `next` is `i`
        // and the edge is a single point.
        for (const int next : {i | 1, i | 2, i | 4}) {
            // Includes only the part of this edge that is between the heights with shadows.
            const Vector3 from = corner(i), way = corner(next) - from;
            // For an edge from height 20 down to -20, the heights -1 and 10 give 0.525 and 0.25.
            // An edge wholly above or below them gives the same value twice and is skipped.
            const auto reach = [&](float height) { return std::clamp((height - from.y) / way.y, 0.0f, 1.0f); };
            const float start = reach(around.shadowsFrom), end = reach(around.shadowsTo);
            if (start == end) continue;
            seen.Include(around.sunRotation.Inverse() * (from + way * start));
            seen.Include(around.sunRotation.Inverse() * (from + way * end));
        }
    }
    return seen;
}

}  // namespace

ShadowView FindShadowView(const Camera& camera, float aspect, const Surroundings& around, float distance, int mapSize) {
    const Bounds seen = SeenBySun(camera, aspect, around, distance);
    // The shadow view changes its size and position in steps, so that the edges of shadows do not flicker.
    const auto stepped = [](float size) { return std::ceil(std::max(size, 0.0f) / 4 + 0.5f) * 4; };
    // A size of 10 becomes 12, and 11 becomes 16. At least 2 units are spare, which leaves room
    // for moving the centre to a whole pixel.
    const float width = stepped(seen.Size().x), height = stepped(seen.Size().y);
    const auto onPixel = [&](float place, float size) { return std::floor(place / size * mapSize) * size / mapSize; };
    const Vector3 pivot = around.sunRotation.Inverse() * around.shadowPivot, aside = seen.Center() - pivot;
    // Whole pixels are counted from the pivot, so the pixel grid stays fixed there while the sun
    // turns.
    const float x = pivot.x + onPixel(aside.x, width), y = pivot.y + onPixel(aside.y, height);

    // Includes things towards the sun that throw shadows into the view.
    const Vector3 sunshine = around.sunRotation * Vector3{0, 0, 1};
    // The shift of a shadow for each unit of height. The limit of 0.1 keeps a low sun from
    // stretching the view without end.
    const ShadowFall fall = {sunshine / std::max(0.1f, -sunshine.y), around.shadowsFrom};
    // Sunlight along (0.6, -0.8, 0) has a reach of length 1.25, so heights from -1 to 10 need
    // 13.75 more units.
    const float before = Length(fall.reach) * (around.shadowsTo - around.shadowsFrom);
    const Matrix4 eye = Matrix4::View(around.sunRotation * Vector3{x, y, seen.low.z - before}, around.sunRotation);
    return {Matrix4::Orthographic(width, height, 0, seen.Size().z + before) * eye, std::max(width, height) / mapSize,
            fall};
}

bool ShadowView::Covers(const ShadowView& other) const {
    // The other view may stick out by 5 percent of half the map's size, so small camera movements
    // need no new map.
    constexpr float Edge = 1.05f;
    const Matrix4 fromOther = toMap * other.toMap.Inverse();
    for (const Vector3 corner : {Vector3{-1, -1, 0}, Vector3{1, -1, 0}, Vector3{-1, 1, 0}, Vector3{1, 1, 0}}) {
        const Vector3 place = fromOther.Point(corner);
        if (!(std::max(std::abs(place.x), std::abs(place.y)) <= Edge)) return false;
    }
    return true;
}
