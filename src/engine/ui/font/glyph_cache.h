#pragma once

#include <unordered_map>

#include "engine/ui/font/font_face.h"
#include "engine/ui/paint/atlas.h"

// Rasterised glyphs in the atlas. The app has one GlyphCache.
class GlyphCache {
public:
    // Sizes, shifts and outlines are rounded to multiples of this, in pixels.
    static constexpr float Step = 0.25f;
    static constexpr float LargestSize = 256;

    struct Picture {
        AtlasRegion region;
        Rect rect;  // In pixels from the pen; empty for a blank.
    };

    explicit GlyphCache(Atlas& atlas) : _atlas(atlas) {}

    const Picture& Get(const FontFace& face, uint32_t glyph, const GlyphForm& form);

    size_t Count() const { return _pictures.size(); }

private:
    Atlas& _atlas;
    std::unordered_map<uint64_t, Picture> _pictures;
    // The region that was added last. If the atlas no longer contains it, all regions are invalid.
    AtlasRegion _latest;
};
