#include "server/server_fixture.h"

namespace account_pages_test {

using namespace UserAuthService;
using std::chrono::days;
using testing::HasSubstr;
using testing::Not;

class AccountPages : public ServerFixture {
protected:
    RawClient Reader() const { return {server.Port(), "", "Cookie: session=" + client.token + "\r\n"}; }

    void AskForDeletion() const {
        EXPECT_THAT(Reader().Get("/new-logoff-account").body, HasSubstr(R"(action="/new-logoff-account")"));
        EXPECT_THAT(Reader().Request("POST", "/new-logoff-account").body, HasSubstr("ardentide://logoff-finished"));
    }
};

TEST_F(AccountPages, TheFirstPageWaitsForTheCookieAndLeadsOnlyToTheTwo) {
    client = NewGuest();
    const std::string loading = "/loading?redirectTo=/bind-email?distroId=desktop";
    EXPECT_THAT(client.Get(loading).body, HasSubstr(R"(content="1; url=/loading?redirectTo=/bind-email")"));
    EXPECT_THAT(Reader().Get(loading).head, HasSubstr("Location: /bind-email\r\n"));
    for (const std::string target : {"//example.org", "https://example.org", "/addr", ""})
        EXPECT_EQ(Reader().Get("/loading?redirectTo=" + target).status, 400) << target;

    EXPECT_THAT(client.Request("POST", "/new-logoff-account").body, HasSubstr("ardentide://refresh-token"));
    EXPECT_TRUE(IsSignedIn(client));
}

TEST_F(AccountPages, AnAddressIsBoundByItsCodeAndThePassword) {
    RegisterPhone();
    const RawClient reader = Reader();
    EXPECT_THAT(reader.Request("POST", "/bind-email", "email=%3Cb%3E").body, HasSubstr("not an e-mail address"));
    const std::string next = "/bind-email/code?email=ann%40example.org";
    EXPECT_THAT(reader.Request("POST", "/bind-email", "email=+ann%40example.org").body, HasSubstr(next));

    const std::string code = "code=" + server.CodeFor(Email), password = "&password=" + FirstPassword;
    EXPECT_THAT(reader.Request("POST", next, code).body, HasSubstr("not your password"));
    EXPECT_THAT(reader.Request("POST", next, "code=1" + password).body, HasSubstr("not the code"));
    EXPECT_FALSE(client.Call(GetUserProfile).Value().User->Email);
    EXPECT_THAT(reader.Request("POST", next, code + password).body,
                HasSubstr("action-name=bind-email-success&#38;data=eyJlbWFpbCI6ImFubkBleGFtcGxlLm9yZyJ9"));
    EXPECT_EQ(LogIn(Email, FirstPassword).Error(), Accepted);

    client = NewGuest();
    EXPECT_THAT(Reader().Request("POST", "/bind-email", "email=" + Email).body, HasSubstr("bind-email-failure"));
}

TEST_F(AccountPages, ACodeThatIsNotSentIsNotKept) {
    client = NewGuest();
    for (int i = 0; i < 60; ++i) Reader().Request("POST", "/bind-email", fmt::format("email=a{}%40example.org", i));
    EXPECT_EQ(server.Sql("SELECT count(*) FROM codes"), "50\n");
}

TEST_F(AccountPages, ADeletionWaitsFifteenDaysAndCanBeTakenBack) {
    const auto passDays = [this](int count) {
        while (count-- > 0) {
            server.clock.Advance(days(1));
            LogIn(Phone, FirstPassword);
        }
    };
    const int64_t player = RegisterPhone().Player->Id;
    AskForDeletion();
    EXPECT_FALSE(IsSignedIn(client));

    passDays(13);
    for (const int jump : {100, -100}) {
        server.clock.Advance(days(jump));
        EXPECT_EQ(LogIn(Phone, FirstPassword).Error(), 10018) << "the clock was wrong";
    }
    const Errors::ErrorResponse refusal = LogIn(Phone, FirstPassword).Refused();
    EXPECT_EQ(server.Sql("SELECT count(*) FROM links"), "1\n");
    ASSERT_EQ(refusal.Error, 10018);
    EXPECT_EQ(client.Call(CancelDeactivationRequest, {"guessed"}).Error(), 10000);
    EXPECT_EQ(client.Call(CancelDeactivationRequest, {refusal.Errordetails.At("cancelDeactivationToken")}).Error(),
              Accepted);
    passDays(2);
    EXPECT_EQ(client.Keep(LogIn(Phone, FirstPassword)).Player->Id, player);

    AskForDeletion();
    passDays(16);
    EXPECT_EQ(LogIn(Phone, FirstPassword).Error(), 2);
    server.Stop();
    server.Start();
    EXPECT_THAT(AllRows(), Not(HasSubstr(Phone)));
    EXPECT_EQ(server.Sql("SELECT count(*) FROM mails"), "0\n");
    EXPECT_NE(RegisterPhone().Player->Id, player);
}

}  // namespace account_pages_test
