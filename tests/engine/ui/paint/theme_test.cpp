#include "engine/ui/paint/theme.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/math/color_space.h"
#include "engine/ui/paint/sprites.h"
#include "support/expected_log.h"

namespace theme_test {

float Contrast(Color a, Color b) {
    const auto luminance = [](Color color) {
        const Color light = Miscs::ToLinearColorSpace(color);
        return 0.2126f * light.r + 0.7152f * light.g + 0.0722f * light.b + 0.05f;
    };
    return std::max(luminance(a) / luminance(b), luminance(b) / luminance(a));
}

TEST(Theme, EachTextColourStandsOutFromItsGround) {
    const Theme theme(ReadFile(PackedDataFolder() / "Theme.json").value());
    const std::map<std::string, std::vector<std::string>> textsOn = {
        {"parchment", {"ink", "ink_soft", "ink_good", "ink_lack", "link"}},
        {"wood", {"cream", "cream_soft", "gold", "good", "lack"}},
        {"accent", {"cream"}},
    };
    for (const auto& [ground, texts] : textsOn) {
        for (const std::string& text : texts)
            EXPECT_GE(Contrast(theme.ColorOf(text), theme.ColorOf(ground)), 4.5f) << text << " on " << ground;
    }
}

TEST(Sprites, AreFoundByNameOrPathAndWhatIsMissingStandsIn) {
    Sprites sprites(PackedDataFolder());
    EXPECT_EQ(sprites.Get("home"), sprites.Get("Icons/InGame/Common/home"));
    EXPECT_EQ(sprites.GetInline("food"), sprites.Get("resource_icon_food"));
    EXPECT_FALSE(sprites.Find("Icons/../Icons/InGame/Common/home"));
    const ExpectedLog log("no_such_sprite");
    EXPECT_EQ(sprites.Get("no_such_sprite"), sprites.Get("missing"));
}

}  // namespace theme_test
