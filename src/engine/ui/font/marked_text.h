#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

class Theme;

// What the tags around a character ask for.
struct TextLook {
    bool bold = false, italic = false, underlined = false;
    std::optional<Color> color;
    float size = 1;            // A multiple of the text's size,
    bool sizeInUnits = false;  // or a size of its own.
    int link = -1;

    bool operator==(const TextLook&) const = default;
};

// A text with its tags taken out. Characters are counted by their place in it, an inline sprite as one.
struct MarkedText {
    static constexpr char32_t SpriteCharacter = 0xFFFC;

    struct Link {
        std::string id;
        size_t first = 0, end = 0;  // Its characters.
    };
    struct InlineSprite {
        std::string name;
        size_t character = 0;
    };

    std::u32string characters;
    std::vector<uint32_t> lookNumbers;  // For each character.
    std::vector<TextLook> looks;
    std::vector<Link> links;
    std::vector<InlineSprite> sprites;
    bool isBeingTyped = false;  // Then lines break where they are full, so that nothing hops while one types on.

    const TextLook& LookOf(size_t character) const { return looks[lookNumbers[character]]; }
};

// Knows the tags of engine/text/rich_text.h; a colour may also be a name of the theme. A tag that is unknown or has a
// senseless value stays as characters. One that is never closed lasts to the end, and one that closes nothing is
// dropped.
MarkedText ParseMarkup(std::string_view richText, const Theme& theme);

// For what people typed: every character stands for itself.
MarkedText WithoutMarkup(std::string_view text);
