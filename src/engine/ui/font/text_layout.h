#pragma once

#include <algorithm>
#include <span>
#include <utility>
#include <vector>

#include "engine/math/rect.h"
#include "engine/ui/font/shaped_text.h"

// The room for a text, and how the text uses it. Lengths are units of the interface.
struct TextBox {
    static constexpr float Endless = 1e9f;

    // The smallest readable size. Neither shrinking nor tags make a text smaller than this.
    static constexpr float SmallestSize = 14;

    Vector2 room = {Endless, Endless};
    Vector2 alignment = {0, 1};  // (0, 0) is the lower left corner, (1, 1) the upper right one.
    float size = 18;
    float lineSpacing = 1.25f;  // A multiple of the size.
    bool wrap = true;
    bool shrink = false;    // Shrinks the text to make it fit, but not below SmallestSize.
    bool ellipsis = false;  // Cuts the text with an ellipsis if it still does not fit.

    bool operator==(const TextBox&) const = default;
};

// A text broken into lines. Positions are in units of the interface, from the lower left corner of the text's box.
class TextLayout {
public:
    struct Glyph {
        ShapedGlyph shape;
        float x = 0;  // The pen's distance from the start of the line.
        float size = 0;

        float Width() const { return shape.advance * size; }
        bool IsRightToLeft() const { return shape.level % 2 == 1; }
        // The sides at which a reader enters and leaves the glyph.
        float Start() const { return IsRightToLeft() ? x + Width() : x; }
        float End() const { return IsRightToLeft() ? x : x + Width(); }
    };

    struct Line {
        size_t first = 0, end = 0;                    // The glyphs [first, end).
        size_t firstCharacter = 0, endCharacter = 0;  // Includes the spaces and the line break at the line's end.
        Rect rect;                                    // Excludes the spaces at the line's end.
        float size = 0;                               // The size of its largest glyph.

        float Baseline() const { return rect.Center().y - ShapedText::Middle * size; }
    };

    void LayOut(const ShapedText& text, const TextBox& box);

    // The size that a text needs without shrinking.
    static Vector2 Measure(const ShapedText& text, const TextBox& box);

    // After LayOut, even an empty text has a line, for the caret.
    const std::vector<Line>& Lines() const { return _lines; }
    std::span<const Glyph> GlyphsOf(const Line& line) const {
        return {_glyphs.data() + line.first, line.end - line.first};
    }

    float Size() const { return _size; }  // The font size after shrinking.
    bool Overflows() const { return _overflows; }
    bool IsCut() const { return _cut; }  // A line ends in an ellipsis.

    // The caret before a character, as a rectangle without width.
    Rect CaretBefore(size_t character) const;
    // The character whose caret is nearest to a point.
    size_t CaretNear(Vector2 point) const;
    // The first and the last place of the caret in the line of `character`.
    size_t StartOfLine(size_t character) const { return LineOf(character)->firstCharacter; }
    size_t EndOfLine(size_t character) const { return LastPlaceIn(*LineOf(character)); }

    // The caret's next place to the left or to the right, as seen. At the end of a line, it is in the line above or
    // below, and at the end of the text, it is `character` itself.
    size_t CaretBeside(size_t character, bool toTheRight) const;
    // Whether the first line is read from right to left. It may also have words of the other direction.
    bool IsRightToLeft() const;

    // Calls visit(Rect) for each area that the characters [first, end) cover. With two writing directions, a line can
    // have several.
    template <typename Visitor>
    void ForEachArea(size_t first, size_t end, Visitor visit) const {
        for (auto line = LineOf(first); line != _lines.end() && line->firstCharacter < end; ++line) {
            float left = 0, right = 0;
            const auto visitArea = [&] {
                if (right > left) visit(Rect{line->rect.x + left, line->rect.y, right - left, line->rect.height});
            };
            for (const Glyph& glyph : GlyphsOf(*line)) {
                if (glyph.shape.character < first || glyph.shape.character >= end) continue;
                const float glyphRight = glyph.x + glyph.Width();
                if (glyph.x != right && glyphRight != left) {
                    visitArea();
                    left = right = glyph.x;
                }
                left = std::min(left, glyph.x);
                right = std::max(right, glyphRight);
            }
            visitArea();
        }
    }

private:
    void AddLines(const ShapedText& text, const TextBox& box);
    void EndWithEllipsis(const ShapedText& text, Line& line, float width);
    void OrderByDirection(const ShapedText& text, const Line& line);
    void Align(const TextBox& box);

    using CaretPlace = std::pair<float, size_t>;                    // Its x, and the character after it.
    std::vector<CaretPlace> CaretPlacesIn(const Line& line) const;  // From left to right.
    std::vector<Line>::const_iterator LineOf(size_t character) const;
    size_t LastPlaceIn(const Line& line) const;
    float XBefore(const Line& line, size_t character) const;

    std::vector<Glyph> _glyphs;
    std::vector<Line> _lines;
    float _size = 0;
    bool _overflows = false, _cut = false;
};
