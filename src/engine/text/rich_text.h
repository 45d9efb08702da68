#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/math/color.h"

// The markup of labels: <b>, <i>, <u>, <link=id>, <color=#RRGGBBAA>, <size=n> and <size=n%>.
// Without a closing tag: <sprite name=x> and <lt>.
namespace Miscs {

// Escapes typed text for use in markup: each "<" becomes <lt>.
std::string EscapeMarkup(std::string_view text);

// Removes the markup and the sprites from a text.
std::string StripMarkup(std::string_view richText);

std::string SetBold(std::string_view text);
std::string SetItalics(std::string_view text);
std::string SetUnderline(std::string_view text);
std::string SetLink(std::string_view text, std::string_view link);
std::string SetSize(std::string_view text, float size);
std::string SetSizePercent(std::string_view text, float percent);

// `colorHex` may also be a name, such as "red".
std::string SetColor(std::string_view text, std::string_view colorHex);
std::string SetColor(std::string_view text, Color color);
std::string SetColor(int value, Color color);
std::string SetColor(float value, Color color);

std::string ToHtmlRgba(Color color);  // "#RRGGBBAA"
std::string ToHtmlRgb(Color color);   // "#RRGGBB"

// These append the text with its markup to `target`, and return `target`.
std::string& AppendBoldText(std::string& target, std::string_view text);
std::string& AppendItalicsText(std::string& target, std::string_view text);
std::string& AppendTextSize(std::string& target, std::string_view text, float size);
std::string& AppendColorText(std::string& target, std::string_view text, std::string_view colorHex);

// The markup of an inline picture.
std::string ToSpriteName(std::string_view name);

// The digits of a number as the sprites "n0" to "n9", without its sign.
std::string ToSpriteName(int value, std::string_view prefixSpriteName, std::string_view suffixSpriteName);

std::string Repeat(std::string_view text, int repeatCount);

// Returns an exception's type and message, then the stack trace. Places such as "Assets/a.txt:12" become links.
std::string GetVantorFormatStacktrace(const std::exception& failure, std::string_view stackTrace = {});

}  // namespace Miscs
