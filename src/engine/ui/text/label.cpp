#include "engine/ui/text/label.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/utf8.h"

namespace {

void MarkLinks(MarkedText& text, Color color) {
    for (TextLook& look : text.looks) {
        if (look.link < 0 || look.color) continue;
        look.color = color;
        look.underlined = true;
    }
}

// The relative luminance, from 0 to 1.
float LightnessOf(Color color) {
    const auto light = [](float channel) { return std::pow(channel, 2.2f); };
    return 0.21f * light(color.r) + 0.72f * light(color.g) + 0.07f * light(color.b);
}

// Makes a colour in a text readable: dark if the ink is dark, light if the ink is light.
Color SuitedTo(Color ink, Color color) {
    constexpr float Darkest = 0.4f, Lightest = 0.14f;
    const float lightness = LightnessOf(color);
    if (LightnessOf(ink) < 0.25f) {
        const float part = std::min(1.0f, std::pow(Lightest / std::max(lightness, Lightest), 1 / 2.2f));
        return {color.r * part, color.g * part, color.b * part, color.a};
    }
    const float missing = std::clamp((Darkest - lightness) / (1 - lightness), 0.0f, 1.0f);
    return Lerp(color, {1, 1, 1, color.a}, std::pow(missing, 1 / 2.2f));
}

}  // namespace

const std::string& Label::Text() const {
    if (_key.empty() || std::exchange(_keyIsLookedUp, true)) return _text;
    auto& keys = GetScope().Need<TextKeys>();
    keys.languageChanged.Listen(*this, [this] {
        if (_key.empty()) return;
        _keyIsLookedUp = false;
        _poses.clear();
        Reshape();
    });
    return _text = keys.lookUp(_key, _arguments);
}

void Label::SetText(std::string_view text) {
    _key.clear();
    Rewrite(text);
}

void Label::SetKey(std::string_view key, TextKeys::Arguments arguments) {
    if (key.empty()) return _key.clear();
    if (key == _key && arguments == _arguments) return;
    _key = key;
    _arguments = std::move(arguments);
    _keyIsLookedUp = false;
    _poses.clear();
    Reshape();
}

void Label::Rewrite(std::string_view text) {
    if (text == Text()) return;
    _text = text;
    _poses.clear();
    Reshape();
}

void Label::SetRichText(bool on) {
    if (std::exchange(_richText, on) != on) Reshape();
}

void Label::SetStyle(std::string_view name) {
    if (name == _style) return;
    _style = name;
    _knownStyle = nullptr;
    _ink.reset();
    Reshape();
}

float Label::FontSize() const { return _fontSize > 0 ? _fontSize : Style().size; }

void Label::SetFontSize(float size) {
    if (std::exchange(_fontSize, size) != size) GetRectTransform().MarkLayoutDirty();
}

void Label::SetLineSpacing(float spacing) {
    if (std::exchange(_lineSpacing, spacing) != spacing) GetRectTransform().MarkLayoutDirty();
}

void Label::SetAlignment(Anchor alignment) { _align = Anchors::Of(alignment); }

void Label::SetWrap(bool wrap) {
    if (std::exchange(_wrap, wrap) != wrap) GetRectTransform().MarkLayoutDirty();
}

float Label::PreferredWidth() const {
    TextBox box = Box();
    box.wrap = false;
    return std::ceil(TextLayout::Measure(Shaped(), box).x);
}

float Label::PreferredHeight() const { return Text().empty() ? 0 : std::ceil(TextLayout::Measure(Shaped(), Box()).y); }

std::string Label::ParsedText() const { return EncodeUtf8(Parsed().characters); }

CharacterPose& Label::PoseOf(size_t character) {
    _poses.resize(Parsed().characters.size());
    return _poses.at(character);
}

const MarkedText::Link* Label::LinkAt(Vector2 pixel) const {
    const Vector2 point = GetRectTransform().FromScreen(pixel) - LayoutOrigin();
    for (const MarkedText::Link& link : Parsed().links) {
        bool hit = false;
        Layout().ForEachArea(link.first, link.end, [&](const Rect& area) { hit |= area.Contains(point); });
        if (hit) return &link;
    }
    return nullptr;
}

const TextLayout& Label::Layout() const {
    const ShapedText& shaped = Shaped();
    if (const TextBox box = Box(); box != _laidOutIn) {
        _layout.LayOut(shaped, box);
        _laidOutIn = box;
    }
    return _layout;
}

Extent Label::Measure(Axis axis) {
    const float preferred = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight();
    const bool givesWay = _shrink || _ellipsis || (_wrap && axis == Axis::Horizontal);
    return {givesWay ? 0 : preferred, preferred, 0};
}

void Label::Paint(Painter& painter) {
    const float scale = painter.Scale(), before = std::exchange(_paintedScale, scale);
    if (Text().empty()) return;
    TextInk ink = Ink();
    ink.color = GetColor();
    const TextLayout& layout = Layout();
    const bool scaleIsChanging = before != 0 && std::abs(scale - before) > 1e-5f;
    TextPainter(painter, GetScope().Need<GlyphCache>(), LayoutOrigin(), scaleIsChanging)
        .Paint(Shaped(), layout, ink, _poses);
}

void Label::Reshape() const {
    _shaped.reset();
    GetRectTransform().MarkLayoutDirty();
}

const TextStyle& Label::Style() const {
    if (!_knownStyle) _knownStyle = &GetScope().Need<Theme>().StyleOf(_style);
    return *_knownStyle;
}

const TextInk& Label::Ink() const {
    if (_ink) return *_ink;
    const auto named = [&](const std::string& name) {
        return name.empty() ? Color{0, 0, 0, 0} : GetScope().Need<Theme>().ColorOf(name);
    };
    const TextStyle& style = Style();
    return _ink.emplace(
        TextInk{named(style.color), named(style.outline), style.outlineWidth, named(style.shadow), style.shadowOffset});
}

const ShapedText& Label::Shaped() const {
    if (_shaped) return *_shaped;
    Scope& scope = GetScope();
    const auto& theme = scope.Need<Theme>();
    MarkedText marked = _richText ? ParseMarkup(Preprocess(Text()), theme) : WithoutMarkup(Text());
    marked.isBeingTyped = isBeingTyped;
    for (TextLook& look : marked.looks) {
        if (look.color) look.color = SuitedTo(Ink().color, *look.color);
    }
    if (!_linkColor.empty()) MarkLinks(marked, theme.ColorOf(_linkColor));
    _laidOutIn.reset();
    return _shaped.emplace(
        ShapeText(std::move(marked), Style().font, theme, scope.Need<Fonts>(), scope.Need<Sprites>()));
}

TextBox Label::Box() const {
    const float lineSpacing = _lineSpacing > 0 ? _lineSpacing : Style().lineSpacing;
    return {GetRectTransform().Size(), _align.Middle(), FontSize(), lineSpacing, _wrap, _shrink, _ellipsis};
}
