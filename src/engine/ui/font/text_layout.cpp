/*
 * Breaks a shaped text into lines that fit a box, places them, and finds the places of a caret.
 * LayOut settles the size, then AddLines collects glyphs and lines with the help of LineBreaker,
 * and Align moves the finished lines into the box. Glyph positions count from the left of their
 * line, line positions from the box, with y growing upwards. The caret methods read these results,
 * so LayOut must run first; it leaves at least one line even for an empty text. Glyphs stay in the
 * order of their characters, also in words from right to left, where only their x changes.
 */
#include "engine/ui/font/text_layout.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/ui/font/character_kinds.h"
#include "engine/ui/font/writing_direction.h"

namespace {

// Keeps a rounding error from wrapping a text in a box that was made to fit it.
constexpr float FitTolerance = 0.05f;

// A cursor over the glyphs that yields one line per call of Next. A copy moves on its own, so
// callers use copies to look ahead without losing their place. IsDone turns true with the last
// line, not before it, so an empty text, or one that ends with a forced break, still yields an
// empty line.
class LineBreaker {
public:
    struct Line {
        size_t first, end;  // The glyphs [first, end) of the text.
        float width, size;
    };

    LineBreaker(const ShapedText& text, const TextBox& box, float size) : _text(text), _box(box), _size(size) {}

    bool IsDone() const { return _done; }
    bool SplitAWord() const { return _splitAWord; }

    float SizeOf(const ShapedGlyph& glyph) const {
        constexpr float Largest = 400;
        const TextLook& look = _text.marked.LookOf(glyph.character);
        // Sizes in units shrink along with the text: if a box of size 20 is laid out at 10, a tag
        // of 30 units gives 15. The lower limit is SmallestSize, or the text's own size if that is
        // smaller still.
        const float wanted = look.size * (look.sizeInUnits ? _size / _box.size : _size);
        return std::min(std::max(wanted, std::min(TextBox::SmallestSize, _size)), Largest);
    }

    // Returns the next line. Without `wrap`, it goes on to the next line break or to the text's end.
    Line Next(bool wrap) { return Next(wrap, _box.room.x); }

    // Walks on while remembering the line as it was after the last whole character and after the
    // last allowed break, and returns one of these when a glyph goes beyond `width`.
    Line Next(bool wrap, float width) {
        Line line{_next, _next, 0, 0}, atWord = line, atLetter = line;
        for (float pen = 0; line.end < _text.glyphs.size();) {
            const ShapedGlyph& glyph = _text.glyphs[line.end++];
            const float size = SizeOf(glyph);
            pen += glyph.advance * size;
            // White space moves the pen but is neither checked nor counted, so spaces at the end
            // of a line cannot wrap or widen it.
            if (!IsWhiteSpace(_text.marked.characters[glyph.character])) {
                // The first character stays even if it is too wide. Each line thus takes at least
                // one character, without which the callers' loops would not end.
                if (wrap && pen > width + FitTolerance && atLetter.end > line.first) {
                    _splitAWord |= atWord.end == line.first;
                    return Take(atWord.end > line.first ? atWord : atLetter);
                }
                line.width = pen;
            }
            // A line break in a larger size does not make its line higher, but it gives an
            // otherwise empty line its height.
            if (_text.marked.characters[glyph.character] != U'\n' || line.size == 0)
                line.size = std::max(line.size, size);

            // Several glyphs can belong to one character, and one glyph can cover several. A line
            // may end only where the next glyph has another character, and the break that counts
            // is that of the last character covered.
            const size_t following = CharacterOf(line.end);
            if (following == glyph.character) continue;
            atLetter = line;
            if (_text.breakAfter[following - 1] == LineBreak::Allowed) atWord = line;
            if (_text.breakAfter[following - 1] == LineBreak::Forced) return Take(line);
        }
        _done = true;
        if (line.size == 0) line.size = _size;
        return line;
    }

