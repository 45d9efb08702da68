#include "engine/ui/font/text_layout.h"

#include <map>
#include <set>

#include "engine/text/rich_text.h"
#include "engine/ui/font/test_fonts.h"
#include "support/expected_log.h"

namespace text_layout_test {

using testing::ElementsAre;
using namespace std::string_literals;

struct TextLayoutTest : TestFonts {
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        for (const TextLayout::Line& line : layout.Lines())
            lines.push_back(EncodeUtf8(
                text.marked.characters.substr(line.firstCharacter, line.endCharacter - line.firstCharacter)));
        return lines;
    }

    static constexpr char32_t FirstHebrewLetter = 0x5D0;

    // Replaces capital letters by Hebrew ones.
    static std::string Hebrew(std::string_view text) {
        std::u32string characters = DecodeUtf8(text);
        for (char32_t& character : characters) {
            if (character >= U'A' && character <= U'Z') character += FirstHebrewLetter - U'A';
        }
        return EncodeUtf8(characters);
    }

    // Returns the first line as it is seen, from left to right, with capital letters in place of Hebrew ones.
    std::string Seen(std::string_view richText, const TextBox& box = {}) {
        Set(richText, box);
        std::map<float, char32_t> byPlace;
        for (const TextLayout::Glyph& glyph : layout.GlyphsOf(layout.Lines().front())) {
            const char32_t character = text.marked.characters[glyph.shape.character];
            const bool isEllipsis = glyph.shape.face == text.ellipsis.face && glyph.shape.index == text.ellipsis.index;
            const bool isHebrew = character >= FirstHebrewLetter && character < 0x600;
            if (glyph.Width() <= 0) continue;
            byPlace[glyph.x] = isEllipsis ? U'…' : isHebrew ? character - FirstHebrewLetter + U'A' : character;
        }
        std::u32string seen;
        for (const auto& [place, character] : byPlace) seen += character;
        return EncodeUtf8(seen);
    }

    float WidthOf(std::string_view richText) {
        Set(richText);
        return layout.Lines().front().rect.width;
    }
};

TEST_F(TextLayoutTest, BreaksByEachLanguagesRules) {
    const auto broken = [&](std::string_view richText, float width) {
        Set(richText, {.room = {width, 300}, .size = 20});
        EXPECT_FALSE(layout.Overflows());
        return Lines();
    };
    EXPECT_THAT(broken("Build a stone wall", 100), ElementsAre("Build a ", "stone wall"));
    EXPECT_THAT(broken("墙与塔与门。守住", 100), ElementsAre("墙与塔与", "门。守住"))
        << "no line begins with a full stop";
    EXPECT_THAT(broken("建造城（墙）", 80), ElementsAre("建造城", "（墙）")) << "nor ends with an opening bracket";
    EXPECT_THAT(broken("建造城Wall墙", 80), ElementsAre("建造城", "Wall墙"));
    EXPECT_THAT(broken("建造城<sprite name=food>墙", 100), ElementsAre("建造城", "\uFFFC墙"));
    EXPECT_THAT(broken("0000000000", 60), ElementsAre("00000", "00000"));
    EXPECT_THAT(broken("a\r\n\nb\n", 60), ElementsAre("a\r\n", "\n", "b\n", ""));
}

TEST_F(TextLayoutTest, KeepsTogetherWhatReadersOfChineseDo) {
    const auto broken = [&](std::string_view richText) {
        Set(richText, {.room = {120, 300}, .size = 20});
        return Lines();
    };
    EXPECT_THAT(broken("建造城墙守住。"), ElementsAre("建造城墙", "守住。")) << "no line of a single character";
    EXPECT_THAT(broken("建造城墙守住家\n建造城墙守住家"), ElementsAre("建造城墙", "守住家\n", "建造城墙", "守住家"));
    EXPECT_THAT(broken("已经准备好战斗开始"), ElementsAre("已经准备好", "战斗开始")) << "no word is torn";
    EXPECT_THAT(broken("在镇外建造采石坑"), ElementsAre("在镇外建造", "采石坑")) << "nor one of the game's own";
    EXPECT_THAT(broken("等待敌人在30秒后"), ElementsAre("等待敌人在", "30秒后"));
    EXPECT_THAT(broken("等待敌人的第3波来"), ElementsAre("等待敌人的", "第3波来"));
    EXPECT_THAT(broken("木材（放不下）"), ElementsAre("木材", "（放不下）"));
    EXPECT_THAT(broken("等待敌人再来30（波）"), ElementsAre("等待敌人再来", "30（波）"));
    EXPECT_THAT(broken("城（建造城墙守住家）"), ElementsAre("城（建造城墙", "守住家）")) << "unless it is long";
}

