#include <gmock/gmock.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/ui/text/input_field.h"
#include "meta/restarted_game.h"
#include "meta/start/game_start_login_task.h"
#include "meta/start/start_game_scene.h"
#include "online/accounts/clients/user_auth_messages.h"
#include "online/accounts/session/account_cache.h"
#include "online/backend/progress_messages.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/guide_progress.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "online/services/service_core.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "support/expected_log.h"
#include "view/guide/menu_guide_finger_view.h"
#include "view/texts/language_setting.h"

namespace start_journey_test {

using testing::StartsWith;

struct StartJourney : RestartedGame<> {
    void Begin() {
        game.emplace(disk.Path());
        game->OpenSplash(road.Url());
    }
    void Start() {
        Begin();
        ASSERT_TRUE(game->WaitForTitle());
    }
    std::string Accounts() const { return server.Sql("SELECT count(*) FROM players"); }
};

TEST_F(StartJourney, LeadsANewPlayerToTheFirstLessonAndAKnownOneToTheMenu) {
    Start();
    game->Tap("click_area");
    game->LeaveTitle();
    EXPECT_EQ(game->SceneName(), LoadingSceneName);
    game->PassLoadingScene();
    EXPECT_EQ(game->SceneName(), MatchSceneName);
    SetGuideProgress(game->app, GuideDone);
    Quit();
    Start();
    game->LeaveTitle();
    EXPECT_EQ(game->SceneName(), MenuSceneName);
    EXPECT_EQ(Accounts(), "1\n");
}

TEST_F(StartJourney, TeachesNobodyTwiceAtAFriendsServer) {
    const TestServer friends;
    Start();
    SetGuideProgress(game->app, GuideDone);
    Quit();
    game.emplace(disk.Path());
    game->OpenSplash(ServiceSettings::ForServer(friends.Url()));
    ASSERT_TRUE(game->WaitForTitle());
    game->LeaveTitle();
    ASSERT_EQ(game->SceneName(), MenuSceneName);
    EXPECT_TRUE(game->WaitFor(
        [&] { return friends.Sql("SELECT json_extract(state, '$.storyMaps') FROM players") == "[0,1]\n"; }));
    game->Wait(3);
    EXPECT_FALSE(game->app.Need<Scenes>().Find<MenuGuideFingerView>());
}

TEST_F(StartJourney, CanBeReadFromTheFirstWordOn) {
    const auto textOf = [this](std::string_view label) { return game->Named<Label>(label).ParsedText(); };
    const auto changeLanguageIn = [&](const std::string& screen) {
        EXPECT_TRUE(game->WaitFor([&] { return game->IsThere(screen + "/language"); }));
        game->Wait(0.5);
        EXPECT_EQ(game->RectOf(screen + "/language"), game->RectOf("buttons/language")) << "seen twice";
        game->Tap(screen + "/language");
    };
    Begin();
    game->screen.Resize(1200, 800);
    changeLanguageIn("PrivacyPopWindow");
    EXPECT_THAT(textOf("PrivacyPopWindow/window/reader/viewport/text"), StartsWith("请阅读用户协议和隐私政策"));
    game->Tap("PrivacyPopWindow/window/buttons/agreeButton");
    changeLanguageIn("naming_view");
    EXPECT_THAT(game->Named<InputField>("naming_view/window/sign/name").Text(), StartsWith("Founder"));
    ASSERT_TRUE(game->WaitForTitle());

    game->app.Need<Preferences>().Erase(Consts::AgreePrivacyPolicyKey);
    Quit();
    Begin();
    ASSERT_TRUE(game->WaitFor([&] { return game->IsThere("info/sign_in/consent"); }));
    changeLanguageIn("buttons");
    EXPECT_EQ(textOf("info/sign_in/consent/toggle/label"), "我已详细阅读并同意用户协议、隐私政策");
}

TEST_F(StartJourney, TellsOfNoWaitWhileThePlayerIsAsked) {
    Begin();
    for (const char* question : {"PrivacyPopWindow/window/buttons/agreeButton", "naming_view/window/confirm"}) {
        ASSERT_TRUE(game->WaitFor([&] {
            if (game->IsThere("announcement_view/window/close")) game->Tap("announcement_view/window/close");
            return game->IsThere(question);
        }));
        game->Wait(0.5);
        EXPECT_EQ(game->Named<CanvasGroup>("info/waiting").alpha, 0) << question;
        game->Tap(question);
    }
    EXPECT_TRUE(game->WaitForTitle());
}

// First loses each request, then each reply.
TEST_F(StartJourney, AsksThePlayerAfterEachLostCallAndGoesOn) {
    const std::pair<OperationInfo, std::string_view> calls[] = {
        {UserAuthService::Login, "[SIGN_IN]"},
        {ConfiguratorApi::Configurations, "[INIT_DYNAMIC_CONFIG]"},
        {UserInfoApi::FetchUserInfo, "[CHECK_USER_INFO]"},
        {UserBattlePassApi::FetchBattlePassInfo, "[FETCH_BATTLE_PASS_DATA]"},
    };
    for (const auto lost : {LossyRoad::Loses::Requests, LossyRoad::Loses::Replies}) {
        for (const auto& kept : std::filesystem::directory_iterator(disk.Path())) std::filesystem::remove_all(kept);
        for (const auto& [call, step] : calls) {
            SCOPED_TRACE(step);
            road.Lose(call, lost);
            Begin();
            ASSERT_TRUE(game->WaitInStart("window/buttons/confirm"));
            EXPECT_THAT(game->app.Need<Scenes>().Find<NewConfirmView>()->textContent->Text(), StartsWith(step));
            road.Lose(call, LossyRoad::Loses::Nothing);
            game->Wait(0.4);
            game->Tap("window/buttons/confirm");
            game->Tap("window/buttons/confirm");
            EXPECT_TRUE(game->WaitForTitle());
            Quit();
        }
    }
    EXPECT_EQ(Accounts(), "1\n");
}

TEST_F(StartJourney, GoesOnWithAnAnswerThatComesAfterItsTry) {
    std::atomic<int> tries = 0;
    road.On(ConfiguratorApi::Configurations, [&](const PeerRequest& request) {
        if (++tries > 1) return PeerAnswer::Hanging();
        while (tries == 1) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return road.Forward(request);
    });
    Begin();
    ASSERT_TRUE(game->WaitInStart("window/buttons/confirm"));
    game->Wait(0.4);
    game->Tap("window/buttons/confirm");
    EXPECT_TRUE(game->WaitForTitle());
    EXPECT_EQ(tries, 2);
}

// A symlink to itself can't be read, even by the superuser.
TEST_F(StartJourney, AsksThePlayerWhenItCannotSeeWhichServersAreKnown) {
    const TestServer friends("0.0.0.0");
    game.emplace();
    const std::filesystem::path servers = game->kept.Path() / "servers";
    std::filesystem::create_symlink("servers", servers);
    const ExpectedLog notYet("The platform cannot start yet");
    game->OpenSplash(ServiceSettings::ForServer(fmt::format("https://127.0.0.1:{}", friends.Port()), friends.Pin()));
    ASSERT_TRUE(game->WaitInStart("window/buttons/confirm"));
    std::filesystem::remove(servers);
    game->Wait(0.4);
    game->Tap("window/buttons/confirm");
    EXPECT_TRUE(game->WaitForTitle());
}

TEST_F(StartJourney, GoesBackToTheSignInWhenTheAccountEnds) {
    const auto isSignedIn = [this] { return game->app.Need<AccountStateManager>().HasLoggedIn(); };
    Start();
    game->Tap("click_area");
    game->app.Need<AccountSdk>().Logout();  // While the title is still shown.
    game->Wait(2);
    EXPECT_EQ(game->SceneName(), StartSceneName);
    EXPECT_TRUE(game->IsThere("info/sign_in"));
    game->Tap("info/sign_in/button");  // Does not sign in, because the box is not ticked yet.
    game->Wait(2);
    EXPECT_FALSE(isSignedIn());
    game->Tap("toggle/box");
    game->Tap("info/sign_in/button");
    game->Tap("info/sign_in/button");
    EXPECT_TRUE(game->WaitForTitle());
    EXPECT_TRUE(isSignedIn());
    SetGuideProgress(game->app, GuideDone);
    game->LeaveTitle();
    ASSERT_EQ(game->SceneName(), MenuSceneName);
    game->app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});  // Loads only after the menu closes.
    game->app.Need<AccountSdk>().Logout();
    game->Wait(2);
    EXPECT_TRUE(game->IsThere("info/sign_in"));
    EXPECT_EQ(Accounts(), "1\n");
}