    size_t CharacterOf(size_t glyph) const {
        return glyph < _text.glyphs.size() ? _text.glyphs[glyph].character : _text.marked.characters.size();
    }

    bool EndsParagraph(const Line& line) const {
        return line.end == _text.glyphs.size() || _text.breakAfter[CharacterOf(line.end) - 1] == LineBreak::Forced;
    }

    // Finds the last punctuation mark between the widths `least` and `most`.
    // Returns the line's width up to this mark, or 0 if there is none.
    float WidthOfClause(const Line& line, float least, float most) const {
        float pen = 0, clause = 0;
        for (size_t glyph = line.first; glyph < line.end && pen <= most; ++glyph) {
            const size_t character = _text.glyphs[glyph].character;
            pen += _text.glyphs[glyph].advance * SizeOf(_text.glyphs[glyph]);
            const bool isMark = std::u32string_view(U"，。、；：！？,.;:!?").find(_text.marked.characters[character]) !=
                                std::u32string_view::npos;
            if (isMark && pen >= least && pen <= most) clause = pen;
        }
        return clause;
    }

    // Keeps the flag for split words, so SplitAWord covers all lines read so far, including those
    // taken back.
    void GoBackTo(const Line& line) {
        _next = line.first;
        _done = false;
    }

private:
    Line Take(const Line& line) {
        _next = line.end;
        return line;
    }

    const ShapedText& _text;
    const TextBox& _box;
    const float _size;
    size_t _next = 0;
    bool _done = false, _splitAWord = false;
};

// An empty line fits even into negative room, which large margins can cause.
bool IsTooWide(float width, const TextBox& box) { return width > std::max(box.room.x, 0.0f) + FitTolerance; }

// Ignores the empty space above the first line and below the last one, which may be outside the box.
bool IsTooHigh(float height, float size, const TextBox& box) {
    // Two lines of size 20 with a spacing of 1.5 have a height of 60, but they fit into a room of
    // 50.
    return height - (box.lineSpacing - 1) * size > box.room.y + FitTolerance;
}

// Tries the layout without storing it and stops at the first line that does not fit. A split word
// counts as not fitting, so a text rather shrinks than breaks inside a word.
bool FitsAtSize(const ShapedText& text, const TextBox& box, float size) {
    LineBreaker breaker(text, box, size);
    for (float height = 0; !breaker.IsDone();) {
        const LineBreaker::Line line = breaker.Next(box.wrap);
        height += line.size * box.lineSpacing;
        if (IsTooWide(line.width, box) || IsTooHigh(height, size, box)) return false;
    }
    return !breaker.SplitAWord();
}

// Avoids a short last line in a centred text, by taking text from the line above.
LineBreaker::Line NextEvenLine(LineBreaker& breaker, const TextBox& box) {
    constexpr float ShortestPart = 0.4f, UpperPart = 0.58f, ShortestClause = 0.4f, LongestClause = 0.72f;
    const LineBreaker::Line line = breaker.Next(box.wrap);
    if (!box.wrap || box.alignment.x != 0.5f || breaker.EndsParagraph(line)) return line;
    // Looks ahead with a copy, so `breaker` still stands behind `line`. Only the last two lines of
    // a paragraph are changed.
    const LineBreaker::Line last = LineBreaker(breaker).Next(true);
    if (!breaker.EndsParagraph(last) || last.width > ShortestPart * line.width) return line;

    LineBreaker even(breaker);
    even.GoBackTo(line);
    // With widths of 100 and 20, both make 120. The upper line then ends at the last punctuation
    // mark between 48 and 86.4, or else is wrapped at 69.6.
    const float both = line.width + last.width;
    const float clause = breaker.WidthOfClause(line, ShortestClause * both, LongestClause * both);
    const float width = clause > 0 ? clause : UpperPart * both;
    even.Next(true, width);
    // Keeps the original line if the narrower one would split a word or push text into a third
    // line, as the height was judged by the number of lines before.
    if (even.SplitAWord() || even.Next(true).end != last.end) return line;
    breaker.GoBackTo(line);
    return breaker.Next(true, width);
}

// Shrinks to whole sizes, so that more labels have the same size and share their rasterised glyphs.
float LargestSizeThatFits(const ShapedText& text, const TextBox& box) {
    // Steps from 17.5 to 17, then 16. The loop ends at SmallestSize without a test, so the result
    // may still be too large for the box; Align reports that as overflow.
    float size = box.size;
    while (size > TextBox::SmallestSize && !FitsAtSize(text, box, size)) size = std::ceil(size) - 1;
    return size;
}

}  // namespace

