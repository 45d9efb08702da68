#include "engine/ui/paint/theme.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/text/utf8.h"

namespace {

template <typename Map>
void ReadByName(JsonReader& json, Map& things) {
    std::string_view name;
    for (json.BeginObject(); json.NextMember(name);) ReadValue(json, things[std::string(name)]);
}

}  // namespace

Theme::Theme(std::string_view text) {
    JsonReader json(text, "the theme");
    std::string_view member;
    for (json.BeginObject(); json.NextMember(member);) {
        if (member == "colors") {
            ReadByName(json, _colors);
        } else if (member == "styles") {
            ReadByName(json, _styles);
        } else if (member == "fonts") {
            ReadByName(json, _fonts);
        } else if (member == "whole_words") {
            std::vector<std::string> words;
            ReadValue(json, words);
            if (std::ranges::count(words, "") > 0) json.Fail("an empty word");
            for (const std::string& word : words) _wholeWords.push_back(DecodeUtf8(word));
        } else {
            json.Fail("unknown member " + std::string(member));
        }
    }
}

template <typename T>
const T& Theme::Find(const ByName<T>& things, std::string_view name, const char* kind, const T& standIn) const {
    if (const auto found = things.find(name); found != things.end()) return found->second;
    if (!_reported.contains(name)) LogError("The theme has no {} \"{}\".", kind, *_reported.emplace(name).first);
    return standIn;
}

Color Theme::ColorOf(std::string_view name) const { return Find(_colors, name, "colour", Color::Hex(0xFF00FF)); }

std::optional<Color> Theme::FindColor(std::string_view name) const {
    const auto found = _colors.find(name);
    return found == _colors.end() ? std::nullopt : std::optional(found->second);
}

const TextStyle& Theme::StyleOf(std::string_view name) const {
    static const TextStyle plain;
    return Find(_styles, name, "text style", plain);
}

const FontFiles& Theme::FontOf(std::string_view name) const {
    static const FontFiles none;
    return Find(_fonts, name, "font", _fonts.empty() ? none : _fonts.begin()->second);
}
