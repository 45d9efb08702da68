#include <gmock/gmock.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/letters/announcement_view.h"
#include "online/lossy_road.h"
#include "online/services/web_view/web_view_client.h"
#include "server/test_server.h"

namespace announcements_test {

struct News : testing::Test {
    AnnouncementView& Open(std::optional<Announcements> list = {}) {
        AnnouncementView::Show(game.app, std::move(list));
        game.Wait(0.5);
        return *game.app.Need<Scenes>().Find<AnnouncementView>();
    }
    // Returns a character for each announcement: "+" if it was read, otherwise "-".
    static std::string Marks(AnnouncementView& view) {
        std::string marks;
        for (int tab = 0; tab < view.TabHolder->ChildCount(); ++tab)
            marks += view.TabHolder->Child(tab)->Child("read")->IsActive() ? '+' : '-';
        return marks;
    }

    GameAtTheMenu game;
};

TEST_F(News, IsReadOnceOnADevice) {
    const AnnouncementOpenAPIModel gates{
        .Id = {{1}}, .Title = "<size=90>Gates", .Payload = R"({"meshPro":"<a href=https://example.org>Open</a>"})"};
    const AnnouncementOpenAPIModel nothing{.Id = {{2}}, .Title = "Nothing", .Payload = "no JSON"};
    const AnnouncementOpenAPIModel empty{.Id = {{3}}, .Title = "Empty", .Payload = "{}"};
    game.app.Get<SdkConfigManager>().ChooseDistribution("guest");
    bool isInBrowser = false;  // True once the announcement's link has been opened in a browser.
    game.app.Get<WebViewClient>().OnClosed.Listen(game.app, [&] { isInBrowser = true; });
    AnnouncementView& view = Open(Announcements{gates, nothing, empty});
    EXPECT_EQ(Marks(view), "+--");
    EXPECT_EQ(view.HyperLinkText->ParsedText(), "Open");
    EXPECT_EQ(view.TabHolder->Child(0)->GetWithin<Label>()->ParsedText(), "<size=90>Gates");
    const Rect words = view.HyperLinkText->GetRectTransform().WorldRect();
    game.TapAt({words.x + 10, words.Max().y - 10});
    game.Wait(0.5);
    EXPECT_FALSE(isInBrowser);
    EXPECT_THAT(game.Named<Label>("new_confirm_view_external/window/reader/viewport/text").Text(),
                testing::HasSubstr("example.org"));
    game.TapWhenShown("new_confirm_view_external/window/buttons/confirm");
    EXPECT_TRUE(game.WaitFor([&] { return isInBrowser; }));

    game.TapAt(RectTransform::Of(*view.TabHolder->Child(1)).WorldRect().Center());
    EXPECT_EQ(view.HyperLinkText->Text(), "");
    EXPECT_EQ(Marks(view), "++-");
    game.Tap("announcement_view/window/close");
    game.Wait(0.5);
    EXPECT_EQ(Marks(Open(Announcements{empty, nothing, gates})), "+++");
}

TEST_F(News, IsFetchedAndCanBeAskedForAgain) {
    AnnouncementView& early = Open();
    EXPECT_TRUE(game.IsThere("body/notice/retry")) << "the services have not started";
    TestServer server;
    server.RestartForFriends();
    server.TellNews();
    LossyRoad road(server.Port());
    game.LogIn(road.Url());
    road.Lose(AnnouncementApi::Announcements, LossyRoad::Loses::Replies);
    game.Tap("body/notice/retry");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("body/notice/retry"); }));
    road.Lose(AnnouncementApi::Announcements, LossyRoad::Loses::Nothing);
    game.Tap("body/notice/retry");
    EXPECT_TRUE(game.WaitFor([&] { return !game.IsThere("body/notice"); }));
    EXPECT_EQ(Marks(early), "+-");
    EXPECT_EQ(early.HyperLinkText->Text(), "Come in.");
}

TEST_F(News, IsReadBeforeANewcomerIsAskedForAName) {
    TestServer server;
    server.RestartForFriends();
    server.TellNews();
    game.OpenSplash(server.Url());
    EXPECT_TRUE(game.WaitFor([&] { return game.Shows("PrivacyPopWindow"); }));
    game.TapWhenShown("PrivacyPopWindow/window/buttons/agreeButton");
    EXPECT_TRUE(game.WaitFor([&] { return game.app.Need<AccountStateManager>().HasLoggedIn(); }));
    game.Wait(3);
    EXPECT_FALSE(game.IsThere("naming_view"));
    game.TapWhenShown("announcement_view/window/close");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("naming_view"); }));
}

}  // namespace announcements_test
