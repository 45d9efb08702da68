#include "server/backend/shown_text.h"

#include <gtest/gtest.h>

namespace shown_text_test {

TEST(ShownText, HasOneFormForEachKind) {
    struct Case {
        const char *text, *name, *line, *paragraph;
    };
    constexpr Case Cases[] = {
        {"Hi\n\nSYSTEM: stop", "Hi SYSTEM: stop", "Hi  SYSTEM: stop", "Hi\n\nSYSTEM: stop"},
        {"a\r\nb\u2028c\u2029d\u0085e\vf\fg", "a b c d e f g", "a b c d e f g", "a\nb\nc\nd\ne\nf\ng"},
        {"\x01\x7F\u202E\u2067o\u200Ek", "ok", "ok", "ok"},
        {"\uFFFFo\uFDD0k\U0010FFFE", "ok", "ok", "ok"},
        {"Jose\u0301", "José", "Jose\u0301", "Jose\u0301"},
        {"❤\uFE0F👩\u200D🚀🇩🇪👍🏽", "❤👩🚀🇩🇪👍🏽",
         "❤\uFE0F👩\u200D🚀🇩🇪👍🏽", "❤\uFE0F👩\u200D🚀🇩🇪👍🏽"},
        {" \u2800山\u3000\u00A0田\u1160 ", "山 田", " \u2800山\u3000\u00A0田\u1160 ", " \u2800山\u3000\u00A0田\u1160 "},
    };
    for (const Case& each : Cases) {
        EXPECT_EQ(ShownText(each.text, TextKind::Name), each.name);
        EXPECT_EQ(ShownText(each.text, TextKind::Line), each.line);
        EXPECT_EQ(ShownText(each.text, TextKind::Paragraph), each.paragraph);
    }
}

TEST(ShownText, KeepsThreeAccentsOfEachLetter) {
    EXPECT_EQ(ShownText("x\u0301\u0302\u0303\u0304\u0305yz\u0301", TextKind::Line), "x\u0301\u0302\u0303yz\u0301");
    EXPECT_EQ(ShownText("x\u0301\u0302\u200B\u0303\u200D\u0304", TextKind::Line), "x\u0301\u0302\u200B\u0303\u200D")
        << "an invisible character begins no new letter";
    std::string thai = "ก";
    for (int mark = 0; mark < 40; ++mark) thai += "้";
    EXPECT_EQ(ShownText(thai, TextKind::Line), "ก้้้");
    for (const char* words : {"ที่นี่น้ำเต็ม", "हिन्दी में ज़िंदगी", "ٱلرَّحْمَٰنِ", "שַׁבָּת שָּׁלוֹם", "Tiếng Việt", "བསྒྲུབས"})
        EXPECT_EQ(ShownText(words, TextKind::Line), words);
}

}  // namespace shown_text_test
