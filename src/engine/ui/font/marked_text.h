#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

class Theme;

// The look of a character, as requested by the tags around it.
struct TextLook {
    bool bold = false, italic = false, underlined = false;
    std::optional<Color> color;
    float size = 1;            // A multiple of the text's size, unless sizeInUnits is true.
    bool sizeInUnits = false;  // Whether `size` is in units of the interface.
    int link = -1;

    bool operator==(const TextLook&) const = default;
};

// A text without its tags. Character numbers are indexes in `characters`.
struct MarkedText {
    static constexpr char32_t SpriteCharacter = 0xFFFC;

    struct Link {
        std::string id;
        size_t first = 0, end = 0;  // The characters [first, end).
    };
    struct InlineSprite {
        std::string name;
        size_t character = 0;
    };

    std::u32string characters;
    std::vector<uint32_t> lookNumbers;  // For each character, an index in `looks`.
    std::vector<TextLook> looks;
    std::vector<Link> links;
    std::vector<InlineSprite> sprites;
    bool isBeingTyped = false;  // Allows line breaks inside Chinese words, so that words do not jump during typing.

    const TextLook& LookOf(size_t character) const { return looks[lookNumbers[character]]; }
};

// Reads the tags of engine/text/rich_text.h. Unknown tags stay as text.
MarkedText ParseMarkup(std::string_view richText, const Theme& theme);

// Treats tags as plain text.
MarkedText WithoutMarkup(std::string_view text);
