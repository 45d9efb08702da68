#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/core/graphic.h"
#include "engine/ui/font/text_painter.h"
#include "engine/ui/text/text_keys.h"

// A text in a style of the theme, with the markup of engine/text/rich_text.h:
//
//     "Label": "btn_confirm"      a key
//     "Label": {"key": "btn_confirm", "style": "button", "shrink": true}
//     "Label": {"text": "", "style": "small", "align": "top_left", "wrap": false, "ellipsis": true, "richText": false}
class Label : public Graphic {
public:
    Label() { raycastTarget = false; }

    // The text with its markup.
    const std::string& Text() const;
    // Sets the text and removes the key, so that the text no longer changes with the language.
    void SetText(std::string_view text);

    // A label with a key shows the key's text in the player's language.
    const std::string& Key() const { return _key; }
    void SetKey(std::string_view key, TextKeys::Arguments arguments = {});

    // Changes the text but keeps the key, whose text returns when the language changes.
    void Rewrite(std::string_view text);

    // Turn the markup off for text that people typed.
    void SetRichText(bool on);

    void SetStyle(std::string_view name);
    float FontSize() const;  // The style's size, until another size is set.
    void SetFontSize(float size);
    void SetLineSpacing(float spacing);  // A multiple of the size. 0 means the style's.
    void SetAlignment(Anchor alignment);
    void SetWrap(bool wrap);

    // The width without wrapping.
    float PreferredWidth() const;
    // The height that the text needs at the label's current width.
    float PreferredHeight() const;

    // Whether the text is too large for its box, even after shrinking or cutting.
    bool Overflows() const { return Layout().Overflows(); }

    // The text without its tags.
    const MarkedText& Parsed() const { return Shaped().marked; }
    std::string ParsedText() const;

    // The pose of a character of Parsed(). The reference is valid until the text changes.
    CharacterPose& PoseOf(size_t character);

    // The link at a pixel of the screen, or null.
    const MarkedText::Link* LinkAt(Vector2 pixel) const;

    // The lines. Their coordinates start at LayoutOrigin, a point in the element's own units.
    const TextLayout& Layout() const;
    Vector2 LayoutOrigin() const { return GetRectTransform().GetRect().Min() - scroll; }
    Vector2 scroll;             // How far an input field has scrolled its text.
    bool isBeingTyped = false;  // Whether the label shows the text of an input field.

    Extent Measure(Axis axis) override;
    void Paint(Painter& painter) override;

    void ReadShort(JsonReader& json) { _key = json.Text(); }

protected:
    virtual std::string Preprocess(const std::string& text) const { return text; }
    void Reshape() const;

    Color DefaultColor() const override { return Ink().color; }

    std::string _linkColor;  // If set, links without a colour of their own get this theme colour and an underline.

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
    bool _shrink = false;
    bool _ellipsis = false;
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