void TextLayout::LayOut(const ShapedText& text, const TextBox& box) {
    _glyphs.clear();
    _lines.clear();
    _cut = false;
    _size = box.shrink ? LargestSizeThatFits(text, box) : box.size;
    AddLines(text, box);
    Align(box);
}

// Uses the box's full size: shrinking, ellipsis and the evening of centred lines play no part. The
// height includes the whole spacing of each line.
Vector2 TextLayout::Measure(const ShapedText& text, const TextBox& box) {
    Vector2 taken;
    for (LineBreaker breaker(text, box, box.size); !breaker.IsDone();) {
        const LineBreaker::Line line = breaker.Next(box.wrap);
        taken = {std::max(taken.x, line.width), taken.y + line.size * box.lineSpacing};
    }
    return taken;
}

void TextLayout::AddLines(const ShapedText& text, const TextBox& box) {
    LineBreaker breaker(text, box, _size);
    for (float height = 0; !breaker.IsDone();) {
        LineBreaker::Line next = NextEvenLine(breaker, box);
        // Taken before the line may be filled up below, so that its height still agrees with
        // `height`, even if the added glyphs are larger.
        const float size = next.size;
        height += size * box.lineSpacing;
        // Some text is left, and the line after this one would be too high. The copy reads that
        // line without moving `breaker`.
        const bool isLastThatFits =
            box.ellipsis && !breaker.IsDone() &&
            IsTooHigh(height + LineBreaker(breaker).Next(box.wrap).size * box.lineSpacing, _size, box);
        if (isLastThatFits) {  // Fills the line completely, not only to the last whole word.
            breaker.GoBackTo(next);
            next = breaker.Next(false);
        }

        const Rect rect = {0, -height, next.width, size * box.lineSpacing};
        Line line{_glyphs.size(), 0, breaker.CharacterOf(next.first), breaker.CharacterOf(next.end), rect, size};
        float pen = 0;
        for (size_t glyph = next.first; glyph < next.end; ++glyph) {
            _glyphs.push_back({text.glyphs[glyph], pen, breaker.SizeOf(text.glyphs[glyph])});
            pen += _glyphs.back().Width();
        }
        line.end = _glyphs.size();
        // Text left after a forced break needs an ellipsis even if this line is short: "a\nb" in a
        // box for one line ends with one after the "a".
        if ((isLastThatFits && line.endCharacter < text.marked.characters.size()) ||
            (box.ellipsis && IsTooWide(next.width, box)))
            EndWithEllipsis(text, line, box.room.x);
        // Must follow the ellipsis, which is cut in at the end of the reading order and needs x to
        // grow in that order.
        OrderByDirection(text, line);
        _lines.push_back(line);
        if (isLastThatFits) return;
    }
}

