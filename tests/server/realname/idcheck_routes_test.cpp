// Tests the identity check's JSON calls against the real server.

#include <chrono>

#include "online/realname/idcheck/idcheck_messages.h"
#include "online/services/error_messages.h"
#include "server/server_fixture.h"

namespace idcheck_routes_test {

using namespace Idcheck;
using testing::HasSubstr;
using testing::Not;

// Digits 7 to 14 of an identity number are the day of birth, here 2012-03-10 and 1991-01-01. The
// last character is a check digit over the other 17: Child's weighted sum is 94, which leaves 6
// modulo 11 and gives "6"; Adult's is 123, which leaves 2 and gives "X".
const std::string Name = "张三", Child = "110105201203100006", Adult = "11010519910101000X";

struct IdcheckServer : ServerFixture {
    IdcheckServer() { client = NewGuest(); }

    ValidateStatus Check(const std::string& number) const {
        // Value throws unless the status is 200, so this suits only calls that are answered with
        // PASS or REJECT.
        return client.Call(Validate, {number, Name}).Value().Status;
    }
    int64_t Birthday() const { return client.Call(GetIdentity).Value().User.value().Birthday; }
    int64_t Played() const { return client.Call(GetGameTime).Value().Seconds; }
    float Purchased() const { return client.Call(GetPurchasedAmount).Value().Amount; }
};

TEST_F(IdcheckServer, AnIdentityIsTheOneThatPacketsAskFor) {
    EXPECT_EQ(client.Call(GetIdentity).status, 404);
    EXPECT_EQ(client.Call(GetIdentity).Error(), CommonErrorCodes::NOT_FOUND);
    // Child's number with a wrong last digit: 7 instead of 6.
    EXPECT_EQ(Check("110105201203100007"), ValidateStatus::REJECT);
    EXPECT_EQ(Check(Adult), ValidateStatus::PASS);
    EXPECT_EQ(Check(Child), ValidateStatus::PASS);
    // Child replaced Adult and used up the one change. The birth is midnight in China, 16:00 UTC
    // on the day before.
    EXPECT_EQ(server.Sql("SELECT birth, changes_left FROM identified WHERE device = ''"), "1331308800|0\n");

    // Without a change left, even a valid number is rejected, and the reply carries the birthday
    // that was kept.
    const ValidateResponse second = client.Call(Validate, {Adult, Name}).Value();
    EXPECT_EQ(second.Status, ValidateStatus::REJECT);
    EXPECT_EQ(second.User.value().Birthday, 1'331'308'800);
    EXPECT_EQ(Birthday(), 1'331'308'800);
    for (const std::string& secret : {Name, Child, Adult}) EXPECT_THAT(AllRows(), Not(HasSubstr(secret)));

    EXPECT_EQ(Check("110105201203100007"), ValidateStatus::REJECT);
    // Five Validate calls have been answered by now; the sixth gets an error instead of a status.
    EXPECT_EQ(client.Call(Validate, {Adult, Name}).Error(), CommonErrorCodes::RATE_LIMITED);
    client = NewGuest();
    EXPECT_EQ(client.Call(GetIdentity).status, 404);
}

TEST_F(IdcheckServer, KeepsTheDaysTimeAndTheMonthsPayments) {
    EXPECT_EQ(client.Call(GameTimeReport, {1800, "CN"}).status, 200);
    EXPECT_EQ(client.Call(GameTimeReport, {600, "CN"}).status, 200);
    // 86'401 is one second more than a day has. 1 << 32 would turn into a harmless 0 if it were
    // cut to 32 bits before the check.
    for (const int64_t impossible : {int64_t(-1), int64_t(86'401), int64_t(1) << 32})
        EXPECT_EQ(client.Call(GameTimeReport, {impossible}).status, 400);
    server.Sql("UPDATE played_days SET amount = 12.5");
    // The larger report counts, not the sum of 2400 and not the latest.
    EXPECT_EQ(Played(), 1800);
    EXPECT_EQ(Purchased(), 12.5f);
    server.clock.Advance(std::chrono::days(1));
    EXPECT_EQ(Played(), 0);
    EXPECT_EQ(Purchased(), 12.5f);
    // The clock starts on 15 November 2023 in China, so 21 days in all lead into December and a
    // new month's sum.
    server.clock.Advance(std::chrono::days(20));
    EXPECT_EQ(Purchased(), 0);
}

TEST_F(IdcheckServer, ForgetsWhereAndWhenSomebodyPlayedWhoStaysAway) {
    client.Call(GameTimeReport, {1800, "CN"});
    // Keeps the first guest's account alive, so its rows can vanish only because of their age.
    server.Sql("UPDATE accounts SET unused_until = NULL");  // Unused guests are deleted with all that they own.
    server.clock.Advance(std::chrono::days(400));
    client = NewGuest();
    client.Call(GameTimeReport, {600, "CN"});
    // UNION ALL keeps duplicates: both tables are expected to hold a row of player 2 and none of
    // player 1.
    EXPECT_EQ(server.Sql("SELECT player FROM addresses UNION ALL SELECT player FROM played_days"), "2\n2\n");
}

TEST_F(IdcheckServer, KeepsNothingOfSessionsAndOfPeopleFromElsewhere) {
    // Comparing all rows before and after also catches a row written to a table that this test
    // does not name.
    const std::string before = AllRows();
    EXPECT_EQ(client.Call(NotifyUserSession, {"a", EventType::SessionBegin, "b"}).status, 200);
    EXPECT_EQ(client.Call(SessionHeartBeat, {"a", "b"}).status, 200);
    EXPECT_EQ(client.Call(ValidateVN, {.FullName = "a", .IdentifyNumber = "1"}).Value().Status, ValidateStatus::REJECT);
    EXPECT_EQ(client.Call(GetIdentityVN).status, 404);
    EXPECT_EQ(AllRows(), before);
    EXPECT_EQ(NewClient().Call(Validate, {Adult, Name}).status, 401);
}

}  // namespace idcheck_routes_test
