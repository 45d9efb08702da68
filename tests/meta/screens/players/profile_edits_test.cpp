#include <gmock/gmock.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/players/change_views.h"
#include "meta/screens/players/naming_view.h"
#include "online/lossy_road.h"
#include "online/player/calls/account_calls.h"
#include "server/test_server.h"

namespace profile_edits_test {

struct ProfileEdits : testing::Test {
    void OpenNaming() {
        game.LogIn(road.Url());
        game.Account().Get<PlayerAccount>();
        NamingView::Show(game.Account());
        game.Wait(0.5);
    }
    void Type(std::string_view field, const std::string& text) {
        game.Tap(field);
        game.Frame([&](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Text, text}}; });
    }
    void Confirm() {
        game.Tap("window/confirm");
        game.WaitForAnswers();
        game.Wait(0.5);
    }
    std::string Names() const { return server.Sql("SELECT name FROM players ORDER BY player"); }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

TEST_F(ProfileEdits, ANewPlayerConfirmsTheNameThatWasDrawnOrGivesHimselfAnother) {
    OpenNaming();
    const Ref<NamingView> view = game.app.Need<Scenes>().Find<NamingView>();
    EXPECT_THAT(view->InputField->Text(), testing::StartsWith("Founder"));
    game.TapAt({40, 360});
    EXPECT_TRUE(view) << "nothing else closes it";
    Type("sign/name", " \u3000 ");
    Confirm();
    EXPECT_EQ(game.Hint(), "Please type a name");
    EXPECT_TRUE(view->InputField->IsFocused());
    EXPECT_EQ(road.CountRequests(UserInfoApi::AddUserInfo), 0);

    Type("sign/name", "  Old Tom  ");
    view->SendAddUserInfo();
    view->SendAddUserInfo();
    game.WaitFor([&] { return !view; });
    EXPECT_EQ(road.CountRequests(UserInfoApi::AddUserInfo), 1);
    EXPECT_EQ(Names(), "Old Tom\n");
}

// The naming window closes as soon as the game knows the player's name.
TEST_F(ProfileEdits, ALostCallMakesNoSecondPlayerAndNoSecondName) {
    OpenNaming();
    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Requests);
    Confirm();
    EXPECT_EQ(game.Hint(), "The server does not answer");
    EXPECT_EQ(Names(), "");

    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Replies);
    game.Await(game.Account().Need<AccountCalls>().Settled());
    Type("sign/name", "Old Tom");
    game.Tap("window/confirm");
    EXPECT_TRUE(game.WaitFor([&] { return !game.IsThere("naming_view"); }));
    EXPECT_EQ(game.Account().Need<PlayerProfile>().User()->Name, "Old Tom");
    EXPECT_EQ(Names(), "Old Tom\n");
}

TEST_F(ProfileEdits, ChangeWhatOthersSee) {
    game.SignIn(road.Url());
    server.Sql("INSERT INTO players (player, name, state) SELECT player + 1, 'Taken', state FROM players");
    const UserInfo& own = *game.Account().Need<PlayerProfile>().User();

    ChangeNameView::Show(game.app);
    game.Wait(0.5);
    Type("window/name", " ");
    Confirm();
    EXPECT_EQ(game.Hint(), "");
    EXPECT_TRUE(game.IsThere("change_name_view"));
    Type("window/name", "Taken");
    Confirm();
    EXPECT_EQ(game.Hint(), "Somebody has this name already. Please choose another one.");
    EXPECT_EQ(own.Name, "Ann");
    EXPECT_TRUE(game.Named<InputField>("window/name").IsFocused());
    Type("window/name", "\u200B");
    Confirm();
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "The name has letters that are not allowed"; }));
    Type("window/name", "Владимир");
    EXPECT_EQ(game.Named<InputField>("window/name").Text(), "Владим");
    const std::pair<const char*, const char*> names[] = {
        {"七个汉字的名字", "七个汉字的名"}, {"🙂", "🙂"}, {"<size=90>", "<size=90>"}, {"Jose\u0301\u200B", "José"}};
    for (const auto& [typed, kept] : names) {
        ChangeNameView::Show(game.app);
        game.Wait(0.5);
        Type("window/name", typed);
        Confirm();
        EXPECT_FALSE(game.IsThere("change_name_view"));
        EXPECT_EQ(own.Name, kept);
    }

    ChangeSignatureView::Show(game.app);
    game.Wait(0.5);
    EXPECT_EQ(game.Named<InputField>("signature").Text(), "Nothing to say for now…");
    Confirm();
    EXPECT_EQ(own.Signature, PlayerProfile::FirstSignature) << "others read it in their own language";
    ChangeSignatureView::Show(game.app);
    game.Wait(0.5);
    game.Frame([](Input& input) { input.strokes = {{KeyStroke::Text, "!"}}; });
    EXPECT_EQ(game.Named<InputField>("signature").Text(), "!");
    Type("signature", "");
    Confirm();
    EXPECT_EQ(own.Signature, "");

    ChangeIconView::Show(game.app);
    game.Wait(0.5);
    Confirm();
    EXPECT_TRUE(game.IsThere("change_icon_view")) << "none is chosen";
    game.TapAt(RectTransform::Of(*game.Named("heads").Child(7)).WorldRect().Center());
    Confirm();
    EXPECT_EQ(own.IconIndex, 7);
    EXPECT_FALSE(game.IsThere("change_icon_view"));
}

}  // namespace profile_edits_test
