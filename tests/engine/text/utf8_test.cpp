#include "engine/text/utf8.h"

#include <gmock/gmock.h>

namespace utf8_test {

TEST(Utf8, GoesThereAndBack) {
    EXPECT_EQ(DecodeUtf8("aé城😀"), U"aé城😀");
    EXPECT_EQ(EncodeUtf8(U"aé城😀"), "aé城😀");
}

TEST(Utf8, ReplacesWhatIsBrokenAndKeepsTheRest) {
    const std::pair<const char*, const char32_t*> cases[] = {
        {"\x80z", U"\uFFFDz"},
        {"\xE5\x9Fz", U"\uFFFD\uFFFDz"},                    // A sequence that is cut short.
        {"z\xE5", U"z\uFFFD"},                              // A text that ends within a sequence.
        {"\xC0\xBC", U"\uFFFD\uFFFD"},                      // "<" in an overlong encoding.
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},            // A surrogate.
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},  // Beyond the range of Unicode.
    };
    for (const auto& [bytes, characters] : cases) EXPECT_EQ(DecodeUtf8(bytes), characters);
}

}  // namespace utf8_test
