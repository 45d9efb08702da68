#include "online/player/letters/mail_manager.h"

#include <gmock/gmock.h>

#include <atomic>

#include "online/player/assets/game_payment_manager.h"
#include "online/player/player_fixture.h"

namespace mail_manager_test {

using Key = UserRemoteDataUtils::Key;
using Loses = LossyRoad::Loses;

struct MailTest : PlayerFixture {
    // Waits for the welcome mail, whose gift is diamonds, and returns its id.
    Guid Gift() {
        WaitUntil([&] { return Mails().HasUnReceivedMail(); });
        return Mails().MailList().at(0).MailBox->MailBoxId;
    }

    MailManager& Mails() { return Account().Need<MailManager>(); }
    int Diamonds() { return Account().Need<GamePaymentManager>().Diamond(); }
    bool IsPending(Key key = Key::MAIL_REWARD) { return Account().Need<UserRemoteDataUtils>().GetInt(key) == 1; }

    // Runs frames until the condition holds. The clock stands still while AccountCalls waits for an answer.
    template <typename Condition>
    void WaitUntil(Condition condition) {
        auto& calls = Account().Need<AccountCalls>();
        app->RunUntil([&] {
            if (calls.Idle().Done()) app->time.Advance(0.1);
            return condition();
        });
    }
};

// The game cannot know whether the mail was accepted, and whether its gift was paid.
TEST_F(MailTest, AnAcceptedMailIsPaidOnceThoughTheAnswersAreLost) {
    Start();
    const int before = Diamonds();
    road.Lose(MailService::AcceptAttachments, Loses::Replies);
    app->Await(Mails().AcceptAttachments({Gift()}));
    EXPECT_TRUE(IsPending());

    Start();
    EXPECT_TRUE(IsPending());
    road.Lose(MailBoxApi::ClaimAttachments, Loses::Replies);
    WaitUntil([&] { return road.CountRequests(MailBoxApi::ClaimAttachments) > 0; });
    road.Lose(MailBoxApi::ClaimAttachments, Loses::Nothing);
    WaitUntil([&] { return !IsPending(); });
    app->Await(Account().Need<AccountCalls>().Settled());
    EXPECT_GT(Diamonds(), before);
    EXPECT_EQ(Diamonds(), State().assets.DiamondCount);
    EXPECT_EQ(server.Sql("SELECT count(*) FROM grants"), "0\n");
}

// The first device has accepted the gifts, but has not claimed them.
TEST_F(MailTest, AnAcceptedMailIsPaidOnAnotherDevice) {
    Start();
    const Guid gift = Gift();
    EXPECT_TRUE(app->Await(app->Services().Core.ExchangeAsync("FIRSTSTONE")).IsOk());
    app->Await(app->Services().Mail->AcceptAttachmentsAsync(std::vector{gift}));
    Start();
    WaitUntil([&] { return server.Sql("SELECT count(*) FROM grants") == "0\n"; });
    WaitUntil([&] { return !IsPending() && !IsPending(Key::GIFTCODE_REWARD); });
    EXPECT_EQ(Diamonds(), State().assets.DiamondCount);
}

TEST_F(MailTest, AClaimThatHangsIsNotTheOnlyOne) {
    Start();
    app->Services().Core.Http().Timeout = std::chrono::milliseconds(300);
    road.HangOnce(MailBoxApi::ClaimAttachments);
    app->Await(Mails().AcceptAttachments({Gift()}));
    app->PlayUntil([&] { return !IsPending(); }, 0.1);
    EXPECT_GT(Diamonds(), 0);
}

// A claim without an answer blocks all purchases until the account has been fetched again.
TEST_F(MailTest, ClaimsWithoutAnAnswerBecomeRare) {
    Start();
    road.Lose(MailBoxApi::ClaimAttachments, Loses::Requests);
    app->Await(Mails().AcceptAttachments({Gift()}));
    const double end = app->Need<FrameClock>().RealTime() + 300;
    WaitUntil([&] { return app->Need<FrameClock>().RealTime() > end; });
    EXPECT_LT(road.CountRequests(MailBoxApi::ClaimAttachments), 12);
    EXPECT_TRUE(IsPending());
}

// The answers to the claims are lost, so the game does not know that the gift is paid.
TEST_F(MailTest, ThePlayerIsToldThatALateGiftHasCome) {
    Start();
    std::vector<std::string> told;
    app->Need<ServerUtils>().OnHint.Listen(*app, [&](const std::string& text) { told.push_back(text); });
    road.Lose(GiftCodeApi::ClaimAttachments, Loses::Replies);
    EXPECT_TRUE(app->Await(Mails().ExchangeGiftCode("FIRSTSTONE")).IsOk());
    WaitUntil([&] { return road.CountRequests(GiftCodeApi::ClaimAttachments) > 0; });
    road.Lose(GiftCodeApi::ClaimAttachments, Loses::Nothing);
    WaitUntil([&] { return !told.empty(); });
    EXPECT_THAT(told, testing::ElementsAre("应得的奖励已到账。"));
    EXPECT_EQ(Diamonds(), 30);
    EXPECT_FALSE(IsPending(Key::GIFTCODE_REWARD));
}

TEST_F(MailTest, APaidMailDoesNotMakeTheNextOneForgotten) {
    Start();
    app->Await(Mails().AcceptAttachments({Gift()}));
    Mails().MailRewards.Expect();
    WaitUntil([&] { return Diamonds() > 0; });
    EXPECT_TRUE(IsPending());
    Mails().MailRewards.Forget();
    EXPECT_FALSE(IsPending());
}

TEST_F(MailTest, IsPaidThoughItHasLeftTheListMeanwhile) {
    Start();
    const Guid gift = Gift();
    server.Sql("UPDATE mails SET expires_at = 1, is_accepted = 1");
    app->Await(Mails().GetMailsFromServer());
    server.Sql("UPDATE mails SET is_accepted = 0");
    app->Await(Mails().AcceptAttachments({gift}));
    WaitUntil([&] { return Diamonds() > 0; });
}

TEST_F(MailTest, AnOvertakenFetchBringsNoDeletedMailBack) {
    Start();
    const Guid gift = Gift();
    std::atomic<bool> isDeleted = false;
    road.On(MailService::GetMails, [&, old = WriteJson(MailService::GetMailsResponse{Mails().MailList()})](auto&) {
        isDeleted.wait(false);
        return PeerAnswer::Ok(old);
    });
    const int requests = road.CountRequests(MailService::GetMails);
    const Task<bool> fetch = Mails().GetMailsFromServer();
    app->RunUntil([&] { return road.CountRequests(MailService::GetMails) > requests; });
    app->Await(Mails().DeleteMails({gift}));
    road.Lose(MailService::GetMails, Loses::Nothing);
    isDeleted = true;
    isDeleted.notify_all();
    EXPECT_TRUE(app->Await(fetch));
    EXPECT_TRUE(Mails().MailList().empty());
}

TEST_F(MailTest, OneThatWasDeletedElsewhereIsGone) {
    Start();
    const Guid gift = Gift();
    std::string hint;
    app->Need<ServerUtils>().OnHint.Listen(*app, [&](const std::string& text) { hint = text; });
    server.Sql("DELETE FROM mails");
    app->Await(Mails().AcceptAttachments({gift}));
    EXPECT_EQ(hint, "该邮件已不存在");
    WaitUntil([&] { return Mails().MailList().empty(); });
}

TEST_F(MailTest, WhatAGiftHasBroughtIsTold) {
    Start();
    std::vector<int> brought;
    for (PendingClaim* claim : {&Mails().MailRewards, &Mails().GiftCodeRewards})
        claim->OnClaimed.Listen(*app, [&](const GeneralReward& reward) { brought.push_back(reward.CountList.at(0)); });
    app->Await(Mails().AcceptAttachments({Gift()}));
    EXPECT_FALSE(Mails().HasUnReceivedMail());
    WaitUntil([&] { return brought.size() == 1; });
    EXPECT_FALSE(app->Await(Mails().ExchangeGiftCode("NOSUCHCODE")).IsOk());
    EXPECT_FALSE(IsPending(Key::GIFTCODE_REWARD));
    EXPECT_TRUE(app->Await(Mails().ExchangeGiftCode("FIRSTSTONE")).IsOk());
    WaitUntil([&] { return brought.size() == 2; });
    EXPECT_THAT(brought, testing::ElementsAre(20, 30));
    EXPECT_FALSE(IsPending() || IsPending(Key::GIFTCODE_REWARD));
}

}  // namespace mail_manager_test
