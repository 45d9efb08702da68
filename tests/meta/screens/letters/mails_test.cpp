#include <gtest/gtest.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/letters/mail_panel.h"
#include "online/backend/mail_box_client.h"
#include "online/lossy_road.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/letters/mail_manager.h"
#include "server/test_server.h"

namespace mails_test {

using Loses = LossyRoad::Loses;

// A new player has one mail, with diamonds.
struct Mails : testing::Test, GameAtTheMenu {
    Mails() { SignIn(road.Url()); }

    void OpenPage() {
        ASSERT_TRUE(WaitFor([this] { return Account().Need<MailManager>().HasUnReceivedMail(); }));
        Tap("daily/mail");
        Wait(0.5);
    }
    int Diamonds() { return Account().Need<GamePaymentManager>().Diamond(); }
    Ref<MailPanel> Page() { return app.Need<Scenes>().Find<MailPanel>(); }

    TestServer server;
    LossyRoad road{server.Port()};
};

TEST_F(Mails, ArePaidOnceAndShownThoughTheReplyIsLostAndThePageCloses) {
    OpenPage();
    const int before = Diamonds();
    road.Lose(MailService::AcceptAttachments, Loses::Replies);
    TapTwice("ItemRoot/ClaimButton");
    EXPECT_TRUE(WaitFor([this] { return IsThere("hint_text_external"); }));
    EXPECT_EQ(road.CountRequests(MailService::AcceptAttachments), 1);
    Tap("mail_panel/sheet/close");
    EXPECT_TRUE(WaitFor([this] { return IsThere("reward_fly_view"); }));
    EXPECT_EQ(Diamonds(), before + 20);
}

TEST_F(Mails, ThatArePaidInAMatchAreShownInTheNextMenu) {
    auto& scenes = app.Need<Scenes>();
    scenes.Describe("match", [](Object&) {});
    scenes.Load("match");
    Wait(0.5);
    Account().Need<MailManager>().MailRewards.OnClaimed.Raise({{1}, {50}});
    Wait(0.5);
    EXPECT_FALSE(IsThere("reward_fly_view"));
    scenes.Load(MenuSceneName);
    EXPECT_TRUE(WaitFor([this] { return IsThere("reward_fly_view"); }));
}

TEST_F(Mails, CanBeThrownAwayOnceTheyAreEmpty) {
    OpenPage();
    Tap("MailHolder/DeleteButton");
    EXPECT_TRUE(IsThere("hint_text_external")) << "something is still in it";
    road.Lose(MailService::AcceptAttachments, Loses::Requests);
    Tap("ItemRoot/ClaimButton");
    EXPECT_TRUE(WaitForAnswers());
    EXPECT_TRUE(IsThere("hint_text_external")) << "no answer";
    road.Lose(MailService::AcceptAttachments, Loses::Nothing);
    Tap("ItemRoot/ClaimButton");
    ASSERT_TRUE(WaitFor([this] { return !Account().Need<MailManager>().HasUnReceivedMail(); }));
    EXPECT_TRUE(app.Need<EUIViewManager>().IsWaiting()) << "for the diamonds";
    ASSERT_TRUE(WaitFor([this] { return IsThere("reward_fly_view"); }));
    EXPECT_TRUE(WaitFor([this] {
        if (IsThere("reward_fly_view")) Tap("reward_fly_view");
        Wait(0.5);
        return !IsThere("reward_fly_view");
    }));
    EXPECT_TRUE(WaitForAnswers());
    Tap("MailHolder/DeleteButton");
    Wait(0.5);
    Tap("buttons/confirm");
    EXPECT_TRUE(WaitFor([this] { return !Page()->MailHolder->IsActive(); }));
    EXPECT_TRUE(IsThere("mail_panel/sheet/content/notice"));
}

// An earlier claim has brought the gift before the letter's service answers.
TEST_F(Mails, KeepNobodyWaitingForAGiftThatHasCome) {
    OpenPage();
    road.Lose(MailBoxApi::ClaimAttachments, Loses::Requests);
    const double begin = app.Need<FrameClock>().RealTime();
    Tap("ItemRoot/ClaimButton");
    Account().Need<MailManager>().MailRewards.OnClaimed.Raise({{1}, {50}});
    EXPECT_TRUE(WaitForAnswers());
    EXPECT_LT(app.Need<FrameClock>().RealTime() - begin, 9);
}

TEST_F(Mails, ThatWereDeletedElsewhereAreGoneAtATap) {
    OpenPage();
    // Deletes them only now, because the game may still be fetching its mails.
    road.On(MailService::AcceptAttachments, [this](const PeerRequest& request) {
        server.Sql("DELETE FROM mails");
        return road.Forward(request);
    });
    Tap("ItemRoot/ClaimButton");
    EXPECT_TRUE(WaitFor([this] { return IsThere("hint_text_external"); }));
    EXPECT_TRUE(WaitFor([this] { return !Page()->MailHolder->IsActive(); }));
}

TEST_F(Mails, CanBeAskedForAgain) {
    server.Sql("UPDATE mails SET expires_at = 1, is_accepted = 1");
    ASSERT_TRUE(Await(Account().Need<MailManager>().GetMailsFromServer()));
    road.Lose(MailService::GetMails, Loses::Replies);
    Tap("daily/mail");
    EXPECT_TRUE(WaitFor([this] { return IsThere("mail_panel/sheet/content/notice/retry"); }));
    server.Sql("UPDATE mails SET expires_at = 4000000000");
    road.Lose(MailService::GetMails, Loses::Nothing);
    Tap("mail_panel/sheet/content/notice/retry");
    EXPECT_TRUE(WaitFor([this] { return Page()->MailHolder->IsActive(); }));
    const std::string timeLeft = Named<Label>("mail_tab/TimeText").Text();
    EXPECT_NE(timeLeft.front(), '-') << "more seconds than an int holds";
}

}  // namespace mails_test
