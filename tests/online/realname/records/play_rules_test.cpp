/*
 * Checks who may play and pay, and when, by moving a manual clock and changing the player's birth
 * date, then asking PlayRules. Settings, identity and spending come from the records of a
 * LimitedPlayer, so each test arranges those first and asks afterwards. Further tests cover what
 * the rules rest on: ages, birth dates read from card numbers, and the current account.
 */
#include "online/realname/records/play_rules.h"

#include <gmock/gmock.h>

#include "online/realname/records/limited_player.h"

namespace play_rules_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Optional;

// The device is in New York, which must not matter.
struct PlayRulesTest : testing::Test {
    // This moment is 20:30 on a Friday in China, inside a playing window, though it is morning on
    // the device.
    KitMachine machine{.clock = ManualWallClock(*DateTimeOffset::Parse("2023-04-21T08:30-04:00"))};
};

TEST_F(PlayRulesTest, AChildPlaysInTheWindowsOfWeekendsAndHolidays) {
    LimitedPlayer app(machine);
    auto& rules = app.Get<PlayRules>();
    const auto left = [&](const std::string& time) {
        // The clock goes first because BeOfAge() counts back from today. The player thus turns 12
        // on each tested date.
        machine.clock.Set(InChina(time));
        app.BeOfAge(12);
        const PlayPermission answer = rules.CanPlay();
        EXPECT_EQ(answer.allowed, answer.secondsLeft > 0) << time;
        EXPECT_THAT(answer.message, HasSubstr(answer.allowed ? "剩余时间{0}" : "20时至21时")) << time;
        return answer.secondsLeft;
    };
    // These are holidays, an ordinary Friday and an ordinary Sunday. From 20:30 to 21:00 there are
    // 1800 seconds.
    for (const char* day :
         {"2022-09-12", "2023-01-27", "2023-04-05", "2023-04-21", "2023-05-03", "2023-05-07", "2023-10-06"})
        EXPECT_EQ(left(std::string(day) + "T20:30:00"), 1800) << day;
    // The weekend dates here are working days that make up for a holiday; the others are ordinary
    // Thursdays.
    for (const char* day :
         {"2022-10-08", "2023-01-28", "2023-04-06", "2023-04-20", "2023-04-23", "2023-05-06", "2023-10-07"})
        EXPECT_EQ(left(std::string(day) + "T20:30:00"), 0) << day;
    EXPECT_EQ(left("2023-04-21T19:59:59"), 0);
    EXPECT_EQ(left("2023-04-21T20:00:00"), 3600);
    EXPECT_EQ(left("2023-04-21T20:59:59"), 1);
    // Half a second is left and counts as a whole one, so a permitted player never sees 0. The
    // window includes 20:00:00 and excludes 21:00:00.
    EXPECT_EQ(left("2023-04-21T20:59:59.5"), 1);
    EXPECT_EQ(left("2023-04-21T21:00:00"), 0);
}

TEST_F(PlayRulesTest, HolidaysOpenWindowsThatAreOffAndWorkingDaysCloseWeekends) {
    LimitedPlayer app(machine, [](RealNameConfig& config) {
        config.IsWeekendDayAsVocation = true;
        // The only window is for Tuesdays and is switched off, so whatever is allowed below comes
        // from the vacation rule.
        config.ChildrenPlayDayLimit = {{8, 18, 2, 20, 21, false}};
    });
    const auto isVacationAt = [&](const char* time) {
        // The fixed time replaces the machine's clock and is China's local time without an offset.
        // It must be set before the age.
        app.Get<RealNameSundry>().fixedNow = InChina(time).Local();
        app.BeOfAge(12);
        const bool mayPlay = app.Get<PlayRules>().CanPlay().allowed;
        EXPECT_EQ(mayPlay, app.Get<RealNameSundry>().IsVacation()) << time;
        return mayPlay;
    };
    EXPECT_TRUE(isVacationAt("2023-05-02T20:30"));   // A Tuesday during a holiday.
    EXPECT_TRUE(isVacationAt("2023-04-22T20:30"));   // An ordinary Saturday.
    EXPECT_FALSE(isVacationAt("2023-05-06T20:30"));  // A Saturday on which people work.
    // This is a Tuesday, the weekday of the window, but no holiday, so the window stays off.
    EXPECT_FALSE(isVacationAt("2023-04-18T20:30"));
}