TEST_F(StartJourney, TellsWhyTheServerRefusesThePlayerInOneWindow) {
    constexpr std::string_view Text = "window_dialog/window/reader/viewport/text";
    const auto countDialogs = [this] {
        auto& scenes = game->app.Need<Scenes>();
        return scenes.KeptRoot().GetAllWithin<NewConfirmView>().size() +
               scenes.Root().GetAllWithin<NewConfirmView>().size();
    };
    Start();
    Quit();
    server.Sql("UPDATE accounts SET banned_until = 4000000000, ban_reason = 'Be kind.'");
    Begin();
    for (int tries = 0; tries < 2; ++tries) {
        ASSERT_TRUE(game->WaitFor([&] { return game->Shows("window_dialog/window"); }));
        game->Wait(1);
        EXPECT_EQ(countDialogs(), 1u);
        EXPECT_NE(game->Named<Label>(Text).Text().find("Be kind."), std::string::npos);
        game->TapWhenShown("window_dialog/window/buttons/confirm");
        game->TapWhenShown("info/sign_in/button");
    }
}

TEST_F(StartJourney, OpensTheNewsEachTime) {
    server.RestartForFriends();
    server.TellNews();
    for (int start = 0; start < 2; ++start) {
        Begin();
        ASSERT_TRUE(game->WaitFor([this] {
            if (game->IsThere("PrivacyPopWindow")) game->Tap("PrivacyPopWindow/window/buttons/agreeButton");
            return game->IsThere("announcement_view");
        }));
        ASSERT_TRUE(game->WaitForTitle());
        Quit();
    }
}

