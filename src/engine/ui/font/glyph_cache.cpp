/*
 * Looks up a glyph's picture by face, index and rounded form, and rasterises it into the atlas on
 * first use.
 */
#include "engine/ui/font/glyph_cache.h"

#include <algorithm>

const GlyphCache::Picture& GlyphCache::Get(const FontFace& face, uint32_t glyph, const GlyphForm& form) {
    // Once the atlas has dropped the latest region, every picture is stale.
    if (_latest.page && !_atlas.Holds(_latest)) {
        _pictures.clear();
        _latest = {};
    }

    // 13.1 pixels become 52 steps, which is 13 pixels.
    const auto steps = [](float pixels) { return uint64_t(std::clamp(pixels, 0.0f, LargestSize) / Step + 0.5f); };
    const uint64_t size = steps(form.size), shift = steps(form.shift), outline = steps(form.outline);
    // The largest size is 1024 steps and fits its 12 bits; the glyph's index has the lowest 22.
    const uint64_t key = uint64_t(face.number) << 52 | outline << 40 | size << 28 | shift << 24 |
                         uint64_t(form.slanted) << 23 | uint64_t(form.hinted) << 22 | glyph;
    const auto [entry, isNew] = _pictures.try_emplace(key);
    Picture& picture = entry->second;
    if (!isNew) return picture;

    const GlyphBitmap bitmap = face.Rasterise(
        glyph, {float(size) * Step, float(shift) * Step, float(outline) * Step, form.slanted, form.hinted});
    // Blanks stay cached without a region.
    if (bitmap.pixels.empty()) return picture;
    picture.region = _latest = _atlas.Add(bitmap.width, bitmap.height, bitmap.pixels);
    picture.rect = {float(bitmap.left), float(bitmap.bottom), float(bitmap.width), float(bitmap.height)};
    return picture;
}
