#pragma once

#include <span>

#include "engine/ui/font/glyph_cache.h"
#include "engine/ui/font/text_layout.h"
#include "engine/ui/paint/painter.h"

// What an effect does to one character. It changes nothing of the layout.
struct CharacterPose {
    Vector2 offset;
    float scale = 1;  // About its middle.
    bool visible = true;

    bool operator==(const CharacterPose&) const = default;
};

// The colours of a text. The opacity of `color` also fades what has a colour of its own.
struct TextInk {
    Color color;
    Color outline = {0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow = {0, 0, 0, 0};
    Vector2 shadowOffset;
};

// Draws a text once. At rest, its glyphs are rasterised at the size at which they are seen and lie on whole pixels.
// While its scale changes, or it is turned, they are stretched from one of a few sizes, which spares the atlas.
class TextPainter {
public:
    // `corner` is the lower left one of the layout's box.
    TextPainter(Painter& painter, GlyphCache& glyphs, Vector2 corner, bool scaleIsChanging);

    // `poses` go by character and may be fewer.
    void Paint(const ShapedText& text, const TextLayout& layout, const TextInk& ink,
               std::span<const CharacterPose> poses);

private:
    // Shadows lie under all outlines, and those under all letters.
    struct Layer {
        Color color;
        float outline = 0;
        Vector2 offset;
        bool isTop = false;
    };

    void PaintLayer(const ShapedText& text, const TextLayout& layout, const Layer& layer,
                    std::span<const CharacterPose> poses);
    void PaintGlyph(const TextLayout::Glyph& glyph, Vector2 pen, const CharacterPose& pose, bool slanted, float outline,
                    Color color);
    void PaintSprite(const Sprite& sprite, const TextLayout::Glyph& glyph, Vector2 pen, const CharacterPose& pose,
                     float opacity);
    void PaintUnderline(const TextLayout::Glyph& glyph, Vector2 pen, float lineSize, Color color);

    float OnPixel(float units) const;
    Rect Posed(const Rect& rect, const TextLayout::Glyph& glyph, Vector2 pen, const CharacterPose& pose) const;

    Painter& _painter;
    GlyphCache& _glyphs;
    const float _scale;
    const bool _sharp;
    const Vector2 _corner;
};
