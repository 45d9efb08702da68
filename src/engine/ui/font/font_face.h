#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/math/vector.h"

class FontFace;

// A glyph of a text. Lengths are multiples of the font size.
struct ShapedGlyph {
    const FontFace* face = nullptr;  // Null for sprites, control characters such as tabs, and if all fonts are missing.
    uint32_t index = 0;              // The glyph's index in the face; for a sprite, its index among the text's sprites.
    // The index of the first character that the glyph shows. Accents have the index of their letter.
    uint32_t character = 0;
    float advance = 0;
    Vector2 offset;
    bool isSprite = false;
    uint8_t level = 0;  // The character's writing level. See FindWritingLevels.
};

// Lengths are in pixels.
struct GlyphForm {
    float size = 0;
    float shift = 0;    // Moves the glyph to the right by less than a pixel.
    float outline = 0;  // Grows the glyph by this much on all sides.
    bool slanted = false;
    bool hinted = false;  // Aligns horizontal strokes with whole pixels.
};

struct GlyphBitmap {
    int left = 0, bottom = 0;  // The offset of the lower left corner from the pen.
    int width = 0, height = 0;
    std::vector<Rgba> pixels;  // Premultiplied, row by row from the lower left corner. Letters are white.
};

// One typeface of a font file.
class FontFace {
public:
    // Throws when the file holds no such face.
    FontFace(const std::filesystem::path& file, int index, uint32_t itsNumber);
    ~FontFace();

    const uint32_t number;  // Unique among the app's faces.

    // Whether the glyphs are pictures with colours of their own.
    bool IsColored() const;

    bool Has(char32_t character) const;

    // Appends the kerned glyphs of the characters [first, end) of a text, in the order in which they are read.
    void Shape(std::u32string_view text, size_t first, size_t end, bool rightToLeft,
               std::vector<ShapedGlyph>& glyphs) const;

    // Empty for a blank, and for a glyph that cannot be rasterised.
    GlyphBitmap Rasterise(uint32_t glyph, const GlyphForm& form) const;

private:
    struct Handles;

    GlyphBitmap ShrinkPicture(uint32_t glyph, float size) const;

    std::unique_ptr<Handles> _handles;
};
