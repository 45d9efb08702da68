/*
 * Checks the rules for Chinese identity numbers and names as plain functions on text, without an
 * app or a clock. The problem functions return an empty text for a good number and otherwise the
 * message for the first fault, while BirthOf() returns a date or nothing.
 */
#include "online/realname/records/id_card.h"

#include <gmock/gmock.h>

namespace id_card_test {

TEST(IdCard, ANumberIsJudgedByItsProvinceDateAndCheckDigit) {
    // The check character comes from a weighted sum of the 17 digits before it: 94 for the first
    // number, and 94 mod 11 = 6 stands for "6". A remainder of 2 stands for X, in either case.
    for (const char* possible : {"110105201203100006", "11010519910101000X", "11010519910101000x"})
        EXPECT_EQ(IdCard::ProblemOf18(possible), "") << possible;
    EXPECT_EQ(IdCard::BirthOf("110105201203100006"), MakeDateTime(2012, 3, 10));
    // The first three numbers have one fault each: February 30, province 10, and a 7 where the sum
    // demands 6.
    for (const auto& [impossible, problem] : {std::pair("110105199002300001", "出生日期格式错误"),
                                              {"100105200001010006", "省份代码校验失败"},
                                              {"110105201203100007", "校验码校验错误"},
                                              {"11010520120310000", "不足17位或者含有非数字符号"},
                                              {"1101052012031000061", "不足17位或者含有非数字符号"},
                                              {"", "不足17位或者含有非数字符号"},
                                              {"11010520120310000?", "不足17位或者含有非数字符号"}})
        EXPECT_EQ(IdCard::ProblemOf18(impossible), problem) << impossible;
}

TEST(IdCard, AnOldNumberHasTwoDigitsForItsYear) {
    EXPECT_EQ(IdCard::ProblemOf15("110105910101001"), "");
    EXPECT_EQ(IdCard::BirthOf("110105910101001"), MakeDateTime(1991, 1, 1));
    // Two-digit years are spread over two centuries: 91 is 1991, but 29 is 2029.
    EXPECT_EQ(IdCard::BirthOf("110105290101001"), MakeDateTime(2029, 1, 1));
    EXPECT_EQ(IdCard::ProblemOf15("110105911301001"), "出生日期格式错误");
    EXPECT_EQ(IdCard::BirthOf("short"), std::nullopt);
}

TEST(IdCard, ANameIsNoLatinText) {
    EXPECT_TRUE(IdCard::IsPersonName("张三"));
    EXPECT_TRUE(IdCard::IsPersonName("阿依古丽·买买提"));
    for (const char* text : {"", "张 三", "Zhang", "张3", "张_"}) EXPECT_FALSE(IdCard::IsPersonName(text)) << text;
}

}  // namespace id_card_test