// Replaces the end of a line by an ellipsis, in the colour and the size of the character before it.
void TextLayout::EndWithEllipsis(const ShapedText& text, Line& line, float width) {
    const auto mustGo = [&](const Glyph& glyph) {
        return IsWhiteSpace(text.marked.characters[glyph.shape.character]) ||
               glyph.x + glyph.Width() + text.ellipsis.advance * glyph.size > width + FitTolerance;
    };
    // Removes either all glyphs of a character or none.
    for (size_t removed = line.endCharacter;
         _glyphs.size() > line.first && (mustGo(_glyphs.back()) || _glyphs.back().shape.character == removed);
         _glyphs.pop_back())
        removed = _glyphs.back().shape.character;

    Glyph ellipsis{text.ellipsis, 0, line.size};
    // The ellipsis needs a character of this line for its look, and one that keeps the glyphs
    // sorted by character for the search in XBefore. If nothing else is left, it is the line's
    // first.
    ellipsis.shape.character = uint32_t(line.firstCharacter);
    if (_glyphs.size() > line.first) {
        const Glyph& last = _glyphs.back();
        ellipsis.shape.character = last.shape.character;
        ellipsis.shape.level = last.shape.level;
        ellipsis.x = last.x + last.Width();
        ellipsis.size = last.size;
    }
    _glyphs.push_back(ellipsis);
    line.end = _glyphs.size();
    line.rect.width = ellipsis.x + ellipsis.Width();
    _cut = true;
}

// Moves the glyphs of words that are written from right to left to where they are seen.
void TextLayout::OrderByDirection(const ShapedText& text, const Line& line) {
    const std::span<Glyph> glyphs(_glyphs.data() + line.first, line.end - line.first);
    // An empty line also returns here, so `endCharacter - 1` below is a valid index.
    if (std::ranges::none_of(glyphs, [](const Glyph& glyph) { return glyph.shape.level > 0; })) return;
    std::vector<uint8_t> levels;
    for (const Glyph& glyph : glyphs) levels.push_back(glyph.shape.level);
    const auto isSpace = [&](const Glyph& glyph) {
        return IsWhiteSpace(text.marked.characters[glyph.shape.character]);
    };
    // The spaces at the line's end stay at the right, where they do not move the line. But a player who has typed a
    // space expects the caret where the next word begins.
    const bool endsParagraph = line.endCharacter == text.marked.characters.size() ||
                               text.breakAfter[line.endCharacter - 1] == LineBreak::Forced;
    if (!text.marked.isBeingTyped || !endsParagraph) {
        for (size_t end = glyphs.size(); end > 0 && isSpace(glyphs[end - 1]); --end) levels[end - 1] = 0;
    }
    float pen = 0;
    // Goes through the glyphs from left to right and sets x only. With widths of 1 and the order
    // 0, 2, 1, the glyphs get x = 0, 2, 1.
    for (const int32_t glyph : FindVisualOrder(levels)) {
        glyphs[size_t(glyph)].x = pen;
        pen += glyphs[size_t(glyph)].Width();
    }
}

void TextLayout::Align(const TextBox& box) {
    const float height = -_lines.back().rect.y;
    // The last line's y is minus the total height. With a height of 40 in a room of 100, an
    // alignment of 0.5 gives a top of 70, so the text reaches from 30 to 70.
    const float top = height + (box.room.y - height) * box.alignment.y;
    _overflows = !_glyphs.empty() && IsTooHigh(height, _size, box);
    for (Line& line : _lines) {
        line.rect.x = (box.room.x - line.rect.width) * box.alignment.x;
        line.rect.y += top;
        _overflows |= IsTooWide(line.rect.width, box);
    }
}

Rect TextLayout::CaretBefore(size_t character) const {
    const Line& line = *LineOf(character);
    return {XBefore(line, character), line.rect.y, 0, line.rect.height};
}

size_t TextLayout::CaretNear(Vector2 point) const {
    // Leaves out the last line from the search, so that a point below the text finds the last line
    // instead of the end of the list.
    const auto line = std::partition_point(_lines.begin(), _lines.end() - 1,
                                           [&](const Line& above) { return above.rect.y > point.y; });
    const std::span<const Glyph> glyphs = GlyphsOf(*line);
    size_t nearest = LastPlaceIn(*line);
    if (glyphs.empty()) return nearest;
    const Glyph& last = glyphs.back();
    // Spaces at the line's end can lie beyond its width, and the last glyph can stand at the left,
    // so the limit is the larger of both.
    const float x = std::clamp(point.x - line->rect.x, 0.0f, std::max(last.x + last.Width(), line->rect.width));
    float distance = std::abs(last.End() - x);
    for (const Glyph& glyph : glyphs) {
        // Glyphs without width, such as accents may be, are no places for a caret. On equal
        // distances the place found first stays.
        if (glyph.Width() <= 0 || std::abs(glyph.Start() - x) >= distance) continue;
        nearest = glyph.shape.character;
        distance = std::abs(glyph.Start() - x);
    }
    return nearest;
}