TEST_F(TextLayoutTest, LeavesNoWordAloneBelowACentredText) {
    const auto broken = [&](std::string_view richText, float width) {
        Set(richText, {.room = {width, 300}, .alignment = {0.5f, 0.5f}, .size = 20});
        return Lines();
    };
    EXPECT_THAT(broken("建造城墙守住家", 120), ElementsAre("建造城墙", "守住家"));
    EXPECT_THAT(broken("建造城墙，守住大家的家园", 220), ElementsAre("建造城墙，", "守住大家的家园"))
        << "a clause stays whole";
    EXPECT_THAT(broken("建造城墙守住家园", 120), ElementsAre("建造城墙", "守住家园"));
    EXPECT_THAT(broken("建造城墙守住家\n好", 120), ElementsAre("建造城墙", "守住家\n", "好"));
    EXPECT_THAT(broken("Wallwallwall Wa", 125), ElementsAre("Wallwallwall ", "Wa")) << "nor is a word split for it";
}

TEST_F(TextLayoutTest, KernsAndTakesEachCharacterFromAFaceThatHasIt) {
    EXPECT_LT(WidthOf("AV"), WidthOf("A") + WidthOf("V"));
    EXPECT_GT(WidthOf("<b>Wall</b>"), WidthOf("Wall"));
    EXPECT_FLOAT_EQ(WidthOf("“城”"), 3 * 18) << "among ideographs, quotation marks are as wide as they";
    EXPECT_FLOAT_EQ(WidthOf("“城。”"), 3.5f * 18);
    EXPECT_LT(WidthOf("“"), 9);

    Set("a城■∞\U0010FFFD");
    for (size_t glyph = 0; glyph < 5; ++glyph) EXPECT_EQ(text.glyphs.at(glyph).index == 0, glyph == 4) << glyph;
}

TEST_F(TextLayoutTest, ShowsNamesOfAllScriptsAndEmoji) {
    for (const char* name : {"สมชาย", "राजेश", "محمد", "דוד", "রহিম", "முருகன்", "ლევან", "Արամ", "ශ්‍රී",
                             "བསྟན་འཛིན", "Ἀλέξης", "김민준"}) {
        for (const char* font : {"regular", "bold", "display"}) {
            Set(name, {}, font);
            for (const ShapedGlyph& glyph : text.glyphs) EXPECT_NE(glyph.index, 0u) << name << " in " << font;
        }
    }
    // Among them are a flag, a family, a skin tone and an emoji of this decade. Other faces have the ♂, too.
    for (const char* emoji : {"🇩🇪", "👨‍👩‍👧", "🤷‍♂️", "👋🏽", "❤️", "🫠"}) {
        Set(std::string("Ann ") + emoji);
        const ShapedGlyph& last = text.glyphs.at(4);
        EXPECT_TRUE(last.index != 0 && last.face->IsColored()) << emoji;
        for (size_t glyph = 5; glyph < text.glyphs.size(); ++glyph) EXPECT_EQ(text.glyphs[glyph].advance, 0) << emoji;
    }
}

TEST_F(TextLayoutTest, OrdersWordsThatAreReadFromRightToLeft) {
    EXPECT_EQ(Seen(Hebrew("ABC")), "CBA");
    EXPECT_EQ(Seen(Hebrew("ABC 12")), "12 CBA");
    EXPECT_EQ(Seen(Hebrew("bob ABC")), "bob CBA");
    EXPECT_EQ(Seen(Hebrew("ABC, bob")), "bob ,CBA");
    EXPECT_EQ(Seen(Miscs::EscapeMarkup(Hebrew("ABC")) + " 12 wins"), "CBA 12 wins") << "a name moves no other words";
    EXPECT_EQ(Seen(Hebrew("ABCDEFGH"), {.room = {60, 30}, .wrap = false, .ellipsis = true}), "…DCBA");
    EXPECT_EQ(Seen(Hebrew("ABCD EFGH"), {.room = {60, 100}}), "DCBA ") << "each line has its own order";
}

TEST_F(TextLayoutTest, ABoxOfTheMeasuredSizeHoldsTheTextAndOthersAlignIt) {
    Set("A wall <size=200%>of</size> 石头\nand more ");
    const Vector2 size = TextLayout::Measure(text, {});
    EXPECT_FLOAT_EQ(size.y, (36 + 18) * 1.25f);
    layout.LayOut(text, {.room = size});
    EXPECT_EQ(layout.Lines().size(), 2u);
    EXPECT_FALSE(layout.Overflows());

    layout.LayOut(text, {.room = {400, 200}, .alignment = {1, 0}});
    EXPECT_FLOAT_EQ(layout.Lines().back().rect.Max().x, 400);
    EXPECT_NEAR(layout.Lines().back().rect.y, 0, 0.001f);

    layout.LayOut(text, {.room = size - Vector2{1, 0}, .wrap = false});
    EXPECT_TRUE(layout.Overflows());
    layout.LayOut(text, {.room = size - Vector2{0, 10}});
    EXPECT_TRUE(layout.Overflows());
}

