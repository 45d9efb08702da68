#include <gmock/gmock.h>

#include <future>

#include "meta/lessons/lesson_roads.h"
#include "meta/restarted_game.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "online/multiplayer/room_lobby.h"

namespace ended_session_test {

using testing::HasSubstr;
using Key = UserRemoteDataUtils::Key;

struct EndedSession : RestartedGame<> {
    void EnterMenu() {
        game.emplace(disk.Path());
        game->OpenSplash(road.Url());
        ASSERT_TRUE(game->WaitForTitle());
        game->EnterMenu();
    }
    std::vector<Ref<UIWindowDialog>> Dialogs() {
        auto& scenes = game->app.Need<Scenes>();
        EXPECT_FALSE(scenes.Find<NewConfirmView>() && !scenes.Find<UIWindowDialog>());
        return scenes.KeptRoot().GetAllWithin<UIWindowDialog>();
    }
    void ReadWhy(const std::string& why) {
        ASSERT_TRUE(game->WaitFor([&] { return game->SceneName() == StartSceneName && !Dialogs().empty(); })) << why;
        game->Wait(3);
        ASSERT_EQ(Dialogs().size(), 1u) << why;
        EXPECT_THAT(Dialogs()[0]->textContent->Text(), HasSubstr(why));
        EXPECT_FALSE(game->IsThere("new_confirm_view_external"));
    }
    void SignInAgain() {
        EXPECT_TRUE(game->WaitFor([&] { return !game->IsThere("AccountsCanvas/ui_loading"); }));
        game->TapWhenShown("toggle/box");
        game->TapWhenShown("info/sign_in/button");
    }
};

TEST_F(EndedSession, IsToldOnceAndLeadsToTheSignIn) {
    const struct {
        const char *atServer, *why, *undone;
    } ends[] = {
        {"UPDATE accounts SET banned_until = 4000000000, ban_reason = 'Be kind.'", "Be kind.",
         "UPDATE accounts SET banned_until = 0"},
        {"UPDATE accounts SET deletion_asked_at = unixepoch(); DELETE FROM sessions", "about to be deleted",
         "UPDATE accounts SET deletion_asked_at = NULL"},
    };
    const auto comeBack = [&](const auto& end) {
        ReadWhy(end.why);
        server.Sql(end.undone);
        game->TapWhenShown("window_dialog/window/buttons/confirm");
        SignInAgain();
        ASSERT_TRUE(game->WaitForTitle());
        game->LeaveTitle();
        game->KnowMenu();
    };
    EnterMenu();
    for (const auto& end : ends) {
        game->OpenLetters();
        server.Sql(end.atServer);
        game->Tap(game->ClaimLetter);
        comeBack(end);
    }
    game->BeginTown();
    game->GetMatch().StartGame();
    game->Wait(8);
    for (const auto& end : ends) {
        server.Sql(end.atServer);
        for (const Key key : {Key::GAME_WIN_COUNT, Key::SHOWED_PRESET_HELP_VIEW})
            game->Account().Need<UserRemoteDataUtils>().SetInt(key, 3);
        comeBack(end);
        game->GoOn();  // His town was saved.
    }
    EXPECT_EQ(server.Sql("SELECT count(*) FROM accounts"), "1\n");
}

TEST_F(EndedSession, IsRenewedForAGuestWhoNoticesNothing) {
    EnterMenu();
    game->OpenLetters();
    server.Sql("DELETE FROM sessions");
    game->Tap(game->ClaimLetter);
    EXPECT_TRUE(game->WaitFor([&] { return game->IsThere("reward_fly_view"); }));
    EXPECT_EQ(game->SceneName(), MenuSceneName);
    EXPECT_TRUE(Dialogs().empty());
    EXPECT_EQ(server.Sql("SELECT count(*) FROM accounts"), "1\n");
}

TEST_F(EndedSession, IsNotWhatALostConnectionMeans) {
    EnterMenu();
    game->OpenLetters();
    server.Sql("DELETE FROM sessions");
    road.Lose(UserAuthService::GetUserProfile, LossyRoad::Loses::Requests);
    game->Tap(game->ClaimLetter);
    game->Wait(3);
    EXPECT_TRUE(game->WaitForAnswers());
    EXPECT_EQ(game->SceneName(), MenuSceneName);
    EXPECT_TRUE(game->app.Need<AccountStateManager>().HasLoggedIn());
}

// The disk is so slow that the player is signed out before his town is loaded.
TEST_F(EndedSession, EndsTheLoadingOfATown) {
    EnterMenu();
    game->BeginTown();
    game->GetMatch().StartGame();
    game->Wait(8);
    game->Await(game->GetMatch().SaveRun());
    auto& workers = game->app.Need<Workers>();
    std::promise<void> answer;
    workers.RunLong([](const std::shared_future<void>& slowDisk) { slowDisk.wait(); }, answer.get_future().share());
    game->app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});
    ASSERT_TRUE(game->WaitFor([&] { return game->SceneName() == LoadingSceneName; }));
    game->Wait(1);
    game->app.Need<AccountSdk>().Logout();
    ASSERT_TRUE(game->WaitFor([&] { return game->IsThere("info/sign_in"); }));
    answer.set_value();
    game->Await(workers.RunLong([] {}));
    EXPECT_EQ(game->SceneName(), StartSceneName);
}

