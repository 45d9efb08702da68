#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/font/fonts.h"
#include "engine/ui/font/line_breaks.h"
#include "engine/ui/font/marked_text.h"
#include "engine/ui/paint/sprites.h"

// A text as one long line of glyphs. TextLayout breaks it into lines for any size and width.
struct ShapedText {
    // Multiples of the font size. `Middle` is the height of a line's middle above its baseline.
    static constexpr float SpriteHeight = 1.2f, Middle = 0.36f;

    MarkedText marked;
    std::vector<ShapedGlyph> glyphs;
    std::vector<LineBreak> breakAfter;  // One for each character.
    std::vector<SpriteRef> sprites;
    ShapedGlyph ellipsis;
};

// `font` is the name of a font in the theme.
ShapedText ShapeText(MarkedText text, std::string_view font, const Theme& theme, Fonts& fonts, Sprites& sprites);
