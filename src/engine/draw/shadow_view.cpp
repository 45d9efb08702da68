#include "engine/draw/shadow_view.h"

#include <algorithm>
#include <cmath>

namespace {

struct Bounds {
    Vector3 low = {1e9f, 1e9f, 1e9f}, high = {-1e9f, -1e9f, -1e9f};

    void Include(Vector3 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
};

// The part of the world, up to a distance, in which the camera sees shadows; turned as the sun looks at it.
Bounds SeenBySun(const Camera& camera, float aspect, const Surroundings& around, float distance) {
    Camera close = camera;
    close.far = std::min(camera.far, distance);
    const Matrix4 toWorld = close.ToPicture(aspect).Inverse();
    const auto corner = [&](int i) {
        const Vector4 place = toWorld * Vector4{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f, 1};
        return Vector3{place.x, place.y, place.z} / place.w;
    };
    Bounds seen;
    for (int i = 0; i < 8; ++i) {
        for (const int next : {i | 1, i | 2, i | 4}) {
            // The piece of the view's edge that lies between the two heights.
            const Vector3 from = corner(i), way = corner(next) - from;
            if (next == i || way.y == 0) continue;
            const float lowest = (around.shadowsFrom - from.y) / way.y, highest = (around.shadowsTo - from.y) / way.y;
            const float start = std::max(0.0f, std::min(lowest, highest)),
                        end = std::min(1.0f, std::max(lowest, highest));
            if (start > end) continue;
            seen.Include(around.sunRotation.Inverse() * (from + way * start));
            seen.Include(around.sunRotation.Inverse() * (from + way * end));
        }
    }
    return seen;
}

}  // namespace

ShadowView FindShadowView(const Camera& camera, float aspect, const Surroundings& around, float distance, int mapSize) {
    const auto [low, high] = SeenBySun(camera, aspect, around, distance);
    // Sizes change in steps and the place by whole pixels, so that the edges of shadows stand still under a moving
    // camera.
    const auto stepped = [](float size) { return std::ceil(std::max(size, 0.0f) / 4 + 0.5f) * 4; };
    const float width = stepped(high.x - low.x), height = stepped(high.y - low.y);
    const auto onPixel = [&](float place, float size) { return std::floor(place / size * mapSize) * size / mapSize; };
    const float x = onPixel((low.x + high.x) / 2, width), y = onPixel((low.y + high.y) / 2, height);

    // Things outside the view, towards the sun, throw their shadows into it: the longer the lower it stands.
    const float sunHeight = std::max(0.1f, -(around.sunRotation * Vector3{0, 0, 1}).y);
    const float before = (around.shadowsTo - around.shadowsFrom) / sunHeight;
    const Matrix4 eye = Matrix4::View(around.sunRotation * Vector3{x, y, low.z - before}, around.sunRotation);
    return {Matrix4::Orthographic(width, height, 0, high.z - low.z + before) * eye, std::max(width, height) / mapSize};
}
