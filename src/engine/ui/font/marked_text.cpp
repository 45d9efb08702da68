/*
 * Turns a string with tags into the characters to show and their looks, links and sprites. The
 * parser cuts the input into pieces, hands those in brackets to TakeTag and appends as text what
 * TakeTag refuses, so a malformed tag stays visible. Tags for colour, size and style change only
 * the parser's state, which Append then stamps on the characters that follow. A parser serves for
 * one text, as Parse moves its result out.
 */
#include "engine/ui/font/marked_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

#include "engine/text/numbers.h"
#include "engine/text/utf8.h"
#include "engine/ui/paint/theme.h"

namespace {

// "#RGB", "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ReadHexColor(std::string_view text) {
    uint32_t digits = 0;
    const char* end = text.data() + text.size();
    // Expects a "#" at the start, which OpenColor has checked. Parsing must reach the end, so one
    // wrong character refuses the whole colour.
    if (std::from_chars(text.data() + 1, end, digits, 16).ptr != end) return {};
    // The factors double each digit: "#F80" gives 0xF00 * 0x1100 + 0x80 * 0x110 + 0 = 0xFF8800.
    if (text.size() == 4)
        return Color::Hex((digits & 0xF00) * 0x1100 + (digits & 0xF0) * 0x110 + (digits & 0xF) * 0x11);
    if (text.size() == 7) return Color::Hex(digits);
    if (text.size() == 9) return Color::Hex(digits >> 8, float(digits & 255) / 255);
    return {};
}

std::string_view WithoutQuotes(std::string_view value) {
    const bool quoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
    return quoted ? value.substr(1, value.size() - 2) : value;
}

class MarkupParser {
public:
    explicit MarkupParser(const Theme& theme) : _theme(theme) {}

    MarkedText Parse(std::string_view text) && {
        while (!text.empty()) {
            // The next piece ends behind a ">" or before a "<": it is either a whole tag or plain text.
            const size_t end = std::min(text.find_first_of("<>", 1), text.size());
            // The search starts at 1 to step over a leading "<", so a piece is never empty and the
            // loop ends. "a<b>c" gives "a", "<b>" and "c", while "<<b>" gives "<" as text and then
            // the tag.
            const std::string_view piece = text.substr(0, end + text.substr(end).starts_with('>'));
            const bool inBrackets = piece.starts_with('<') && piece.ends_with('>');
            if (!inBrackets || !TakeTag(piece.substr(1, piece.size() - 2))) Append(DecodeUtf8(piece));
            text.remove_prefix(piece.size());
        }
        return std::move(_text);
    }

private:
    struct Size {
        float value = 1;
        bool inUnits = false;
    };

    bool TakeTag(std::string_view tag) {
        if (const size_t equals = tag.find('='); equals != tag.npos) {
            return Open(tag.substr(0, equals), WithoutQuotes(tag.substr(equals + 1)));
        }
        if (tag.starts_with('/')) return Close(tag.substr(1));
        if (int* depth = DepthOf(tag)) {
            ++*depth;
            return true;
        }
        if (tag == "lt") Append(U"<");
        return tag == "lt";
    }

    bool Open(std::string_view name, std::string_view value) {
        if (name == "color") return OpenColor(value);
        if (name == "size") return OpenSize(value);
        const size_t here = _text.characters.size();
        if (name == "link") {
            // A link opened inside another replaces it, as only one number is kept. The open link
            // is therefore the last in `links`, and Append moves its end along.
            _link = int(_text.links.size());
            _text.links.push_back({std::string(value), here, here});
        } else if (name == "sprite name") {
            _text.sprites.push_back({std::string(value), here});
            Append({&MarkedText::SpriteCharacter, 1});
        } else {
            return false;
        }
        return true;
    }

    bool OpenColor(std::string_view value) {
        const std::optional<Color> color = value.starts_with('#') ? ReadHexColor(value) : _theme.FindColor(value);
        if (color) _colors.push_back(*color);
        return color.has_value();
    }

    bool OpenSize(std::string_view value) {
        const bool percent = value.ends_with('%');
        float number = 0;
        if (!TypeParse::TryParse(value.substr(0, value.size() - percent), number)) return false;
        if (!std::isfinite(number) || number < 0) return false;
        // Sizes in nested tags are not multiplied, the innermost one counts. "150%" becomes 1.5
        // times the text's size, "20" becomes 20 units.
        _sizes.push_back({percent ? number / 100 : number, !percent});
        return true;
    }

    // A closing tag with nothing open is accepted and vanishes. Depths stop at 0, so that a stray
    // "</b>" does not cancel the next "<b>".
    bool Close(std::string_view name) {
        if (int* depth = DepthOf(name)) {
            *depth = std::max(*depth - 1, 0);
        } else if (name == "color") {
            if (!_colors.empty()) _colors.pop_back();
        } else if (name == "size") {
            if (!_sizes.empty()) _sizes.pop_back();
        } else if (name == "link") {
            _link = -1;
        } else {
            return false;
        }
        return true;
    }

    int* DepthOf(std::string_view name) {
        return name == "b" ? &_bold : name == "i" ? &_italic : name == "u" ? &_underlined : nullptr;
    }

    void Append(std::u32string_view characters) {
        const Size size = _sizes.empty() ? Size{} : _sizes.back();
        TextLook look{_bold > 0, _italic > 0, _underlined > 0, {}, size.value, size.inUnits, _link};
        if (!_colors.empty()) look.color = _colors.back();
        // Compares with the last look only: "a<b>b</b>c" gives three looks and the numbers 0, 1,
        // 2, although the first and the third look are equal.
        if (_text.looks.empty() || _text.looks.back() != look) _text.looks.push_back(look);

        _text.characters += characters;
        // Needs the new characters in place: resize fills up to their count and leaves earlier
        // numbers alone.
        _text.lookNumbers.resize(_text.characters.size(), uint32_t(_text.looks.size() - 1));
        if (_link >= 0) _text.links.back().end = _text.characters.size();
    }

    const Theme& _theme;
    MarkedText _text;
    int _bold = 0, _italic = 0, _underlined = 0;  // The number of open tags.
    std::vector<Color> _colors;
    std::vector<Size> _sizes;
    int _link = -1;
};

}  // namespace

MarkedText ParseMarkup(std::string_view richText, const Theme& theme) { return MarkupParser(theme).Parse(richText); }

MarkedText WithoutMarkup(std::string_view text) {
    MarkedText plain;
    plain.characters = DecodeUtf8(text);
    plain.lookNumbers.resize(plain.characters.size());
    // The look numbers are all 0, so this one default look must exist.
    plain.looks.resize(1);
    return plain;
}