TEST_F(PlayRulesTest, WhoIsCheckedOrUnknownWaitsAndAdultsAreFree) {
    LimitedPlayer app(machine, [](RealNameConfig& config) { config.CanPendingPlay = false; });
    auto& rules = app.Get<PlayRules>();
    EXPECT_EQ(rules.CanPlay().message, "请先实名再进行游戏");
    EXPECT_EQ(rules.CanPurchase(1).message, "请先实名再进行充值");
    app.BeOfAge(12);
    // The age is known to be 12, yet the pending check decides the answer and its message.
    app.identities.Data().PendingData.isPending = true;
    EXPECT_THAT(rules.CanPlay().message, HasSubstr("请耐心等待实名结果后再进入游戏"));
    EXPECT_THAT(rules.CanPurchase(1).message, HasSubstr("请耐心等待实名结果后再进行充值"));
    // The check is still pending here: a known adult doesn't wait for it.
    app.BeOfAge(18);
    EXPECT_TRUE(rules.CanPlay().allowed && rules.CanPurchase(1e6f).allowed);

    // These settings leave out the limits of LimitedPlayer, so a child may play at any hour, while
    // paying has a switch of its own.
    RealNameConfig open;
    open.CanChildrenPay = false;
    app.Get<RealNameSettings>().SetConfig(open, true);
    app.BeOfAge(12);
    EXPECT_TRUE(rules.CanPlay().allowed);
    EXPECT_EQ(rules.CanPurchase(1).message, "未成年人不可进行充值");
    // Without an identity the player is unknown again. He may play under the open settings, but
    // still can't pay.
    app.identities.ClearData(app.identities.Data());
    EXPECT_TRUE(rules.CanPlay().allowed);
    EXPECT_FALSE(rules.CanPurchase(1).allowed);
}

// A purchase must pass two caps, one for the single payment and one for the month, and the amount
// left is what remains after it.
TEST_F(PlayRulesTest, AChildPaysUpToTheCapsOfItsAge) {
    struct Case {
        int age;
        float spent, asked;
        bool allowed;
        float left;
        const char* message;
    };
    for (const Case& each : {
             // At 8 years, 200 - 0 - 50 leaves 150. At 10 years, 180 + 20 just reaches 200, but
             // 180 + 30 exceeds it, and 60 exceeds the 50 for one payment. A refusal reports 0
             // left, even where 20 remain.
             Case{7, 0, 0.01f, false, 0, "未满8周岁"},
             Case{8, 0, 50, true, 150, "可支付"},
             Case{10, 180, 20, true, 0, "可支付"},
             Case{10, 180, 30, false, 0,
                  "8周岁以上未满16周岁的用户，单次充值金额不得超过50元人民币，每月充值金额累计不得超过200元"},
             Case{10, 0, 60, false, 0, "50元"},
             Case{16, 350, 50.5f, false, 0, "400元"},
             Case{16, 350, 49.5f, true, 0, "可支付"},
         }) {
        LimitedPlayer app(machine);
        app.BeOfAge(each.age);
        app.history.SetMonthPay(each.spent);
        const PurchasePermission answer = app.Get<PlayRules>().CanPurchase(each.asked);
        EXPECT_EQ(answer.allowed, each.allowed) << each.age << " " << each.asked;
        EXPECT_EQ(answer.amountLeft, each.left) << each.age << " " << each.asked;
        EXPECT_THAT(answer.message, HasSubstr(each.message));
    }
}

