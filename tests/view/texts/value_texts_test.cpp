#include "view/texts/value_texts.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/folders.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "view/texts/time_texts.h"

namespace value_texts_test {

using namespace Miscs;

TEST(ValueTexts, AChangeIsShownAsBetterOrWorse) {
    EXPECT_EQ(SetCompareFormat(10, 12, true), "10<sprite name=positive_to><color=#2C8F00FF>12</color>");
    EXPECT_EQ(SetCompareFormat(10, 12, false), "10<sprite name=negative_to><color=#C83233FF>12</color>");
    EXPECT_EQ(SetCompareFormat(Fix(1.26), Fix(1), "0.0", false), SetComparePositiveFormat("1.3", "1.0"));
    EXPECT_EQ(SetCompareFormat(10.0005f, 10.0f, true), "10.0005");
    EXPECT_EQ(SetCompareFormat(10.0, 10.0005, true), SetComparePositiveFormat("10", "10.0005"));
    EXPECT_EQ(ToPercentageStringValue(0.125f), "12.5%");
    EXPECT_EQ(ToPercentageStringValue(Fix(0.15)), "15%");
    EXPECT_EQ(SetIncreasedColor(Fix(1.5)), "<color=#2C8F00FF>1.5</color>");
    EXPECT_EQ(GetQualityColor(4), GetQualityColor(0));
    EXPECT_EQ(GetQualityColor(-1), GetQualityColor(ItemQuality::Green));
}

TEST(TimeTexts, DurationsKeepTheUnitsThatMatter) {
    struct Case {
        int time;
        const char *detailed, *simple, *minutes, *comma, *minuteComma;
    };
    const Case cases[] = {
        {0, "0秒", "0秒", "0秒", "0'00\"", "00'00\""},
        {59, "59秒", "59秒", "59秒", "0'59\"", "00'59\""},
        {60, "1分钟", "1分钟", "1分钟", "1'00\"", "01'00\""},
        {125, "2分钟5秒", "2分钟", "2分钟5秒", "2'05\"", "02'05\""},
        {3600, "1小时", "1小时", "60分钟", "1h 0'00\"", "60'00\""},
        {3601, "1小时1秒", "1小时", "60分钟1秒", "1h 0'01\"", "60'01\""},
        {86399, "23小时59分钟", "23小时", "1439分钟59秒", "23h 59'59\"", "1439'59\""},
        {86401, "1天", "1天", "1440分钟1秒", "1d0'01\"", "1440'01\""},
        {86460, "1天1分钟", "1天", "1441分钟", "1d1'00\"", "1441'00\""},
        {90061, "1天1小时", "1天", "1501分钟1秒", "1d1h 1'01\"", "1501'01\""},
        {-3725, "-3725秒", "-3725秒", "-3725秒", "-2'-5\"", "-62'-5\""},
    };
    Localization texts;
    texts.LoadPacked(PackedDataFolder());
    for (const Case& shown : cases) {
        EXPECT_EQ(FromSecondToTimeStringFormatDetailed(texts, shown.time), shown.detailed);
        EXPECT_EQ(FromSecondToTimeStringFormatSimple(texts, shown.time), shown.simple);
        EXPECT_EQ(FromSecondToTimeStringMinuteFormat(texts, shown.time), shown.minutes);
        EXPECT_EQ(FromSecondToTimeCommaFormat(shown.time), shown.comma);
        EXPECT_EQ(FromSecondToTimeMinuteCommaFormat(shown.time), shown.minuteComma);
    }
    texts.SetLanguage(Localization::English);
    EXPECT_EQ(FromSecondToTimeStringFormatDetailed(texts, 3725), "1 h 2 min");
}

TEST(TimeTexts, MomentsAreThoseOfTheDevicesZone) {
    setenv("TZ", "<+08>-8", true);
    EXPECT_EQ(ToDateTimeString(0), "1970-01-01 08:00");
    EXPECT_EQ(ToDateOnlyString(16 * 3600), "1970-01-02");
    EXPECT_EQ(ToDateTimeString(INT64_MAX), "");
    std::tm morning = {};
    morning.tm_year = 70, morning.tm_mday = 1, morning.tm_hour = 9;
    EXPECT_EQ(ToUnixTimeSeconds(morning), 3600);
    EXPECT_EQ(ToUnixTimeSeconds(morning, std::chrono::hours(2)), 7 * 3600);
    unsetenv("TZ");
}

}  // namespace value_texts_test
