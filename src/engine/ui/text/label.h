#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/core/graphic.h"
#include "engine/ui/font/text_painter.h"
#include "engine/ui/text/text_keys.h"

// A text in a style of the theme, with the markup of engine/text/rich_text.h. It is shaped and laid out when they
// are next needed, so setting things costs little, and setting the same again nothing. Pointers go through it.
//
//     "Label": "btn_confirm"      a key
//     "Label": {"key": "btn_confirm", "style": "button", "shrink": true}
//     "Label": {"text": "", "style": "small", "align": "top_left", "wrap": false, "ellipsis": true, "richText": false}
class Label : public Graphic {
public:
    Label() { raycastTarget = false; }

    // With its markup. Setting a text drops the key.
    const std::string& Text() const;
    void SetText(std::string_view text);

    // The text is then that of the key, in whatever language the player chooses.
    const std::string& Key() const { return _key; }
    void SetKey(std::string_view key, TextKeys::Arguments arguments = {});

    // For effects that take their own tags out: another text, which leaves the key for the next change of language.
    void Rewrite(std::string_view text);

    // Off for what people typed.
    void SetRichText(bool on);

    void SetStyle(std::string_view name);
    float FontSize() const;  // The style's, until one is set.
    void SetFontSize(float size);
    void SetLineSpacing(float spacing);  // As a multiple of the size. 0 for the style's.
    void SetAlignment(Anchor alignment);
    void SetWrap(bool wrap);

    // Of all its lines unbroken, and of the lines in the width that it has.
    float PreferredWidth() const;
    float PreferredHeight() const;

    // The text leaves its box, although it has shrunk or been cut where that is allowed.
    bool Overflows() const { return Layout().Overflows(); }

    // What is shown, without the tags.
    const MarkedText& Parsed() const { return Shaped().marked; }
    std::string ParsedText() const;

    // One for each of the parsed characters. They last until the text changes.
    CharacterPose& PoseOf(size_t character);

    // The link at a pixel of the screen, or null.
    const MarkedText::Link* LinkAt(Vector2 pixel) const;

    // Its lines, from this point of the element's own units.
    const TextLayout& Layout() const;
    Vector2 LayoutOrigin() const { return GetRectTransform().GetRect().Min() - scroll; }
    Vector2 scroll;             // For a field whose text is longer than it.
    bool isBeingTyped = false;  // For a field, too.

    Extent Measure(Axis axis) override;
    void Paint(Painter& painter) override;

    void ReadShort(JsonReader& json) { _key = json.Text(); }

protected:
    // What is parsed in place of a new text.
    virtual std::string Preprocess(const std::string& text) const { return text; }
    void Reshape() const;

    Color DefaultColor() const override { return Ink().color; }

    std::string _linkColor;  // Of the theme. With one, links that have no colour get it, and are underlined.

private:
    const TextStyle& Style() const;
    const TextInk& Ink() const;
    const ShapedText& Shaped() const;
    TextBox Box() const;

    mutable std::string _text;
    std::string _key;
    std::string _style = "body";
    float _fontSize = 0, _lineSpacing = 0;
    Anchors _align = {{0.5f, 0.5f}, {0.5f, 0.5f}};
    bool _wrap = true;
    bool _shrink = false;    // Until it fits, but not below 14.
    bool _ellipsis = false;  // In place of what still does not fit.
    bool _richText = true;

    TextKeys::Arguments _arguments;
    mutable bool _keyIsLookedUp = false;

    mutable const TextStyle* _knownStyle = nullptr;
    mutable std::optional<TextInk> _ink;
    mutable std::optional<ShapedText> _shaped;
    mutable std::optional<TextBox> _laidOutIn;
    mutable TextLayout _layout;
    mutable std::vector<CharacterPose> _poses;
    float _paintedScale = 0;

public:
    RECORD_OF_BASE(Label, Graphic, _text, _key, _style, _fontSize, _align, _wrap, _shrink, _ellipsis, _richText,
                   _linkColor)
};