TEST_F(PlayRulesTest, AgesFollowTheCalendarOfTheLimits) {
    LimitedPlayer app(machine);
    const auto& sundry = app.Get<RealNameSundry>();
    // The number is 2008-03-09T16:00 in UTC, so the birthday is March 10 only by China's calendar.
    const DateTime birth = RealNameSundry::ToDateTime(1205078400);
    EXPECT_EQ(birth, MakeDateTime(2008, 3, 10));
    // One second before midnight in China he is still 17. The age changes with the date there, not
    // with the device's.
    machine.clock.Set(InChina("2026-03-09T23:59:59"));
    EXPECT_EQ(sundry.GetAge(birth), 17);
    machine.clock.Set(InChina("2026-03-10T00:00:00"));
    EXPECT_EQ(sundry.GetAge(birth), 18);
    // The birth date above was never stored in the player's record, which therefore has age 0 and
    // the type of a visitor.
    EXPECT_EQ(app.identities.RealAge(), 0);
    EXPECT_EQ(app.identities.PlayerType(), PlayerType::Visitor);
}

TEST_F(PlayRulesTest, CardNumbersTellTheBirthOrWhyTheyAreWrong) {
    LimitedPlayer app(machine);
    auto& sundry = app.Get<RealNameSundry>();
    // Local checking is off at first, so even "abc" raises no complaint. A birth date is still
    // returned only if the text holds a real one.
    EXPECT_EQ(sundry.CheckIdCardForm("abc"), "");
    EXPECT_EQ(sundry.GetIDCardBirthUnix("abc"), std::nullopt);
    EXPECT_EQ(sundry.GetIDCardBirthUnix("110105199002300001"), std::nullopt);

    sundry.NeedConfirmIdCardLocal = true;
    EXPECT_THAT(sundry.GetIDCardBirthUnix("110105201203100006"), Optional(1331308800));
    // The 15-digit form writes the year as 12 and has no check digit, but gives the same birth
    // date.
    EXPECT_THAT(sundry.GetIDCardBirthUnix("110105120310001"), Optional(1331308800));
    EXPECT_THAT(sundry.GetIDCardBirthUnix("11010519910101000X"),
                Optional(RealNameSundry::Unix(MakeDateTime(1991, 1, 1))));
    EXPECT_THAT(sundry.GetIDCardBirthUnix("11010519910101000x"),
                Optional(RealNameSundry::Unix(MakeDateTime(1991, 1, 1))));
    for (const auto& [number, problem] :
         {std::pair("110105199002300001", "出生日期格式错误"), std::pair("100105200001010006", "省份代码校验失败"),
          std::pair("110105201203100007", "校验码校验错误"),
          std::pair("1101052012031000X6", "不足17位或者含有非数字符号"),
          std::pair("110105129910001", "出生日期格式错误"), std::pair("11010512031000X", "非全数字或者位数不足"),
          std::pair("1101052012031000", "身份证长度错误")}) {
        // The log is emptied for each number, so that exactly one message, its own, is found
        // below.
        app.Get<KitLog>().ClearLog();
        EXPECT_EQ(sundry.GetIDCardBirthUnix(number), std::nullopt) << number;
        EXPECT_THAT(app.Logged(), ElementsAre(HasSubstr(problem))) << number;
    }
}

TEST_F(PlayRulesTest, AChangeOfTheAccountIsToldOnce) {
    LimitedPlayer app(machine);
    auto& player = app.Get<RealNameHost>().Wrapper();
    // The fixture has signed in player 7. Clearing the id makes the change start from an empty
    // one.
    player.SetUid("");
    std::vector<std::string> changes;
    const Owner owner;
    app.Get<RealNameHost>().OnSwitchAccount.Listen(owner, [&](const RealNameHost::SwitchedAccount& change) {
        changes.push_back(change.before.id + ">" + change.now.id);
    });
    // Asking now makes the empty account the one before the change.
    app.Get<RealNameSundry>().AccountId();
    player.SetUid("8");
    // The second round asks for the same account again and must not add another change.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(app.Get<RealNameSundry>().AccountId(), (RealNameAccount{AccountFrom::PandrelUid, "8"}));
    EXPECT_THAT(changes, ElementsAre(">8"));
}

}  // namespace play_rules_test
