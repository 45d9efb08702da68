/*
 * Packs pictures into shelves on large textures. Only the last page is filled; older pages keep
 * their pictures until the atlas is cleared. Clearing raises the generation, which invalidates
 * stored regions, and adds a fresh page at once, so there is always a last page and a last shelf.
 */
#include "engine/ui/paint/atlas.h"

#include <algorithm>

namespace {

constexpr int WhiteSize = 4;

}  // namespace

AtlasRegion Atlas::Add(int width, int height, std::span<const Rgba> pixels, bool tiled) {
    // A frame of one pixel keeps the filter from reading the neighbours.
    const int outerWidth = width + 2, outerHeight = height + 2;
    if (width <= 0 || height <= 0 || std::max(outerWidth, outerHeight) > PageSize - WhiteSize)
        return {.generation = _generation};

    _framed.assign(size_t(outerWidth) * outerHeight, {});
    // A tiled picture repeats its edge pixels in the frame, while other pictures keep a
    // transparent one.
    const int rim = tiled;
    for (int y = -rim; y < height + rim; ++y) {
        const Rgba* row = &pixels[size_t(std::clamp(y, 0, height - 1)) * width];
        Rgba* framed = &_framed[size_t(y + 1) * outerWidth + 1];
        std::copy_n(row, width, framed);
        if (tiled) framed[-1] = row[0], framed[width] = row[width - 1];
    }

    // Call this before using _pages.back(), since it may add a page.
    Shelf& shelf = ShelfFor(outerWidth, outerHeight);
    _pages.back().SetPatch(shelf.used, shelf.y, outerWidth, _framed);
    constexpr float Texel = 1.0f / PageSize;
    const Rect uv = {(shelf.used + 1) * Texel, (shelf.y + 1) * Texel, width * Texel, height * Texel};
    shelf.used += outerWidth;
    // The pointer stays valid when pages are added, because a deque does not move its elements
    // then.
    return {&_pages.back(), uv, _generation};
}

Atlas::Shelf& Atlas::ShelfFor(int width, int height) {
    for (Shelf& shelf : _shelves) {
        // Limits wasted height: a picture 20 high accepts shelves from 20 to 29.
        const bool suits = shelf.height >= height && shelf.height <= height + height / 4 + 4;
        if (suits && shelf.used + width <= PageSize) return shelf;
    }
    if (_shelves.back().y + _shelves.back().height + height > PageSize) AddPage();
    const int y = _shelves.back().y + _shelves.back().height;
    return _shelves.emplace_back(Shelf{y, std::min((height + 3) / 4 * 4, PageSize - y)});
}

void Atlas::AddPage() {
    Texture& page = _pages.emplace_back(PageSize, PageSize, TextureOptions{TextureFilter::Smooth});
    std::array<Rgba, WhiteSize * WhiteSize> white;
    white.fill({255, 255, 255, 255});
    page.SetPatch(0, 0, WhiteSize, white);
    // The first shelf holds the white spot and counts as full, so no picture overwrites it.
    _shelves = {{0, WhiteSize, PageSize}};
}

AtlasRegion Atlas::WhiteOn(const Texture& page) {
    // An empty rectangle in the middle of the spot makes the filter read just white pixels.
    constexpr float Middle = WhiteSize / 2.0f / PageSize;
    return {&page, {Middle, Middle, 0, 0}};
}

bool Atlas::IsPage(const Texture* texture) const {
    return std::ranges::any_of(_pages, [&](const Texture& page) { return &page == texture; });
}

// Each page takes 32 MB, including its copy on the GPU.
void Atlas::ClearIfFull() {
    if (_pages.size() >= PageLimit) Clear();
}

void Atlas::Clear() {
    ++_generation;
    _pages.clear();
    AddPage();
}
