#pragma once

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/text/utf8.h"
#include "engine/ui/font/text_painter.h"

// Shapes a text with the game's theme, fonts and sprites.
struct TestFonts : testing::Test {
    void Set(std::string_view richText, const TextBox& box = {.room = {600, 300}}, std::string_view font = "regular") {
        text = ShapeText(ParseMarkup(richText, theme), font, theme, fonts, sprites);
        layout.LayOut(text, box);
    }

    const Theme theme{ReadFile(PackedDataFolder() / "Theme.json").value()};
    Sprites sprites{PackedDataFolder()};
    Fonts fonts;
    Atlas atlas;
    GlyphCache glyphs{atlas};
    Painter painter{atlas};
    ShapedText text;
    TextLayout layout;
};
