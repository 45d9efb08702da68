#include <gmock/gmock.h>

#include "engine/ui/text/input_field.h"
#include "meta/restarted_game.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/clients/user_profile_messages.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/frequent_check_util.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "view/texts/language_setting.h"

namespace password_journey_test {

using testing::ElementsAre;

// Starts the game and signs players in with passwords.
struct PasswordJourney : RestartedGame<> {
    static constexpr const char *Password = "correct4horse", *Ann = "ann@gmail.com", *Bo = "bo@gmail.com",
                                *Phone = "13800000000";

    void Begin(const std::string& distribution) {
        game.emplace(disk.Path());
        game->OpenSplash(road.Url(), distribution);
    }
    void StartAgain(const std::string& distribution) {
        Quit();
        Begin(distribution);
    }

    // Clears the count of recent attempts to log in, to register and to request a code.
    void ForgetTaps() {
        for (const char* tag :
             {AccountThrottles::LOGINTAG, AccountThrottles::REGISTETAG, AccountThrottles::SENDSMSCODETAG})
            game->app.Get<FrequentCheckUtil>().GetDateCache(tag).clear();
        server.clock.Advance(std::chrono::seconds(61));
    }
    void LogIn(const std::string& account, const std::string& password) {
        ForgetTaps();
        game->Type("account/field", account);
        game->Type("password/field", password);
        game->TapWhenShown("LoginBtn");
        WaitForAnswer();
    }
    void WaitForAnswer() {
        EXPECT_TRUE(game->WaitFor([&] { return !game->IsThere("AccountsCanvas/ui_loading"); }));
    }
    void FollowLink(const std::string& address) {
        ASSERT_TRUE(game->WaitFor([&] { return !server.LinkFor(address).empty(); }));
        const HttpRequest form{
            .method = HttpMethod::Post, .url = server.LinkFor(address), .body = std::string("password=") + Password};
        EXPECT_EQ(game->Await(game->app.Get<HttpStack>().Send(form)).Unwrap().status, 200);
    }
    void RegisterAddress(const std::string& address) {
        ForgetTaps();
        game->TapWhenShown("RegisteViewBtn");
        game->Type("email/field", address);
        TypeNewPassword(Password);
        game->TapWhenShown("RegisteBtn");
        FollowLink(address);
        Confirm();
        EXPECT_TRUE(game->WaitFor([&] { return game->IsThere("LoginView"); }));
        EXPECT_EQ(TextOf("account/field"), address);
        EXPECT_EQ(TextOf("password/field"), "");
    }

    void Confirm() { game->TapWhenShown("window_dialog/window/buttons/confirm"); }

    // Requests a code and types it. Waits first for the countdown after an earlier request.
    void TypeCodeFor(const std::string& recipient) {
        ForgetTaps();
        game->Wait(61);
        const std::string before = server.CodeFor(recipient);
        game->TapWhenShown("send");
        if (recipient == Phone) Confirm();
        ASSERT_TRUE(game->WaitFor([&] { return server.CodeFor(recipient) != before; }));
        WaitForAnswer();
        game->Type("code", server.CodeFor(recipient));
    }
    void TypeNewPassword(const std::string& password) {
        game->Type("passwords/password/field", password);
        game->Type("passwords/again/field", password);
    }

    // Opens the login window from the title.
    void AgreeAndGoOn() {
        game->TapWhenShown("info/sign_in/consent/toggle/box");
        game->TapWhenShown("info/sign_in/button");
    }

    std::string TextOf(std::string_view field) { return game->Named<InputField>(field).Text(); }
    AccountStateManager& Accounts() { return game->app.Need<AccountStateManager>(); }
};

TEST_F(PasswordJourney, ByEMailLeadsThroughAllThatCanGoWrong) {
    constexpr const char* Window = AccountWindows::EmailLoginAndRegistration;
    Begin("email");
    ASSERT_TRUE(game->WaitInStart(Window));
    LogIn(Ann, Password);  // Fails, because Ann has no account yet.
    Confirm();
    EXPECT_TRUE(game->IsThere(Window));
    game->TapWhenShown("RegisteViewBtn");
    EXPECT_EQ(TextOf("email/field"), Ann);
    game->TapWhenShown("EmailLoginRegisteView/window/close");
    RegisterAddress(Ann);

    LogIn(std::string(Ann) + ' ', "wrong4horse");
    EXPECT_EQ(TextOf("account/field"), Ann);
    EXPECT_TRUE(game->IsThere(Window));
    EXPECT_FALSE(Accounts().HasLoggedIn());
    LogIn(Ann, Password);
    ASSERT_TRUE(game->WaitForTitle());
    EXPECT_FALSE(game->IsThere(Window));
    const int64_t ann = Accounts().State.User.PlayerId;

    road.Lose(UserAuthService::GetUserProfile, LossyRoad::Loses::Requests);
    StartAgain("email");
    ASSERT_TRUE(game->WaitInStart("new_confirm_view_external/window"));
    EXPECT_FALSE(game->IsThere(Window)) << "no password helps while the server is away";
    road.Lose(UserAuthService::GetUserProfile, LossyRoad::Loses::Nothing);
    game->TapWhenShown("window/buttons/confirm");
    ASSERT_TRUE(game->WaitForTitle());
    EXPECT_FALSE(game->IsThere(Window)) << "the session is known";
    EXPECT_EQ(Accounts().State.User.PlayerId, ann);

    game->app.Need<AccountSdk>().Logout();
    AgreeAndGoOn();
    ASSERT_TRUE(game->WaitInStart(Window));
    EXPECT_EQ(TextOf("account/field"), Ann);
    game->TapWhenShown("EmailLoginRegisteView/window/close");  // Returns to the title.
    game->TapWhenShown("info/sign_in/button");
    RegisterAddress(Bo);
    LogIn(Bo, Password);
    ASSERT_TRUE(game->WaitForTitle());
    EXPECT_NE(Accounts().State.User.PlayerId, ann);
    EXPECT_THAT(Accounts().Core.Cache.UsedAccounts(), ElementsAre(Bo, Ann));

    game->EnterMenu();
    game->OpenLetters();
    server.Sql("DELETE FROM sessions");  // As when Bo changes his password on another device.
    game->Tap(game->ClaimLetter);
    Confirm();
    EXPECT_EQ(game->SceneName(), StartSceneName);
    EXPECT_FALSE(game->IsThere("window_dialog")) << "he is told once";
    AgreeAndGoOn();
    ASSERT_TRUE(game->WaitInStart(Window));
    LogIn(Bo, Password);
    ASSERT_TRUE(game->WaitForTitle());
    game->LeaveTitle();
    game->KnowMenu();

    game->BeginTown();
    game->GetMatch().StartGame();
    game->Wait(5);
    server.Sql("DELETE FROM sessions");
    game->Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, 3);
    Confirm();
    EXPECT_EQ(game->SceneName(), StartSceneName);
    EXPECT_FALSE(game->IsThere("window_dialog")) << "he is told once";
    AgreeAndGoOn();
    EXPECT_TRUE(game->WaitInStart(Window));
}

