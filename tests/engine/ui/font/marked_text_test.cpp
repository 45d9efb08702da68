#include "engine/ui/font/marked_text.h"

#include "engine/text/rich_text.h"
#include "engine/ui/font/test_fonts.h"

namespace marked_text_test {

using MarkedTextTest = TestFonts;

TEST_F(MarkedTextTest, TagsNestAndEndOneByOne) {
    const MarkedText marked = ParseMarkup(
        "a<b><color=#FF000080>b<color=gold><size=150%>c<size=30><i><u>d</u></i></size></size></color>e</color></b>f",
        theme);
    ASSERT_EQ(marked.characters, U"abcdef");
    const Color red = Color::Hex(0xFF0000, 128 / 255.0f), gold = theme.ColorOf("gold");
    EXPECT_EQ(marked.LookOf(0), TextLook{});
    EXPECT_EQ(marked.LookOf(1), (TextLook{true, false, false, red}));
    EXPECT_EQ(marked.LookOf(2), (TextLook{true, false, false, gold, 1.5f}));
    EXPECT_EQ(marked.LookOf(3), (TextLook{true, true, true, gold, 30, true}));
    EXPECT_EQ(marked.LookOf(4), marked.LookOf(1));
    EXPECT_EQ(marked.LookOf(5), TextLook{});
}

TEST_F(MarkedTextTest, KnowsTheCharactersOfLinksAndSprites) {
    const MarkedText marked = ParseMarkup("看 <link=\"a=b\">x <sprite name=n.></link><link=2>y", theme);
    EXPECT_THAT(marked.links, testing::ElementsAre(testing::FieldsAre("a=b", 2, 5), testing::FieldsAre("2", 5, 6)));
    EXPECT_THAT(marked.sprites, testing::ElementsAre(testing::FieldsAre("n.", 4)));
}

TEST_F(MarkedTextTest, WhatIsNoTagIsShown) {
    for (const char* kept : {"1 < 2 > 0", "<wave>x</wave>", "<", "<>", "<b", "<color=#12>", "<color=#>",
                             "<color=plaid>", "<size=nan>", "<size=-1>", "<size=>", "<sprite>"})
        EXPECT_EQ(EncodeUtf8(ParseMarkup(kept, theme).characters), kept);
    EXPECT_EQ(ParseMarkup("</b></color></size></link>a<<b>b", theme).characters, U"a<b");

    const std::string typed = "<b><lt><sprite name=x>";
    EXPECT_EQ(EncodeUtf8(ParseMarkup(Miscs::EscapeMarkup(typed), theme).characters), typed);
    EXPECT_EQ(EncodeUtf8(WithoutMarkup(typed).characters), typed);
}

}  // namespace marked_text_test