TEST_F(TextLayoutTest, ShrinksAsFarAsNeededButNotBelowWhatCanBeRead) {
    Set("建造城墙", {.room = {70, 30}, .size = 24, .shrink = true});
    EXPECT_EQ(layout.Size(), 17);
    EXPECT_FALSE(layout.Overflows());

    Set("Headquarters", {.room = {110, 300}, .size = 24, .shrink = true});
    EXPECT_THAT(Lines(), ElementsAre("Headquarters")) << "rather than breaking a word";

    Set("建造<size=50%>城墙", {.room = {40, 20}, .size = 24, .shrink = true});
    EXPECT_TRUE(layout.Overflows());
    for (const TextLayout::Line& line : layout.Lines()) EXPECT_EQ(line.size, 14);
}

TEST_F(TextLayoutTest, EndsInAnEllipsisWhereItIsCut) {
    for (const bool wrap : {true, false}) {
        Set("The enemy comes from the north at the break of day", {.room = {120, 50}, .wrap = wrap, .ellipsis = true});
        EXPECT_EQ(layout.Lines().size(), wrap ? 2u : 1u);
        EXPECT_EQ(layout.GlyphsOf(layout.Lines().back()).back().shape.index, text.ellipsis.index);
        EXPECT_GT(layout.Lines().back().rect.width, 100);
        EXPECT_FALSE(layout.Overflows());
    }
    Set("", {.room = {-10, 24}, .ellipsis = true});
    EXPECT_FALSE(layout.IsCut());
    Set("Fits\n", {.room = {120, 24}, .ellipsis = true});
    EXPECT_FALSE(layout.IsCut());
    EXPECT_FALSE(layout.Overflows());
}

TEST_F(TextLayoutTest, ACaretIsFoundWhereItIsShown) {
    Set("one 二三 four\n\nfive", {.room = {80, 200}, .alignment = {0.5f, 0.5f}});
    for (size_t place = 0; place <= text.marked.characters.size(); ++place)
        EXPECT_EQ(layout.CaretNear(layout.CaretBefore(place).Center()), place);
    EXPECT_EQ(layout.CaretNear({-100, 1000}), 0u);
    EXPECT_EQ(layout.CaretNear({1000, -1000}), text.marked.characters.size());
}

// Walks through each text with the Left and Right keys.
TEST_F(TextLayoutTest, TheCaretMovesAsItIsSeenAndReachesEachPlace) {
    for (const std::string& shown :
         {"ab cd"s, Hebrew("AB CD"), "ab " + Hebrew("CD") + " ef", Hebrew("AB") + " cd 12", "a👨‍👩‍👧b"s}) {
        Set(shown);
        size_t place = 0;
        for (size_t step = 0; step < 20; ++step) place = layout.CaretBeside(place, false);
        std::set<size_t> reached = {place};
        for (size_t next = 0; (next = layout.CaretBeside(place, true)) != place; place = next) {
            ASSERT_TRUE(reached.insert(next).second) << shown;
            EXPECT_GE(layout.CaretBefore(next).x, layout.CaretBefore(place).x) << shown;
        }
        EXPECT_EQ(reached.size(), shown.ends_with("b") ? 4u : text.marked.characters.size() + 1) << shown;
    }
    Set("ab\n\n" + Hebrew("CD") + "\nef");
    size_t place = 0, steps = 0;
    while (layout.CaretBeside(place, true) != place && steps < 20) place = layout.CaretBeside(place, true), ++steps;
    EXPECT_EQ(steps, text.marked.characters.size()) << "line by line";
}

TEST_F(TextLayoutTest, MarksOnlyTheCharactersThatAreMeant) {
    Set("ab " + Hebrew("CDE"));
    std::vector<Rect> areas;
    layout.ForEachArea(1, 4, [&](const Rect& area) { areas.push_back(area); });  // From b to C, which is at the right.
    ASSERT_EQ(areas.size(), 2u);
    EXPECT_EQ(areas[0].x, layout.CaretBefore(1).x);
    EXPECT_EQ(areas[1].x, layout.CaretBefore(4).x);
    EXPECT_EQ(areas[1].Max().x, layout.CaretBefore(3).x);
}

TEST_F(TextLayoutTest, AFontThatIsNotInstalledIsLoggedOnce) {
    const Theme lacking(R"({"fonts": {"regular": {"faces": [{"file": "Nowhere.ttf"}]}}})");
    const ExpectedLog missing("Nowhere.ttf");
    text = ShapeText(WithoutMarkup("two words"), "regular", lacking, fonts, sprites);
    layout.LayOut(text, {.room = {10, 10}, .ellipsis = true});
    EXPECT_EQ(missing.Lines().size(), 1u);
}

}  // namespace text_layout_test
