/*
 * Draws a laid-out text in layers: the shadow, then the outline, then the letters themselves. The
 * constructor decides once whether glyphs can be fitted to the screen's pixels, and the rounding
 * and the choice of glyph pictures follow from that. Each layer takes the same walk over lines and
 * glyphs, which settles the colour and passes the glyph on as a cached picture, a sprite or an
 * underline. Positions stay relative to the text's corner until the final rectangle is made, where
 * the corner is added.
 */
#include "engine/ui/font/text_painter.h"

#include <algorithm>
#include <cmath>

namespace {

// Whether the painter draws without rotation, mirroring or distortion.
bool PaintsUpright(const Painter& painter) {
    // A distant point makes slight rotations measurable: at scale 1, a turn of 0.001 radians moves
    // it by more than a pixel, well above the tolerance.
    constexpr float Far = 1000;
    const Vector2 expected = Vector2{Far, Far} * painter.Scale();
    return Distance(painter.OnScreen(Vector2{Far, Far}) - painter.OnScreen(Vector2{}), expected) < 0.1f;
}

// Rounds up to 16, 23, 32, 45, ... pixels, but not above the largest size.
float StretchableGlyphSize(float pixels) {
    // Half steps of the exponent limit the number of different sizes while the scale changes: for
    // 20 pixels, 2 * log2(20) is 8.64, rounded up to 9, and 2^4.5 gives 23.
    return std::min(std::round(std::exp2(std::ceil(2 * std::log2(std::max(pixels, 16.0f))) / 2)),
                    GlyphCache::LargestSize);
}

// Adds room for accents, outlines and effects.
Rect WithMarginOf(const Rect& rect, float size) { return Edges{-size, -size, -size, -size}.Inside(rect); }

}  // namespace

// _corner is computed from _sharp, so _sharp must stay declared before it in the class.
TextPainter::TextPainter(Painter& painter, GlyphCache& glyphs, Vector2 corner, bool scaleIsChanging)
    : _painter(painter),
      _glyphs(glyphs),
      _scale(painter.Scale()),
      _sharp(!scaleIsChanging && PaintsUpright(painter)),
      _corner(_sharp ? painter.Snapped(corner) : corner) {}

void TextPainter::Paint(const ShapedText& text, const TextLayout& layout, const TextInk& ink,
                        std::span<const CharacterPose> poses) {
    // The negated comparison also returns if the size is NaN. Transparent ink hides the shadow and
    // the outline too.
    if (!(_scale * layout.Size() >= 1) || ink.color.a <= 0) return;
    const auto faded = [&](Color color) { return Color{color.r, color.g, color.b, color.a * ink.color.a}; };
    const float outline = ink.outline.a > 0 ? ink.outlineWidth : 0;
    const Vector2 shadowOffset = {OnPixel(ink.shadowOffset.x), OnPixel(ink.shadowOffset.y)};
    // The shadow gets the outline's width, so it has the shape of the outlined letters.
    if (ink.shadow.a > 0) PaintLayer(text, layout, {faded(ink.shadow), outline, shadowOffset}, poses);
    if (outline > 0) PaintLayer(text, layout, {faded(ink.outline), outline, {}}, poses);
    PaintLayer(text, layout, {ink.color, 0, {}, true}, poses);
}

void TextPainter::PaintLayer(const ShapedText& text, const TextLayout& layout, const Layer& layer,
                             std::span<const CharacterPose> poses) {
    // In lines with more glyphs than this, skips each glyph that is off the screen.
    constexpr size_t LongLine = 200;
    for (const TextLayout::Line& line : layout.Lines()) {
        const Rect bounds = {_corner.x + line.rect.x, _corner.y + line.rect.y, line.rect.width, line.rect.height};
        if (!_painter.Shows(WithMarginOf(bounds, line.size))) continue;
        // Excludes _corner, unlike `bounds`, because Posed and PaintUnderline add it.
        const Vector2 start = Vector2{OnPixel(line.rect.x), OnPixel(line.Baseline())} + layer.offset;
        const bool isLong = line.end - line.first > LongLine;

        for (const TextLayout::Glyph& glyph : layout.GlyphsOf(line)) {
            const size_t character = glyph.shape.character;
            const CharacterPose pose = character < poses.size() ? poses[character] : CharacterPose{};
            if (!pose.visible || pose.scale <= 0) continue;
            if (isLong &&
                !_painter.Shows(WithMarginOf({bounds.x + glyph.x, bounds.y, glyph.Width(), bounds.height}, line.size)))
                continue;

            const TextLook& look = text.marked.LookOf(character);
            Color color = layer.color;
            // A colour from the text's marks replaces the ink in the top layer, but lends the
            // layers below just its opacity. Opacities multiply: 0.5 in both gives 0.25.
            if (look.color && layer.isTop) color = *look.color;
            if (look.color) color.a = layer.color.a * look.color->a;
            const Vector2 pen = start + Vector2{glyph.x, 0};
            if (glyph.shape.face) {
                // White leaves the colours of the face as they are. Below the top layer, such a
                // glyph takes the layer's colour like any other.
                const bool showsOwnColors = layer.isTop && glyph.shape.face->IsColored();
                PaintGlyph(glyph, pen, pose, look.italic, layer.outline,
                           showsOwnColors ? Color{1, 1, 1, color.a} : color);
            }
            if (!layer.isTop) continue;
            if (glyph.shape.isSprite) PaintSprite(*text.sprites[glyph.shape.index], glyph, pen, pose, color.a);
            // The line's width excludes the spaces at its end, so these get no underline.
            if (look.underlined && glyph.x < line.rect.width) PaintUnderline(glyph, pen, line.size, color);
        }
    }
}

