#include "engine/base/log.h"
#include "server/server_fixture.h"

namespace registration_test {

using namespace UserAuthService;
using namespace std::chrono_literals;
using testing::HasSubstr;
using testing::Not;

using ServerRegistration = ServerFixture;

const std::string SecondPassword = "Battery-Staple";

TEST_F(ServerRegistration, ANumberIsProvedByACodeThatCheckingDoesNotUseUp) {
    const std::string code = SentCode(Phone);
    EXPECT_THAT(code, testing::MatchesRegex("[0-9]{6}"));
    EXPECT_EQ(client.Call(ValidateVerificationCode, {Phone, code}).Error(), Accepted);
    EXPECT_EQ(client.Call(RegisterByPhone, {"13900000000", FirstPassword, code}).Error(), 2);
    for (const char* unfit : {"short4", "nodigitsatall", "with a blank 4", "thirty3characters_are_one_too_man"})
        EXPECT_EQ(client.Call(RegisterByPhone, {Phone, unfit, code}).Error(), 10000) << unfit;
    EXPECT_EQ(client.Call(RegisterByPhone, {"1,800000000", FirstPassword, code}).Error(), 10000);

    EXPECT_EQ(client.Call(RegisterByPhone, {Phone, FirstPassword, code}).Value().User->Phone, Phone);
    EXPECT_EQ(client.Call(RegisterByPhone, {Phone, SecondPassword, code}).Error(), 1);
    EXPECT_EQ(client.Call(ResetPasswordByPhone, {Phone, SecondPassword, code}).Error(), 3) << "it is used up";
    EXPECT_EQ(LogIn(Phone, FirstPassword).Error(), Accepted);
}

TEST_F(ServerRegistration, ACodeLastsTenMinutesFromItsLastSending) {
    const auto passes = [&](const std::string& code) {
        return client.Call(ValidateVerificationCode, {Phone, code}).status == 200;
    };
    const std::string code = SentCode(Phone);
    server.clock.Advance(599s);
    EXPECT_EQ(SentCode(Phone), code);
    server.clock.Advance(1s);
    const std::string next = SentCode(Phone);
    EXPECT_NE(next, code);
    server.clock.Advance(599s);
    EXPECT_TRUE(passes(code));
    server.clock.Advance(1s);
    EXPECT_FALSE(passes(code));
    EXPECT_TRUE(passes(next));
}

TEST_F(ServerRegistration, ACallerWithoutATryLeftWaitsForTheNextCode) {
    const std::string code = SentCode(Phone);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(client.Call(RegisterByPhone, {Phone, FirstPassword, ""}).Error(), 2);
    EXPECT_EQ(client.Call(RegisterByPhone, {Phone, FirstPassword, code}).Error(), 10009);
    server.clock.Advance(15min);
    EXPECT_EQ(client.Call(SendVerificationCode, {VerificationKind::Phone, Phone}).Error(), 10009);
    server.clock.Advance(15min);
    EXPECT_EQ(client.Call(RegisterByPhone, {Phone, FirstPassword, SentCode(Phone)}).Error(), Accepted);
}

TEST_F(ServerRegistration, AResetEndsAllSessionsButItsOwn) {
    EXPECT_EQ(client.Call(ResetPasswordByPhone, {Phone, SecondPassword, "000000"}).Error(), 1);
    RegisterPhone();
    RawClient elsewhere = NewClient();
    elsewhere.Keep(LogIn(Phone, FirstPassword));
    EXPECT_EQ(client.Call(ResetPasswordByPhone, {Phone, SecondPassword, SentCode(Phone)}).Error(), Accepted);
    EXPECT_TRUE(IsSignedIn(client));
    EXPECT_FALSE(IsSignedIn(elsewhere));
    EXPECT_EQ(LogIn(Phone, FirstPassword).Error(), 10001);
    EXPECT_EQ(LogIn(Phone, SecondPassword).Error(), Accepted);
}

TEST_F(ServerRegistration, NothingHappensToAnAddressUntilItsLinkIsOpened) {
    EXPECT_EQ(client.Call(ResetPasswordByEmail, {Email, SecondPassword}).Error(), 1);
    EXPECT_EQ(client.Call(RegisterByEmail, {Email, "somebody4else"}).Error(), Accepted);
    const std::string rivalLink = server.LinkFor(Email);
    EXPECT_EQ(client.Call(RegisterByEmail, {"Ann@Example.org", FirstPassword}).Error(), Accepted);
    EXPECT_THAT(client.Get(server.LinkFor(Email)).body, HasSubstr(R"(<input type="password" name="password">)"));
    EXPECT_EQ(LogIn(Email, FirstPassword).Error(), 2) << "it was only looked at";
    EXPECT_THAT(OpenLink(server.LinkFor(Email), FirstPassword).body, HasSubstr("ready"));
    EXPECT_EQ(OpenLink(rivalLink, "somebody4else").status, 409);
    EXPECT_TRUE(client.Keep(LogIn("ANN@example.org", FirstPassword)).User->IsEmailValidated);
    EXPECT_EQ(client.Call(RegisterByEmail, {Email, SecondPassword}).Error(), 1);

    client.Call(ResetPasswordByEmail, {Email, SecondPassword});
    server.clock.Advance(1h);
    EXPECT_EQ(client.Get(server.LinkFor(Email)).status, 404);
    RawClient elsewhere = NewClient();
    elsewhere.Keep(LogIn(Email, FirstPassword));
    client.Call(ResetPasswordByEmail, {Email, SecondPassword});
    EXPECT_EQ(client.Get(server.LinkFor(Email)).status, 200);
    EXPECT_EQ(LogIn(Email, SecondPassword).Error(), 10001);

    EXPECT_EQ(OpenLink(server.LinkFor(Email), SecondPassword).status, 200);
    EXPECT_EQ(OpenLink(server.LinkFor(Email), SecondPassword).status, 404);
    EXPECT_TRUE(IsSignedIn(client)) << "it asked for the reset";
    EXPECT_FALSE(IsSignedIn(elsewhere));
    EXPECT_EQ(LogIn(Email, SecondPassword).Error(), Accepted);
}

TEST_F(ServerRegistration, AStrangersLinkDoesNothingInItsOwnersHands) {
    const RawClient stranger = NewStranger();
    const auto askInVain = [&](const auto& operation) {
        for (int i = 0; i < 5; ++i) EXPECT_EQ(stranger.Call(operation, {Email, "somebody4else"}).Error(), Accepted);
        EXPECT_EQ(stranger.Call(operation, {Email, "somebody4else"}).Error(), 10009);
        const std::string link = server.LinkFor(Email);
        EXPECT_THAT(OpenLink(link, FirstPassword).body, HasSubstr("not the password that was chosen"));
        EXPECT_NE(LogIn(Email, "somebody4else").Error(), Accepted);
    };
    askInVain(RegisterByEmail);
    EXPECT_EQ(client.Call(RegisterByEmail, {Email, FirstPassword}).Error(), Accepted);
    EXPECT_THAT(OpenLink(server.LinkFor(Email), FirstPassword + "+").body, HasSubstr("ready")) << "pasted with a space";
    server.clock.Advance(1h);
    askInVain(ResetPasswordByEmail);
    EXPECT_EQ(client.Call(ResetPasswordByEmail, {Email, SecondPassword}).Error(), Accepted);
    EXPECT_EQ(OpenLink(server.LinkFor(Email), SecondPassword).status, 200);
    EXPECT_EQ(LogIn(Email, SecondPassword).Error(), Accepted);
}

TEST_F(ServerRegistration, TheOutboxLosesOnlyWhatHasExpired) {
    const std::filesystem::path outbox = server.Folder() / "outbox.txt";
    const std::string code = SentCode(Phone), expired = "2023-11-14T20:00:00+00:00 " + Email + " code 123456";
    for (int i = 0; i < 20'000; ++i) AppendLine(outbox, expired);
    SentCode("13900000000");
    EXPECT_EQ(server.CodeFor(Phone), code);
    EXPECT_EQ(server.CodeFor(Email), "");

    for (int i = 0; i < 48; ++i) SentCode(std::to_string(13700000000 + i));
    EXPECT_EQ(client.Call(SendVerificationCode, {VerificationKind::Phone, "13600000000"}).Error(), 10009);
    EXPECT_EQ(NewStranger().Call(SendVerificationCode, {VerificationKind::Phone, Phone}).Error(), Accepted);
}

TEST_F(ServerRegistration, AChangeNeedsThePasswordAndACodeOfTheNewAddress) {
    RegisterPhone("13900000000");
    RegisterPhone();
    const auto change = [&](PasswordAuthUpdateInput input, const std::string& password, const std::string& code = "") {
        return client.Call(UpdatePasswordAuthInfo, {input, DoubleCheckOption{password, {}, code}});
    };
    const std::string code = SentCode(Email);
    EXPECT_EQ(change({.Email = Email}, "wrong4horse", code).Error(), 5);
    EXPECT_EQ(change({.Email = "bob@example.org"}, FirstPassword, code).Error(), 4);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(change({.Phone = "13900000000"}, FirstPassword).Error(), 8);
    EXPECT_EQ(change({"13700000000", Email}, FirstPassword, code).Error(), 10000);
    const UserProfile user = *change({.Email = Email}, FirstPassword + " ", code).Value().User;
    EXPECT_EQ(user.Email, Email);
    EXPECT_EQ(user.Phone, Phone);
    EXPECT_EQ(change({.Email = Email}, FirstPassword, code).Error(), Accepted) << "the game has missed the reply";

    RawClient elsewhere = NewClient();
    elsewhere.Keep(LogIn(Email, FirstPassword));
    EXPECT_EQ(change({.Password = SecondPassword}, FirstPassword).Error(), Accepted);
    EXPECT_TRUE(IsSignedIn(client));
    EXPECT_FALSE(IsSignedIn(elsewhere));
    EXPECT_EQ(LogIn(Phone, SecondPassword).Error(), Accepted);
}

TEST_F(ServerRegistration, NoSecretStandsInTheLogOrTheDatabase) {
    std::string log;
    std::vector<std::string> secrets = {FirstPassword, SecondPassword, "a-platforms-token", "a-devices-id"};
    {
        const LogTap tap([&](LogLevel, std::string_view line) { log += line; });
        secrets.push_back(*client.Keep(client.CallAsGuest("a-devices-id")).NativeUser->Id);
        secrets.push_back(client.token);
        client.Call(BindingWithAppleId, {"a-platforms-token"});
        secrets.push_back(*RegisterPhone().Session->Token);
        LogIn(Phone, SecondPassword);
        client.Call(RegisterByEmail, {Email, SecondPassword});
        const std::string link = server.LinkFor(Email);
        secrets.push_back(link.substr(link.find('=') + 1));
        OpenLink(link, SecondPassword);
        client.Get("/" + FirstPassword + "?token=" + client.token);
        EXPECT_THAT(log, Not(HasSubstr(server.CodeFor(Phone))));
    }
    EXPECT_THAT(log, HasSubstr("POST /UserAuth/Login 200"));
    EXPECT_THAT(server.Sql("SELECT password_hash FROM accounts"), HasSubstr("$argon2id$"));

    using std::filesystem::perms;
    EXPECT_EQ(status(server.Folder()).permissions(), perms::owner_all);
    EXPECT_EQ(status(server.Folder() / "outbox.txt").permissions(), perms::owner_read | perms::owner_write);
    const std::string kept = *ReadFile(server.Folder() / "server.db") + *ReadFile(server.Folder() / "server.db-wal");
    ASSERT_TRUE(kept.find(Email) != kept.npos);
    for (const std::string& secret : secrets) EXPECT_EQ((log + kept).find(secret), kept.npos) << secret;
}

}  // namespace registration_test