TEST_F(PasswordJourney, ByPhoneLeadsThroughAllWindows) {
    constexpr const char *Window = AccountWindows::Login, *NewPassword = "battery5staple";
    Begin("both");
    game->screen.Resize(1024, 768);
    game->app.Need<LanguageSetting>().Choose(Localization::Chinese);
    ASSERT_TRUE(game->WaitInStart(Window));
    game->TapWhenShown("GotoPhoneRegisteViewBtn");
    game->Type("numberStep/phone", " 138 0000 0000");  // As pasted from a list of contacts.
    game->TapWhenShown("numberStep/consent/toggle/box");
    TypeCodeFor(Phone);
    game->TapWhenShown("numberStep/confirm");
    TypeNewPassword(Password);
    game->TapWhenShown("passwordStep/register");
    game->TapWhenShown("AccountLoginView/window/consent/toggle/box");
    EXPECT_EQ(TextOf("account/field"), Phone);
    LogIn(Phone, Password);
    ASSERT_TRUE(game->WaitForTitle());
    const int64_t player = Accounts().State.User.PlayerId;

    game->TapWhenShown("AccountInformationBtn");
    game->TapWhenShown("ChangeEmailBtn");
    game->Type("NewEmailInputField", Ann);
    TypeCodeFor(Ann);
    game->Type("ChangeEmailView/window/password/field", Password);
    game->TapWhenShown("ChangeEmailView/window/ChangeEmailBtn");
    Confirm();  // Closing this notice signs the player out.
    AgreeAndGoOn();
    game->TapWhenShown("AccountLoginView/window/consent/toggle/box");
    LogIn(Ann, Password);
    ASSERT_TRUE(game->WaitForTitle());
    EXPECT_EQ(Accounts().State.User.PlayerId, player);

    game->TapWhenShown("AccountInformationBtn");
    game->TapWhenShown("ChangePasswordBtn");
    TypeCodeFor(Phone);
    TypeNewPassword(NewPassword);
    game->TapWhenShown("ConfirmChangePasswordBtn");
    Confirm();
    game->TapWhenShown("LogOutBtn");
    Confirm();
    AgreeAndGoOn();
    game->TapWhenShown("AccountLoginView/window/consent/toggle/box");
    LogIn(Phone, NewPassword);
    ASSERT_TRUE(game->WaitForTitle());
    EXPECT_EQ(Accounts().State.User.PlayerId, player);
}

// A player may leave his town by signing out or by closing the game.
TEST_F(PasswordJourney, EachPlayerOfADeviceFindsHisOwnTown) {
    const auto enter = [this](bool isKept) {
        EXPECT_TRUE(game->WaitForTitle());
        game->EnterMenu();
        isKept ? game->GoOn() : game->BeginTown();
        if (!isKept) game->GetMatch().StartGame();
        EXPECT_TRUE(game->WaitFor([this] { return !game->GetMatch().Read<GameTimer>().TimeFreeze(); }));
        return game->GetMatch().Read<MatchSetup>().seed;
    };
    const auto changeTo = [this](const char* account, bool isNew) {
        game->app.Need<AccountSdk>().Logout();
        AgreeAndGoOn();
        ASSERT_TRUE(game->WaitInStart(AccountWindows::EmailLoginAndRegistration));
        if (isNew) RegisterAddress(account);
        LogIn(account, Password);
    };
    Begin("email");
    ASSERT_TRUE(game->WaitInStart(AccountWindows::EmailLoginAndRegistration));
    RegisterAddress(Ann);
    LogIn(Ann, Password);
    const int anns = enter(false);
    changeTo(Bo, true);
    const int bos = enter(false);
    changeTo(Ann, false);
    EXPECT_EQ(enter(true), anns);
    Quit();
    Begin("email");
    EXPECT_EQ(enter(true), anns);
    changeTo(Bo, false);
    EXPECT_EQ(enter(true), bos);
}

}  // namespace password_journey_test
