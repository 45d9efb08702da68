/*
 * Checks the small helpers for numbers, colours, collections, bytes and Base64 by calling them
 * with fixed values. The tests share no state. Failing input is reported in two ways: TryParse
 * answers false and writes 0, while the integer list, decompression and Base64 readers throw
 * std::invalid_argument.
 */
#include <gmock/gmock.h>

#include "engine/containers/collections.h"
#include "engine/math/color_space.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"
#include "engine/text/numbers.h"

namespace miscs_test {

using testing::ElementsAre;

TEST(Numbers, AreComparedAndRoundedForDisplays) {
    EXPECT_TRUE(Miscs::Approximately(1.0f, 1.0009f));
    EXPECT_FALSE(Miscs::Approximately(1.0f, 1.001f));
    EXPECT_TRUE(Miscs::Approximately(1.0, 1.00009));
    EXPECT_FALSE(Miscs::Approximately(Vector3{1, 1, 1}, Vector3{1, 1, 1.1f}));
    EXPECT_FLOAT_EQ(Miscs::Truncate(1.239f, 2), 1.23f);
    EXPECT_FLOAT_EQ(Miscs::Truncate(-1.239f, 2), -1.23f);
    EXPECT_EQ(Miscs::Truncate(INFINITY, 0), 2147483648.0f);
    // Ties go to the even neighbour: 2.5 becomes 2, 3.5 becomes 4, and -1.25 becomes -1.2.
    EXPECT_EQ(Miscs::Round(2.5f, 0), 2);
    EXPECT_EQ(Miscs::Round(3.5, 0), 4);
    EXPECT_EQ(Miscs::Round(-1.25, 1), -1.2);
}

TEST(Numbers, AreReadFromWholeTexts) {
    double number = 7;
    EXPECT_TRUE(TypeParse::TryParse("1.5", number));
    EXPECT_EQ(number, 1.5);
    for (const auto* text : {"", "x", "1,5", "1.5x"}) {
        EXPECT_FALSE(TypeParse::TryParse(text, number)) << text;
        // Only the first pass, which starts from 1.5, shows that a failure overwrites the old
        // value.
        EXPECT_EQ(number, 0);
    }

    EXPECT_THAT(Miscs::ToIntList("1|-2|3"), ElementsAre(1, -2, 3));
    EXPECT_EQ(Miscs::ToIntString({1, -2, 3}), "1|-2|3");
    EXPECT_THAT(Miscs::ToIntList(Miscs::ToIntString({})), ElementsAre());
    // An empty part is refused although a wholly empty list is not, and 3000000000 exceeds an int.
    for (const auto* text : {"1||2", "|1", "1|", "1|x", "3000000000"}) {
        EXPECT_THROW(Miscs::ToIntList(text), std::invalid_argument) << text;
    }
}

TEST(Colors, TurnToLightAndBack) {
    EXPECT_NEAR(Miscs::GammaToLinearSpace(0.5f), 0.214f, 0.001f);
    // 0.02 lies on the straight piece of the sRGB curve near black, and 1.5 beyond the usual
    // range.
    for (const float value : {0.0f, 0.02f, 0.5f, 1.0f, 1.5f}) {
        EXPECT_NEAR(Miscs::LinearToGammaSpace(Miscs::GammaToLinearSpace(value)), value, 1e-5f);
    }
    EXPECT_EQ(Miscs::ToLinearColorSpace({0, 1, 0, 0.5f}), (Color{0, 1, 0, 0.5f}));
}

TEST(Collections, AnswerShortQuestions) {
    const std::vector<std::string> keys = {"wood", "stone"};
    const std::vector<int> targets = {3, 5};
    // Target 3 yields "sto", which is no key, so the search has to go on to 5 and "stone".
    EXPECT_TRUE(Miscs::ContainOneOf(keys, targets, [](int length) { return std::string("stone").substr(0, length); }));
    EXPECT_FALSE(Miscs::ContainOneOf(keys, targets, [](int) { return "ink"; }));
    EXPECT_EQ(Miscs::IndexOrLast(keys, 5), "stone");
    EXPECT_EQ(Miscs::IndexOrLast(keys, -1), "");

    OrderedMap<int, int> map = {{1, 1}, {2, 2}, {3, 3}, {4, 4}};
    Miscs::RemoveIf(map, [](const auto& entry) { return entry.second % 2 == 0; });
    EXPECT_THAT(map, ElementsAre(testing::Pair(1, 1), testing::Pair(3, 3)));
}

TEST(Bytes, HoldNumbersAndCompressedTexts) {
    // 258 is 1 * 256 + 2, and the lowest byte comes first.
    EXPECT_THAT(Miscs::ToBytes(258), ElementsAre(2, 1, 0, 0));
    for (const int number : {258, -1, INT32_MIN}) EXPECT_EQ(Miscs::ToInt(Miscs::ToBytes(number), 0), number);
    EXPECT_THROW(Miscs::ToInt(Miscs::ToBytes(1), 1), std::out_of_range);

    std::string text;
    // The digits repeat every 190 characters, 38,000 in all, so the compressed text has to stay
    // below 760.
    for (int i = 0; i < 20000; ++i) text += std::to_string(i % 100);
    EXPECT_LT(Miscs::Compress(text).size(), text.size() / 50);
    EXPECT_EQ(Miscs::Decompress(Miscs::Compress(text)), text);
    EXPECT_EQ(Miscs::Decompress(Miscs::Compress("")), "");
    EXPECT_THROW(Miscs::Decompress("no Base64!"), std::invalid_argument);
    EXPECT_THROW(Miscs::Decompress(EncodeBase64("no gzip stream")), std::invalid_argument);
    // 64 characters are whole Base64 groups, so the failure comes from the gzip stream that ends
    // early.
    EXPECT_THROW(Miscs::Decompress(Miscs::Compress(text).substr(0, 64)), std::invalid_argument);
}

TEST(Base64, MatchesTheStandard) {
    // One to three bytes cover both paddings and none; the last case yields the values 62 and 63.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\xBF", "+/+/"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(EncodeBase64(bytes), text);
        EXPECT_EQ(DecodeBase64(text), bytes);
    }
    EXPECT_EQ(DecodeBase64(" Zm\r\n9v\n"), "foo");
    for (const auto* text : {"Zg", "Zg=", "Z===", "Zg==Zg==", "Zm9*", "===="}) {
        EXPECT_THROW(DecodeBase64(text), std::invalid_argument) << text;
    }
}

}  // namespace miscs_test
