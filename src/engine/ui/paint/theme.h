#pragma once

#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/math_json.h"

// Lengths are in units of the interface. Colours are names from the theme, or empty for none.
struct TextStyle {
    std::string font = "regular";
    float size = 18;
    std::string color = "ink";
    std::string outline;
    float outlineWidth = 0;
    std::string shadow;
    Vector2 shadowOffset = {0, -2};
    float lineSpacing = 1.25f;  // From baseline to baseline, as a multiple of the size.

    RECORD(TextStyle, font, size, color, outline, outlineWidth, shadow, shadowOffset, lineSpacing)
};

// The files of a font. A character usually comes from the first of them that has it.
struct FontFiles {
    struct Face {
        // The name of a file anywhere below the system's font folders. A "*" stands for the name of the character's
        // script, such as Thai. Such a file may be missing.
        std::string file;
        int index = 0;  // The face's index in a font collection.
        RECORD(Face, file, index)
    };
    std::vector<Face> faces;
    std::string bold;  // The name of the theme's font for <b>. Empty if this font is bold itself.

    RECORD(FontFiles, faces, bold)
};

// The colours, fonts and text styles of content/theme.json. An unknown name gives a stand-in.
class Theme {
public:
    explicit Theme(std::string_view text);

    Color ColorOf(std::string_view name) const;
    std::optional<Color> FindColor(std::string_view name) const;  // Null for an unknown name, instead of a stand-in.
    const TextStyle& StyleOf(std::string_view name) const;
    const FontFiles& FontOf(std::string_view name) const;

    // Chinese words that line breaks keep whole.
    std::span<const std::u32string> WholeWords() const { return _wholeWords; }

private:
    template <typename T>
    using ByName = std::map<std::string, T, std::less<>>;

    template <typename T>
    const T& Find(const ByName<T>& things, std::string_view name, const char* kind, const T& standIn) const;

    ByName<Color> _colors;
    ByName<TextStyle> _styles;
    ByName<FontFiles> _fonts;
    std::vector<std::u32string> _wholeWords;
    mutable std::set<std::string, std::less<>> _reported;
};
