/*
 * Checks the text helpers: tags are written, escaped and stripped, stack traces gain links, and
 * numbers and widths are fitted for display. The setters return new text and can be nested,
 * whereas the appending functions extend the string they are given.
 */
#include "engine/text/rich_text.h"

#include <gmock/gmock.h>

#include <climits>

#include "engine/text/strings.h"

namespace rich_text_test {

using namespace Miscs;

TEST(RichText, WritesTags) {
    EXPECT_EQ(SetColor("x", Color{1, 0, 0}), "<color=#FF0000FF>x</color>");
    // Channels are clamped before they become bytes: 2 gives FF, -1 gives 00, and 0.5 * 255 is
    // rounded to 128, which is 80 in hexadecimal.
    EXPECT_EQ(SetColor(0.1f * 3, Color{2, -1, 0.5f, 0.2f}), "<color=#FF008033>0.3</color>");
    EXPECT_EQ(SetSize(SetSizePercent("x", 90), 12.5f), "<size=12.5><size=90%>x</size></size>");
    EXPECT_EQ(ToSpriteName(-42, "", "x"), "<sprite name=n4><sprite name=n2><sprite name=x>");
    // The magnitude of INT_MIN does not fit an int, yet its digits have to start with 2.
    EXPECT_THAT(ToSpriteName(INT_MIN, "plus", ""), testing::StartsWith("<sprite name=plus><sprite name=n2>"));
    std::string text = "a";
    AppendColorText(AppendBoldText(text, "b"), "c", "red");
    EXPECT_EQ(text, "a<b>b</b><color=red>c</color>");
}

TEST(RichText, StripsOnlyItsOwnTags) {
    const std::string all = SetLink(SetUnderline(SetItalics(SetBold(SetSize(SetColor("木", "red"), 9)))), "shop");
    EXPECT_EQ(StripMarkup(ToSpriteName("wood") + all), "木");
    EXPECT_EQ(StripMarkup("1 < 2 <b>and</b> 3 > 2, <wave> <<i>> <color=red"), "1 < 2 and 3 > 2, <wave> <> <color=red");
}

TEST(RichText, WhatPeopleTypeIsShownAsItStands) {
    // Typed text might close the surrounding colour or, when it ends in an opening bracket, join
    // the tag that follows; escaping has to prevent both.
    for (const char* name : {"<size=900>Big", "</color><link=x>", "<lt>", "<<b>b>", "a<", "<sprite name=wood>"})
        EXPECT_EQ(StripMarkup(SetColor(EscapeMarkup(name), "red") + SetBold("!")), name + std::string("!"));
}

TEST(RichText, LinksTheAssetsOfAStackTrace) {
    EXPECT_EQ(GetVantorFormatStacktrace(std::range_error("far"), "at Aim () in /g/Assets/aim.txt:12\nat Tick ()"),
              "std::range_error: far\n"
              "at Aim () in <a href=\"Assets/aim.txt\" line=\"12\">Assets/aim.txt:12</a>\nat Tick ()\n");
}

TEST(Strings, WritesNumbersInAFormat) {
    // Ties go away from zero, so 0.125 gives 0.13; 999.96 is rounded before it is grouped, and
    // what rounds to 0 loses its minus.
    const std::tuple<double, const char*, const char*> cases[] = {
        {12.5, "0.##", "12.5"},
        {50, "0.##", "50"},
        {0.125, "0.##", "0.13"},
        {-0.001, "0.##", "0"},
        {2, "0.0#", "2.0"},
        {99.5, "0", "100"},
        {100, "0.#", "100"},
        {2, "F1", "2.0"},
        {1234.567, "F2", "1234.57"},
        {99.5, "F0", "100"},
        {-123456.78, "N1", "-123,456.8"},
        {999.96, "N1", "1,000.0"},
        {1234567, "N0", "1,234,567"},
    };
    for (const auto& [value, format, text] : cases) EXPECT_EQ(NumberText(value, format), text);
}

TEST(Strings, LimitsTheWidthAndCutsNoCharacter) {
    // A limit of 6 allows 12 narrow units. Wide characters take 2 and each code point of an emoji
    // 4: "Ann " and the flag make 4 + 8 = 12, while "Anna " makes 13 and loses the whole flag.
    const std::pair<std::string, std::string> cases[] = {
        {"abcdefghijkl", "abcdefghijkl"},
        {"abcdefghijklm", "abcdefghijkl"},
        {"一二三四五六七", "一二三四五六"},
        {"一二三四五abc", "一二三四五ab"},
        {"éééééééééééé", "éééééééééééé"},
        {"ÿÿÿÿÿÿÿ", "ÿÿÿÿÿÿ"},
        {"一二三四五🌲", "一二三四五"},
        {"Ann 🇩🇪", "Ann 🇩🇪"},
        {"Anna 🇩🇪", "Anna "},
    };
    for (const auto& [text, kept] : cases)
        EXPECT_EQ(LimitStringWithinLength(text, 6), (LimitedText{text != kept, kept}));
    EXPECT_FALSE(LimitStringWithinLength("abc", 0).wasCut);
}

}  // namespace rich_text_test