void TextPainter::PaintGlyph(const TextLayout::Glyph& glyph, Vector2 pen, const CharacterPose& pose, bool slanted,
                             float outline, Color color) {
    Vector2 place = pen + glyph.shape.offset * glyph.size;
    GlyphForm form{.size = glyph.size * _scale, .slanted = slanted};
    form.hinted = _sharp && form.size <= GlyphCache::LargestSize;
    if (form.hinted) {
        // Small, narrow letters look evenly spaced only if they can begin between two pixels.
        const float step = glyph.shape.advance < 1 && form.size < 40 ? GlyphCache::Step : 1;
        const float x = std::round(place.x * _scale / step) * step;
        // The whole pixels go into the place and the rest into the picture. Rounding down keeps
        // the shift from 0 to below 1 even left of the corner: -0.25 becomes pixel -1 and shift
        // 0.75.
        form.shift = x - std::floor(x);
        place = {std::floor(x) / _scale, OnPixel(place.y)};
    } else {
        form.size = StretchableGlyphSize(form.size);
    }
    // Needs the final form.size. A glyph of 20 units with a picture of 45 pixels has 0.44 units
    // per pixel, so an outline of 2 units is 4.5 pixels wide in the picture.
    const float unitsPerPixel = glyph.size / form.size;
    form.outline = outline / unitsPerPixel;

    const GlyphCache::Picture& picture = _glyphs.Get(*glyph.shape.face, glyph.shape.index, form);
    if (picture.rect.IsEmpty()) return;
    const Rect rect =
        Rect::Between(place + picture.rect.Min() * unitsPerPixel, place + picture.rect.Max() * unitsPerPixel);
    _painter.Draw(picture.region, Posed(rect, glyph, pen, pose), color);
}

void TextPainter::PaintSprite(const Sprite& sprite, const TextLayout::Glyph& glyph, Vector2 pen,
                              const CharacterPose& pose, float opacity) {
    // The height follows the font size, and the width keeps the sprite's proportions.
    const Vector2 size = sprite.Size() * (ShapedText::SpriteHeight * glyph.size / sprite.Size().y);
    const Vector2 min = pen + Vector2{glyph.shape.offset.x * glyph.size, ShapedText::Middle * glyph.size - size.y / 2};
    const Rect rect = {OnPixel(min.x), OnPixel(min.y), OnPixel(size.x), OnPixel(size.y)};
    _painter.Draw(sprite, Posed(rect, glyph, pen, pose), {1, 1, 1, opacity});
}

void TextPainter::PaintUnderline(const TextLayout::Glyph& glyph, Vector2 pen, float lineSize, Color color) {
    // The line's size, not the glyph's, keeps the underline level across mixed sizes. At scale 1,
    // a size of 32 gives 2 pixels, starting 5 below the baseline.
    const float thickness = std::max(OnPixel(lineSize / 16), 1 / _scale), top = pen.y - OnPixel(lineSize * 0.15f);
    const Vector2 min = {OnPixel(pen.x), top - thickness}, max = {OnPixel(pen.x + glyph.Width()), top};
    _painter.Fill(Rect::Between(_corner + min, _corner + max), color);
}

// At scale 2, 3.3 units become 3.5, which is 7 pixels. This meets the screen's pixels because
// _corner is snapped whenever _sharp is set.
float TextPainter::OnPixel(float units) const { return _sharp ? std::round(units * _scale) / _scale : units; }

Rect TextPainter::Posed(const Rect& rect, const TextLayout::Glyph& glyph, Vector2 pen,
                        const CharacterPose& pose) const {
    const Vector2 middle = pen + Vector2{glyph.Width() / 2, ShapedText::Middle * glyph.size};
    // With a middle at 10 and a scale of 0.5, an edge at 6 moves to 8, before the offset and the
    // corner are added.
    const Vector2 min = _corner + pose.offset + middle + (rect.Min() - middle) * pose.scale;
    return Rect::Between(min, min + rect.Size() * pose.scale);
}
