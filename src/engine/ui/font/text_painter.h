#pragma once

#include <span>

#include "engine/ui/font/glyph_cache.h"
#include "engine/ui/font/text_layout.h"
#include "engine/ui/paint/painter.h"

// Moves, scales or hides a single character. The layout does not change.
struct CharacterPose {
    Vector2 offset;
    float scale = 1;  // Scales the character about its middle.
    bool visible = true;

    bool operator==(const CharacterPose&) const = default;
};

// The opacity of `color` also fades characters with colours of their own.
struct TextInk {
    Color color;
    Color outline = {0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow = {0, 0, 0, 0};
    Vector2 shadowOffset;
};

// Draws texts. They are less sharp while they are rotated or distorted, or while their scale is changing.
class TextPainter {
public:
    // `corner` is the lower left corner of the layout's box.
    TextPainter(Painter& painter, GlyphCache& glyphs, Vector2 corner, bool scaleIsChanging);

    // `poses` is indexed by character. Characters beyond its end are drawn unchanged.
    void Paint(const ShapedText& text, const TextLayout& layout, const TextInk& ink,
               std::span<const CharacterPose> poses);

private:
    // Shadows are below all outlines, and outlines are below all letters.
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
