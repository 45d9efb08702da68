#include "engine/ui/font/text_painter.h"

#include <cstdlib>
#include <random>

#include "engine/text/rich_text.h"
#include "engine/ui/font/test_fonts.h"

namespace text_painter_test {

struct TextPainterTest : TestFonts {
    const QuadList& Paint(float scale, Vector2 corner = {}, bool scaleIsChanging = false,
                          std::vector<CharacterPose> poses = {}) {
        atlas.ClearIfFull();
        painter.Begin({1280, 720});
        painter.SetPlace(Matrix4::Placed({}, {}, {scale, scale, 1}));
        TextPainter(painter, glyphs, corner, scaleIsChanging).Paint(text, layout, ink, poses);
        return painter.Quads();
    }

    TextInk ink;
};

TEST_F(TextPainterTest, AtRestEachPixelOfAGlyphLiesOnOneOfTheScreen) {
    ink = {{}, {0, 0, 0, 1}, 2, {0, 0, 0, 1}, {0, -1.3f}};
    Set("Wall 城墙", {.room = {301, 55}, .alignment = {0.5f, 0.5f}});
    for (const float scale : {0.8f, 1.0f, 1.5f}) {
        const QuadList& list = Paint(scale, {10.3f, 20.7f});
        EXPECT_EQ(list.quads.size(), 3 * 6u);
        EXPECT_EQ(list.draws.size(), 1u);
        for (const auto& quad : list.quads) {
            const Vector2 min = quad[0].position;
            EXPECT_LT(Distance(min, Vector2{std::round(min.x), std::round(min.y)}), 0.01f);
            EXPECT_LT(Distance(quad[2].position - min, (quad[2].uv - quad[0].uv) * Atlas::PageSize), 0.01f);
        }
    }
}

TEST_F(TextPainterTest, MovingAndScalingDoNotFloodTheAtlas) {
    Set("Victory 胜利");
    Paint(1);
    const size_t atRest = glyphs.Count();
    for (int step = 0; step < 100; ++step) Paint(1, Vector2{0.37f, 0.11f} * float(step));
    EXPECT_EQ(glyphs.Count(), atRest);
    for (int step = 0; step < 100; ++step) Paint(0.015f * float(step), {}, true);
    EXPECT_LE(glyphs.Count(), 4 * atRest);
}

TEST_F(TextPainterTest, ForgetsItsGlyphsWhenTheAtlasIsCleared) {
    Set("Wall");
    Paint(1);
    atlas.Clear();
    Set("x");
    Paint(1);
    EXPECT_EQ(glyphs.Count(), 1u);
}

TEST_F(TextPainterTest, PosesMoveScaleAndHideSingleCharacters) {
    Set("abcd");
    const auto before = Paint(1).quads;
    const auto after =
        Paint(1, {}, false, {{.offset = {0, 5}}, {.offset = {}, .visible = false}, {.offset = {}, .scale = 2}}).quads;
    ASSERT_EQ(after.size(), 3u);
    EXPECT_EQ(after[0][0].position, (before[0][0].position + Vector2{0, 5}));
    EXPECT_NEAR(Distance(after[1][0].position, after[1][2].position),
                2 * Distance(before[2][0].position, before[2][2].position), 0.01f);
    EXPECT_EQ(after[2][0].position, before[3][0].position);
}

TEST_F(TextPainterTest, EveryInlineSpriteOfTheGameIsThere) {
    Set(Miscs::ToSpriteName(1234567890, "n.", "n,") +
        "<sprite name=crit><sprite name=coin><sprite name=endless_money><sprite name=bond_flame><sprite name=wood>");
    EXPECT_EQ(Paint(1).quads.size(), 17u);
}

TEST_F(TextPainterTest, OfAHugeTextOnlyWhatIsSeenIsDrawn) {
    for (const char* piece :
         {"x", "城", "word ", "\n", "\u0301", "<", "<b>", "<color=", "<link=a>x", "<size=400>W", "\xFF"}) {
        for (const bool wrap : {true, false}) {
            Set("a" + Miscs::Repeat(piece, 100'000), {.room = {600, 300}, .wrap = wrap, .shrink = true});
            if (piece != std::string_view("\u0301")) {
                EXPECT_LT(Paint(1).quads.size(), 3000u) << piece;
            }
        }
    }
}

// Set FUZZ_ROUNDS=100000 for a longer run.
TEST_F(TextPainterTest, SurvivesAnyText) {
    const std::string pieces[] = {"<",
                                  ">",
                                  "</",
                                  "=",
                                  "\"",
                                  "%",
                                  "#",
                                  "<b>",
                                  "</b>",
                                  "<i>",
                                  "<u>",
                                  "<lt>",
                                  "<size=",
                                  "<size=1e30>",
                                  "<size=0%>",
                                  "</size>",
                                  "<color=",
                                  "<color=#F00>",
                                  "</color>",
                                  "<link=",
                                  "<link=1>",
                                  "</link>",
                                  "<sprite name=crit>",
                                  "<sprite",
                                  "12",
                                  " ",
                                  "\n",
                                  "\r",
                                  "\t",
                                  "word",
                                  "城墙",
                                  "。",
                                  "“",
                                  "\u0301",
                                  "\u200D",
                                  "\u00AD",
                                  "\uFFFC",
                                  "\uFFFF",
                                  "😀",
                                  "🇩🇪",
                                  "🇩",
                                  "1️⃣",
                                  "مرحبا",
                                  "कि",
                                  std::string(1, '\0')};
    const char* rounds = std::getenv("FUZZ_ROUNDS");
    std::mt19937 random(1);
    const auto below = [&](size_t end) { return random() % end; };
    ink = {{}, {0, 0, 0, 1}, 2, {0, 0, 0, 1}, {0, -2}};

    for (int round = rounds ? std::atoi(rounds) : 300; round > 0 && !HasFailure(); --round) {
        std::string richText;
        for (size_t count = below(30); count > 0; --count) {
            const size_t kind = below(12);
            richText += kind == 0   ? std::string(1, char(below(256)))
                        : kind == 1 ? EncodeUtf8(std::u32string{char32_t(below(0x110000))})
                                    : pieces[below(std::size(pieces))];
        }
        SCOPED_TRACE(testing::PrintToString(richText));
        Set(richText, {{float(below(300)) - 20, float(below(100))},
                       {0.5f, 0.5f},
                       float(14 + below(20)),
                       1.25f,
                       !below(2),
                       !below(2),
                       !below(2)});

        size_t next = 0;
        for (const TextLayout::Line& line : layout.Lines())
            EXPECT_EQ(std::exchange(next, line.endCharacter), line.firstCharacter);
        EXPECT_TRUE(layout.IsCut() || next == text.marked.characters.size());
        EXPECT_LE(layout.CaretNear(layout.CaretBefore(below(next + 2)).Center()), next);
        for (const auto& quad : Paint(0.5f * float(below(4)), {100, 100}, !below(2)).quads)
            EXPECT_TRUE(std::isfinite(quad[0].position.x + quad[2].position.y));
    }
}

}  // namespace text_painter_test
