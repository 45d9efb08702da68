#include <future>

#include "online/accounts/clients/mail_messages.h"
#include "server/accounts/grants.h"
#include "server/server_fixture.h"
#include "server/store/database.h"
#include "server/store/schema.h"

namespace mail_routes_test {

using namespace MailService;
using testing::ElementsAre;
using testing::HasSubstr;

class ServerMail : public ServerFixture {
protected:
    ServerMail() { client = NewGuest(); }

    static ApiMailResponse Welcome(const RawClient& reader) { return reader.Call(GetMails).Value().Mails->at(0); }
    static MailListRequest Listing(std::vector<Guid> ids) { return {std::move(ids)}; }
};

TEST_F(ServerMail, ANewAccountHasAWelcomeMailInItsReadersLanguage) {
    const ApiMailResponse mail = Welcome(client);
    EXPECT_THAT(*mail.MailBox->Title, HasSubstr("Welcome"));
    EXPECT_EQ(mail.MailBox->SendTime, server.clock.UtcNow());
    EXPECT_EQ(mail.MailBox->Attachments->at(0).Id, "0");
    EXPECT_FALSE(mail.IsRead);

    EXPECT_EQ(client.Call(ReadMails, Listing({mail.MailBox->MailBoxId})).body,
              R"({"errCode":0,"failedMailBoxIds":[]})");
    client.headers = "x-game-lang: Chinese\r\n";
    EXPECT_THAT(*Welcome(client).MailBox->Title, HasSubstr("欢迎"));
    EXPECT_TRUE(Welcome(client).IsRead);
}

TEST_F(ServerMail, AnAttachmentIsGrantedOnceAndOutlivesItsMail) {
    const ApiMailBoxResponse mail = *Welcome(client).MailBox;
    std::vector<std::future<int>> taps;
    for (int i = 0; i < 6; ++i) {
        taps.push_back(std::async(std::launch::async, [&] {
            return client.Call(AcceptAttachments, Listing({mail.MailBoxId, mail.MailBoxId})).status;
        }));
    }
    for (auto& tap : taps) EXPECT_EQ(tap.get(), 200);
    EXPECT_TRUE(Welcome(client).IsAccepted);
    client.Call(DeleteMails, Listing({mail.MailBoxId}));
    EXPECT_EQ(client.Call(GetMails).body, R"({"mails":[]})");

    server.Stop();
    Database database(server.Folder() / "server.db", ServerSchema());
    Transaction db(database);
    EXPECT_TRUE(TakeGrants(db, 1, GrantSource::GiftCode).empty());
    EXPECT_THAT(TakeGrants(db, 1, GrantSource::Mail),
                ElementsAre(testing::FieldsAre(0, mail.Attachments->at(0).Count)));
    EXPECT_TRUE(TakeGrants(db, 1, GrantSource::Mail).empty());
}

TEST_F(ServerMail, ForeignMailsFail) {
    const Guid own = Welcome(client).MailBox->MailBoxId, foreign = Welcome(NewGuest()).MailBox->MailBoxId;
    const ReadMailsResponse partly = client.Call(ReadMails, Listing({own, foreign})).Value();
    EXPECT_EQ(partly.ErrCode, MailErrCode::PartialOk);
    EXPECT_THAT(*partly.FailedMailBoxIds, ElementsAre(foreign));
    EXPECT_EQ(client.Call(DeleteMails, Listing({foreign})).Value().ErrCode, MailErrCode::Failed);
    EXPECT_EQ(client.Call(AcceptAttachments, Listing({foreign})).Value().ErrCode, MailErrCode::Failed);
    EXPECT_EQ(server.Sql("SELECT count(*) FROM grants"), "0\n");
}

// The test moves the mail's expiry date into the past. A wrong server clock can have the same effect.
TEST_F(ServerMail, AMailExpiresOnlyOnceItsGiftIsTaken) {
    const MailListRequest own = Listing({Welcome(client).MailBox->MailBoxId});
    const auto expire = [this] { server.Sql("UPDATE mails SET expires_at = 1"); };
    expire();
    EXPECT_GT(Welcome(client).MailBox->ExpiredAt, server.clock.UtcNow());
    expire();
    EXPECT_EQ(client.Call(AcceptAttachments, own).Value().ErrCode, MailErrCode::Ok);
    EXPECT_TRUE(Welcome(client).IsAccepted);
    expire();
    EXPECT_EQ(client.Call(GetMails).body, R"({"mails":[]})");
    EXPECT_EQ(client.Call(AcceptAttachments, own).Value().ErrCode, MailErrCode::Failed);
}

}  // namespace mail_routes_test
