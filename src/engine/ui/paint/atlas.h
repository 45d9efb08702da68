#pragma once

#include <deque>
#include <span>
#include <vector>

#include "engine/draw/quad_list.h"

// The place of a picture in the atlas. Before drawing a stored region, check it with Atlas::Holds.
struct AtlasRegion {
    const Texture* page = nullptr;
    Rect uv;
    uint32_t generation = 0;
};

// The textures that contain the interface's sprites and glyphs.
class Atlas {
public:
    static constexpr int PageSize = 2048;
    static constexpr size_t PageLimit = 3;

    Atlas() { Clear(); }

    // Adds premultiplied pixels, row by row from the lower left corner.
    // Copies of a `tiled` picture can be drawn side by side without a seam.
    // A picture that is too large for a page gets a region that shows nothing.
    AtlasRegion Add(int width, int height, std::span<const Rgba> pixels, bool tiled = false);

    bool Holds(const AtlasRegion& region) const { return region.generation == _generation; }

    // A white spot on the page, for plain colours.
    static AtlasRegion WhiteOn(const Texture& page);
    const Texture& FirstPage() const { return _pages.front(); }
    bool IsPage(const Texture* texture) const;

    // Removes all pictures and makes their regions invalid. Call this only between two frames.
    void Clear();
    void ClearIfFull();  // Clears the atlas if it has PageLimit pages.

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