size_t TextLayout::CaretBeside(size_t character, bool toTheRight) const {
    const auto line = LineOf(character);
    const std::vector<CaretPlace> places = CaretPlacesIn(*line);
    // Has exactly the same x as its entry in `places`, since both come from XBefore. Where two
    // characters share an x, their numbers decide, so the caret cannot get stuck between them.
    const CaretPlace own = {XBefore(*line, character), character};
    if (toTheRight) {
        const auto next = std::ranges::upper_bound(places, own);
        if (next != places.end()) return next->second;
    } else {
        const auto next = std::ranges::lower_bound(places, own);
        if (next != places.begin()) return std::prev(next)->second;
    }
    // At the edge of a line, the right leads down in a text from left to right and up in one from
    // right to left. The caret enters the other line at the opposite edge.
    const bool goesDown = toTheRight != IsRightToLeft();
    if (line == (goesDown ? _lines.end() - 1 : _lines.begin())) return character;
    const std::vector<CaretPlace> beyond = CaretPlacesIn(goesDown ? *std::next(line) : *std::prev(line));
    return toTheRight ? beyond.front().second : beyond.back().second;
}

bool TextLayout::IsRightToLeft() const {
    const std::span<const Glyph> glyphs = GlyphsOf(_lines.front());
    const auto level = [](const Glyph& glyph) { return glyph.shape.level; };
    // The lowest level in the first line decides for the whole text, so a single word from right
    // to left among others does not count.
    return !glyphs.empty() && std::ranges::min_element(glyphs, {}, level)->IsRightToLeft();
}

std::vector<TextLayout::CaretPlace> TextLayout::CaretPlacesIn(const Line& line) const {
    // The place after the last character has no glyph of its own, so it is added first. This also
    // keeps the list from being empty, as CaretBeside expects.
    std::vector<CaretPlace> places = {{XBefore(line, LastPlaceIn(line)), LastPlaceIn(line)}};
    for (const Glyph& glyph : GlyphsOf(line))
        places.emplace_back(XBefore(line, glyph.shape.character), glyph.shape.character);
    std::ranges::sort(places);
    return places;
}

std::vector<TextLayout::Line>::const_iterator TextLayout::LineOf(size_t character) const {
    // A place where one line ends and another begins belongs to the lower line. Numbers past the
    // end fall to the last line.
    return std::partition_point(_lines.begin(), _lines.end() - 1,
                                [&](const Line& line) { return line.endCharacter <= character; });
}

// If another line follows, the place after the last character already belongs to that line.
size_t TextLayout::LastPlaceIn(const Line& line) const {
    // Compares addresses, so `line` must be an element of `_lines` and not a copy. Only the last
    // line can be without glyphs, which makes back() valid for the others.
    return &line == &_lines.back() ? line.endCharacter : GlyphsOf(line).back().shape.character;
}

float TextLayout::XBefore(const Line& line, size_t character) const {
    const std::span<const Glyph> glyphs = GlyphsOf(line);
    if (glyphs.empty()) return line.rect.x;
    // A character without a glyph of its own, as in a ligature, gets the start of the next glyph,
    // or the end of the last one.
    const auto glyph =
        std::ranges::partition_point(glyphs, [&](const Glyph& before) { return before.shape.character < character; });
    return line.rect.x + (glyph == glyphs.end() ? glyphs.back().End() : glyph->Start());
}
