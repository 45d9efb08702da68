/*
 * Writes and removes the tags of label markup, and turns stack traces into text with links. The
 * Set functions wrap a text as it is, so typed text has to go through EscapeMarkup first.
 * StripMarkup goes the other way: it cuts markup into pieces and drops those that IsMarkupTag
 * knows. The Append functions and the other colour overloads build on the Set functions, so a
 * change to a tag there reaches them too, but IsMarkupTag has to follow it.
 */
#include "engine/text/rich_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/type_name.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"
#include "engine/text/utf8.h"

namespace {

constexpr std::string_view LessThanTag = "<lt>";

// Expects the tag with both brackets. LessThanTag is not in the lists, because StripMarkup has to
// replace it instead of dropping it.
bool IsMarkupTag(std::string_view tag) {
    constexpr std::string_view Whole[] = {"<b>",  "</b>",    "<i>",      "</i>",   "<u>",
                                          "</u>", "</link>", "</color>", "</size>"};
    constexpr std::string_view WithValue[] = {"<link=", "<color=", "<size=", "<sprite name="};
    // A tag with a value is known by its start alone, so "<size=abc>" counts as markup too.
    return std::ranges::count(Whole, tag) ||
           std::ranges::any_of(WithValue, [&](std::string_view start) { return tag.starts_with(start); });
}

int ChannelByte(float channel) { return int(std::nearbyint(std::clamp(channel, 0.0f, 1.0f) * 255)); }

std::string LinkStackLine(std::string_view line) {
    const size_t asset = line.find("Assets/");
    if (asset == line.npos) return std::string(line);
    const std::vector<std::string_view> place = Miscs::Split(line.substr(asset), ':');
    // Split returns at least one piece, so fewer than two means that no colon follows the path and
    // there is no line number to link to.
    if (place.size() < 2) return std::string(line);
    return fmt::format(R"({0} in <a href="{1}" line="{2}">{1}:{2}</a>)", line.substr(0, line.find(" in ")), place[0],
                       place[1]);
}

}  // namespace

std::string Miscs::EscapeMarkup(std::string_view text) {
    std::string escaped;
    // A ">" can stay, because without a "<" before it StripMarkup takes it for plain text.
    for (const char character : text) character == '<' ? escaped += LessThanTag : escaped += character;
    if (!HasRightToLeftLetters(DecodeUtf8(text))) return escaped;
    // An isolate, so that the text does not change the order of what is written around it.
    constexpr std::string_view FirstStrongIsolate = "\u2068", PopDirectionalIsolate = "\u2069";
    return fmt::format("{}{}{}", FirstStrongIsolate, escaped, PopDirectionalIsolate);
}

std::string Miscs::StripMarkup(std::string_view richText) {
    std::string plain;
    // The search for the end starts at 1 to step over the bracket that opens a piece, so a piece
    // has at least one byte and the loop ends. "a<b>c < d" is cut into "a", "<b>", "c " and "< d",
    // of which only "<b>" is dropped.
    while (!richText.empty()) {
        // The next piece ends behind a ">" or before a "<": it is either a whole tag or plain text.
        const size_t end = std::min(richText.find_first_of("<>", 1), richText.size());
        const bool closes = richText.substr(end).starts_with('>');
        const std::string_view piece = richText.substr(0, end + closes);
        if (piece == LessThanTag) {
            plain += '<';
        } else if (!closes || !IsMarkupTag(piece)) {
            // Unknown tags such as "<x>" and a "<" that is never closed are kept as they were
            // typed.
            plain += piece;
        }
        richText.remove_prefix(piece.size());
    }
    return plain;
}

std::string Miscs::SetBold(std::string_view text) { return fmt::format("<b>{}</b>", text); }

std::string Miscs::SetItalics(std::string_view text) { return fmt::format("<i>{}</i>", text); }

std::string Miscs::SetUnderline(std::string_view text) { return fmt::format("<u>{}</u>", text); }

std::string Miscs::SetLink(std::string_view text, std::string_view link) {
    return fmt::format("<link={}>{}</link>", link, text);
}

std::string Miscs::SetSize(std::string_view text, float size) { return fmt::format("<size={}>{}</size>", size, text); }

std::string Miscs::SetSizePercent(std::string_view text, float percent) {
    return fmt::format("<size={}%>{}</size>", percent, text);
}

std::string Miscs::SetColor(std::string_view text, std::string_view colorHex) {
    return fmt::format("<color={}>{}</color>", colorHex, text);
}

// Alpha is written even if the color is opaque: full red gives "<color=#FF0000FF>".
std::string Miscs::SetColor(std::string_view text, Color color) { return SetColor(text, ToHtmlRgba(color)); }

std::string Miscs::SetColor(int value, Color color) { return SetColor(NumberText(value), color); }

std::string Miscs::SetColor(float value, Color color) { return SetColor(NumberText(value), color); }

std::string Miscs::ToHtmlRgba(Color color) { return fmt::format("{}{:02X}", ToHtmlRgb(color), ChannelByte(color.a)); }

std::string Miscs::ToHtmlRgb(Color color) {
    return fmt::format("#{:02X}{:02X}{:02X}", ChannelByte(color.r), ChannelByte(color.g), ChannelByte(color.b));
}

// The tagged text is complete before `target` grows, so `text` may be a view of `target` itself.
// The same holds for the next three.
std::string& Miscs::AppendBoldText(std::string& target, std::string_view text) { return target += SetBold(text); }

std::string& Miscs::AppendItalicsText(std::string& target, std::string_view text) { return target += SetItalics(text); }

std::string& Miscs::AppendTextSize(std::string& target, std::string_view text, float size) {
    return target += SetSize(text, size);
}

std::string& Miscs::AppendColorText(std::string& target, std::string_view text, std::string_view colorHex) {
    return target += SetColor(text, colorHex);
}

std::string Miscs::ToSpriteName(std::string_view name) { return fmt::format("<sprite name={}>", name); }

std::string Miscs::ToSpriteName(int value, std::string_view prefixSpriteName, std::string_view suffixSpriteName) {
    std::string sprites = prefixSpriteName.empty() ? "" : ToSpriteName(prefixSpriteName);
    // Widening comes before abs, because the smallest int has no positive counterpart in int. A
    // value of -105 gives the sprites n1, n0 and n5, and 0 gives n0.
    for (const char digit : std::to_string(std::abs(int64_t(value)))) sprites += ToSpriteName(std::string{'n', digit});
    return suffixSpriteName.empty() ? sprites : sprites + ToSpriteName(suffixSpriteName);
}

std::string Miscs::Repeat(std::string_view text, int repeatCount) {
    std::string repeated;
    for (int count = 0; count < repeatCount; ++count) repeated += text;
    return repeated;
}

std::string Miscs::GetVantorFormatStacktrace(const std::exception& failure, std::string_view stackTrace) {
    // typeid looks through the reference at the object, so this names the derived class that was
    // thrown.
    std::string text = fmt::format("{}: {}\n", TypeName(typeid(failure)), failure.what());
    if (stackTrace.empty()) return text;
    // Each piece gets a line break, so a trace that already ends in one gains an empty line.
    for (const std::string_view line : Split(stackTrace, '\n')) text += LinkStackLine(line) + '\n';
    return text;
}
