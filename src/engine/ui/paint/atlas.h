#pragma once

#include <deque>
#include <span>
#include <vector>

#include "engine/draw/quad_list.h"

// Where a picture lies in the atlas. Code that keeps one asks Atlas::Holds before drawing with it.
struct AtlasRegion {
    const Texture* page = nullptr;
    Rect uv;
    uint32_t generation = 0;
};

// The textures in which the interface's sprites and glyphs lie side by side, so that one call draws them all. Each is
// added when it is first drawn at a size, and only that patch is uploaded. The app has one.
class Atlas {
public:
    static constexpr int PageSize = 2048;
    static constexpr size_t PageLimit = 3;

    Atlas() { Clear(); }

    // Premultiplied pixels, row by row from the lower left corner. What is larger than a page gets a region that shows
    // nothing. `tiled` pictures repeat their rim outwards, so that they meet their neighbours without a seam; all
    // others fade into nothing.
    AtlasRegion Add(int width, int height, std::span<const Rgba> pixels, bool tiled = false);

    bool Holds(const AtlasRegion& region) const { return region.generation == _generation; }

    // A white spot on the page, for plain colours.
    static AtlasRegion WhiteOn(const Texture& page);
    const Texture& FirstPage() const { return _pages.front(); }
    bool IsPage(const Texture* texture) const;

    // Between two frames: the atlas starts empty, and the old regions are invalid.
    void Clear();
    void ClearIfFull();  // Once it has outgrown its limit.

private:
    // A row of the last page, filled from the left with pictures of about its height.
    struct Shelf {
        int y, height, used = 0;
    };

    void AddPage();
    Shelf& ShelfFor(int width, int height);

    std::deque<Texture> _pages;
    std::vector<Shelf> _shelves;
    std::vector<Rgba> _framed;
    uint32_t _generation = 0;
};