// The session ends in the very frame in which the player tries a lost town again.
TEST_F(EndedSession, ComesBeforeTheNextTry) {
    EnterMenu();
    game->BeginTown();
    game->GetMatch().StartGame();
    game->EndMatch(false);
    game->Wait(3);
    game->app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});
    game->app.Need<AccountSdk>().Logout();
    EXPECT_TRUE(game->WaitFor([&] { return game->IsThere("info/sign_in"); })) << game->SceneName();
}

// Many calls are refused at once, but the player must be told only once.
TEST_F(EndedSession, IsToldOnceWhereverThePlayerIs) {
    server.RestartForFriends();
    EnterMenu();
    const auto openRooms = [this] {
        game->TapWhenShown("main/start");
        game->TapWhenShown("tabs/rooms");
        EXPECT_TRUE(game->WaitForAnswers());
        game->Wait(1);
    };
    const std::function<void()> places[] = {
        [&] {
            game->Await(game->Account().Need<RoomLobby>().Match());
            openRooms();
            ASSERT_TRUE(game->WaitFor([&] { return game->Shows("match_view"); }));
        },
        [&] {
            openRooms();
            // The game doesn't ask whether strangers may join, because its embedded server has no other players.
            game->TapWhenShown("ways/open");
            ASSERT_TRUE(game->WaitFor([&] { return game->Shows("room_info_view"); }));
        },
        [this] {
            game->app.Need<LessonRoads>().GoToGuideMap(0);
            game->PassLoadingScene();
            game->Wait(5);
        },
    };
    for (const auto& go : places) {
        SCOPED_TRACE(&go - places);
        go();
        server.Sql("UPDATE accounts SET banned_until = 4000000000, ban_reason = 'Be kind.'");
        game->Account().Need<AccountCalls>().Doubt();
        for (int i = 0; i < 5; ++i) game->app.Need<ServerUtils>().GetCurrentTimeStamp();
        game->Account().Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 3);
        ReadWhy("Be kind.");
        server.Sql("UPDATE accounts SET banned_until = 0");
        game->TapWhenShown("window_dialog/window/buttons/confirm");
        SignInAgain();
        ASSERT_TRUE(game->WaitForTitle());
        game->LeaveTitle();
        game->KnowMenu();
    }
}

// Some networks answer every request with a page of their own, for example to ask for a login.
TEST_F(EndedSession, IsNotWhatAStrangersAnswerMeans) {
    EnterMenu();
    for (const int status : {200, 400, 401, 403, 407, 503, 511}) {
        road.On("", PeerAnswer::Status(status, "<html>Log in to this network</html>"));
        game->Account().Need<AccountCalls>().Doubt();
        game->Wait(3);
        EXPECT_TRUE(game->WaitForAnswers());
        EXPECT_TRUE(game->app.Need<AccountStateManager>().HasLoggedIn()) << status;
        EXPECT_EQ(game->SceneName(), MenuSceneName) << status;
    }
}

}  // namespace ended_session_test