TEST_F(StartJourney, OpensTheNewsAndTheAgreementsOnTheTitle) {
    constexpr std::string_view Notice = "announcement_view/window/body/notice/text";
    Start();
    game->Tap("buttons/announcement");
    const auto tells = [&](std::string_view text) {
        return game->IsThere(Notice) && game->Named<Label>(Notice).Text() == text;
    };
    EXPECT_TRUE(game->WaitFor([&] { return tells("There is no news."); }));
    StartGameScene::ShowPrivacyPolicyView(game->app);
    EXPECT_TRUE(game->IsThere("NewPrivacyWindow"));

    const auto nameOfTerms = [&] {
        return game->app.Need<PrivacyViewManager>().GetAssetJObject().value().Agreements.at(0).Name;
    };
    EXPECT_EQ(nameOfTerms(), "Terms of Use");
    game->app.Need<LanguageSetting>().Choose(Localization::Chinese);
    EXPECT_EQ(nameOfTerms(), "用户协议");
}

TEST_F(StartJourney, KeepsThePlayerSignedInUnlessRealNameClosesTheGame) {
    Start();
    const auto isKept = [&] {
        return Accounts::Cache::GetSdkStateCache(game->app.Need<PandrelServiceCore>().Cache).has_value();
    };
    game->app.Need<CommonUiUtil>().OnApplicationQuit();
    EXPECT_TRUE(isKept());
    game->app.Need<CommonUiUtil>().OnRealNameQuit();
    EXPECT_FALSE(isKept());
}

}  // namespace start_journey_test
