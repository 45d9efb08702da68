#include <fmt/format.h>
#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/cipher/text_ciphers.h"
#include "engine/random/guid.h"
#include "engine/screen/input.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/restarted_game.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/backend/pandrel_service.h"
#include "online/payments/payment.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/guide_progress.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_data_save_path.h"
#include "online/realname/records/real_name_sundry.h"
#include "online/realname/records/real_name_wrapper.h"
#include "online/services/service_core.h"
#include "settings.h"
#include "sim/core/game_timer.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"

namespace real_name_journey_test {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

const std::string Name = "王小明", MinorsNumber = "110105201203100006", AdultsNumber = "11010519910101000X";
constexpr DateTime Monday = MakeDateTime(2023, 4, 17, 12), FridayEvening = MakeDateTime(2026, 4, 24, 20, 30);
constexpr OperationInfo ClientRpc{HttpMethod::Post, "/client_rpc"};

// Starts the game, by default with an identity check.
struct RealNameJourney : RestartedGame<>, Owner {
    void Begin(DateTime now, const std::string& distribution = "realname") {
        game.emplace(disk.Path());
        game->OpenSplash(road.Url());
        game->app.Get<SdkConfigManager>().ChooseDistribution(distribution);
        SetNow(now);
        game->app.Get<CommonUiUtil>().RealNameQuit.Listen(*this, [this] { hasQuit = true; });
    }
    void SetNow(DateTime now) { game->app.Get<RealNameSundry>().fixedNow = now; }

    void Press(std::string_view path) {
        ASSERT_TRUE(game->WaitFor([&] { return game->Shows(path); })) << path;
        game->Wait(0.4);
        game->Tap(path);
        game->Wait(0.4);
    }
    void Type(std::string_view field, const std::string& text) {
        Press(field);
        game->Frame([&](Input& input) { input.strokes = {{KeyStroke::Text, text}}; });
    }

    void TellWho(const std::string& number) {
        ASSERT_TRUE(game->WaitInStart("RealNameGuideView/window/confirm"));
        Press("RealNameGuideView/window/confirm");
        Type("NameInputField", "王 小明\u3000");  // The blanks don't count.
        Type("IdCardNumberInputField", number);
        Press("VerifyRealNameBtn");
    }

    void EnterAsMinor() {
        TellWho(MinorsNumber);
        Press("window_dialog_large/window/buttons/cancel");  // Declines to enter the identity again.
        ASSERT_TRUE(game->WaitFor([&] { return game->Shows("window_dialog_large/window/buttons/confirm"); }));
        game->Wait(1);
        EXPECT_FALSE(game->IsThere("naming_view")) << "first he is told how long he has";
        Press("window_dialog_large/window/buttons/confirm");
        EXPECT_TRUE(game->WaitForTitle());
    }

    static void ExpectNothingTells(const std::filesystem::path& folder, const std::string& secret) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.is_regular_file()) {
                EXPECT_THAT(*ReadFile(file), Not(HasSubstr(secret))) << file.path();
            }
        }
    }

    bool hasQuit = false;
};

TEST_F(RealNameJourney, AnAdultSaysOnceWhoHeIs) {
    Begin(Monday);
    TellWho(AdultsNumber);
    EXPECT_TRUE(game->WaitForTitle());
    for (const std::string& secret : {Name, AdultsNumber})
        EXPECT_THAT(game->app.Get<KitLog>().FindLog(secret), testing::IsEmpty());
    Quit();

    Begin(Monday);
    EXPECT_TRUE(game->WaitForTitle());
    EXPECT_FALSE(game->IsThere("RealNameGuideView"));
    const std::string player = game->app.Get<RealNameHost>().Wrapper().Uid();
    EXPECT_TRUE(game->app.Get<RealNameProgram>().Start(player).Done()) << "he waits for no server";
    SetGuideProgress(game->app, GuideDone);
    game->LeaveTitle();
    game->Wait(8);
    EXPECT_EQ(game->SceneName(), MenuSceneName);
    EXPECT_FALSE(game->IsThere("time_left/InfoBtn/ResetTimeText"));
    EXPECT_TRUE(game->Named<Image>("time_left/InfoBtn/icon").GetSprite()->path.ends_with("person"));
    game->KnowMenu();
    Press("time_left/InfoBtn");
    EXPECT_TRUE(game->IsThere("AdditionInfoView"));
    Quit();
    for (const std::string& secret : {Name, AdultsNumber}) {
        ExpectNothingTells(disk.Path(), secret);
        ExpectNothingTells(server.Folder(), secret);
    }
}

TEST_F(RealNameJourney, AMinorPlaysInHisHourOnly) {
    Begin(FridayEvening);
    EnterAsMinor();
    SetGuideProgress(game->app, GuideDone);
    game->LeaveTitle();
    game->Wait(2);
    EXPECT_EQ(game->Named<Label>("time_left/InfoBtn/ResetTimeText").Text(), "Time left: 30 min");
    EXPECT_TRUE(game->Named<Image>("time_left/InfoBtn/icon").GetSprite()->path.ends_with("time"));

    game->KnowMenu();
    Press("daily/mail");  // The letters stay open while his time ends.
    SetNow(FridayEvening + std::chrono::minutes(30));
    game->Wait(6);
    Press("CommonAdditionTips/window/buttons/QuitBtn");
    EXPECT_TRUE(hasQuit);
    Quit();

    hasQuit = false;
    Begin(Monday);
    Press("window_dialog_large/window/buttons/cancel");
    EXPECT_TRUE(hasQuit);
    game->Wait(10);
    EXPECT_FALSE(game->IsThere("info/continue"));
}

TEST_F(RealNameJourney, AMinorsPurchasesAreCountedAndLimited) {
    using namespace PaymentService;
    Begin(FridayEvening);
    ASSERT_TRUE(game->WaitFor([&] { return game->IsThere("PrivacyPopWindow"); }));
    PandrelService& services = PandrelService::GetSdk(game->app).AddPaymentIntegration();
    game->app.Get<RealNameProgram>().LoadSettings();
    EnterAsMinor();

    const auto& gate = game->app.Get<RealNameStateManager>();
    services.Payment->OnPurchaseResolved().Raise({.Id = 1, .Charged = 4000});
    EXPECT_EQ(game->app.Get<PlayTimePurchaseDatas>().GetMonthPay(), 40);
    EXPECT_EQ(game->Await(gate.CanPurchase(50)).Data().RemainingAmount, 110);
    EXPECT_FALSE(game->IsThere("CommonAdditionTips"));
    EXPECT_THAT(game->Await(gate.CanPurchase(60)).Error().LocalizationMessage, HasSubstr("at most 50 yuan at once"));
    EXPECT_TRUE(game->IsThere("CommonAdditionTips"));

    // The first three orders are the purchase above, one that the game has not heard of, and one that is too old to
    // count.
    const auto order = [&](OrderStatus status, DateTime when) {
        server.Sql(
            fmt::format("INSERT INTO orders (player, sku, iap_id, quantity, charged, status, created_at) "
                        "SELECT max(player), '{}', 'com.pandrel.vellaro.diamond0', 1, 4000, {}, {} FROM accounts",
                        Guid::NewGuid().ToString(), int(status), RealNameSundry::Unix(when)));
    };
    order(OrderStatus::Claimed, FridayEvening);
    order(OrderStatus::Claimed, FridayEvening);
    order(OrderStatus::Claimed, FridayEvening - std::chrono::days(365));
    EXPECT_EQ(game->Await(gate.CanPurchase(50)).Data().RemainingAmount, 70);
    services.Payment->OnPurchaseResolved().Raise({.Id = 2, .Charged = 4000});  // The game hears of the second order.
    EXPECT_EQ(game->Await(gate.CanPurchase(50)).Data().RemainingAmount, 70) << "each counts once";

    order(OrderStatus::Paid, FridayEvening);
    road.Lose(Claim, LossyRoad::Loses::Requests);
    EXPECT_EQ(game->Await(gate.CanPurchase(50)).Data().RemainingAmount, 30) << "its goods are still to come";
    road.Restore(std::string(Claim.path));
    EXPECT_EQ(game->Await(gate.CanPurchase(50)).Data().RemainingAmount, 30);
    EXPECT_EQ(server.Sql(fmt::format("SELECT count(*) FROM orders WHERE status = {}", int(OrderStatus::Paid))), "0\n");

    road.Lose(ListOrder, LossyRoad::Loses::Replies);
    EXPECT_THAT(game->Await(gate.CanPurchase(1)).Error().LocalizationMessage, HasSubstr("network"));
}

TEST_F(RealNameJourney, WhoIsSentAwayFromAMatchKeepsHisTown) {
    Begin(FridayEvening);
    EnterAsMinor();
    game->EnterMenu();
    RealNameConfig config = game->app.Get<RealNameSettings>().Config();
    config.AdditionGotoSceneName = MenuSceneName;
    game->app.Get<RealNameSettings>().SetConfig(config, true);

    game->BeginTown();
    game->GetMatch().StartGame();
    game->Wait(8);
    SetNow(FridayEvening + std::chrono::minutes(30));
    game->Wait(6);
    const Fix played = game->GetMatch().Read<GameTimer>().CurrentTime();
    Press("CommonAdditionTips/window/buttons/ConfirmBtn");
    ASSERT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));

    const DateTime nextFriday = FridayEvening + std::chrono::days(7);
    SetNow(nextFriday);
    game->GoOn();
    EXPECT_GE(game->GetMatch().Read<GameTimer>().CurrentTime(), played);
    SetNow(nextFriday + std::chrono::minutes(30));
    game->Wait(6);
    EXPECT_TRUE(game->IsThere("CommonAdditionTips")) << "only the menu is free";
}

// The window that tells a minor that his time is up must open over each lesson.
TEST_F(RealNameJourney, AMinorsHourEndsInEachLessonAndCanBeAnswered) {
    constexpr int FallenTown = -1, Lessons = 9;
    constexpr std::string_view QuitButton = "CommonAdditionTips/window/buttons/QuitBtn";
    Begin(FridayEvening);
    EnterAsMinor();
    game->EnterMenu();
    DateTime evening = FridayEvening;
    for (int lesson = FallenTown; lesson < Lessons; ++lesson) {
        SCOPED_TRACE(lesson);
        auto& roads = game->app.Need<LessonRoads>();
        lesson == FallenTown ? roads.GoToGuideMap(0) : roads.GoToLesson(lesson);
        game->PassLoadingScene();
        game->WaitFor([&] { return !game->IsInIntro(); });
        Miscs::CreateUIRaycastBlocker(game->app.Need<Scenes>().Root().GetScope());
        game->Wait(2);
        SetNow(evening + std::chrono::minutes(30));
        game->Wait(6);
        hasQuit = false;
        Press(QuitButton);
        EXPECT_TRUE(hasQuit);
        evening += std::chrono::days(7);
        SetNow(evening);
        game->Wait(6);
        if (game->IsThere(QuitButton)) Press(QuitButton);  // A check of the minor's time may have reopened the window.
    }
}

TEST_F(RealNameJourney, NothingOfTheCheckStaysAfterASignOut) {
    constexpr std::string_view NoPlay = "window_dialog_large/window";
    Begin(FridayEvening);
    EnterAsMinor();
    Quit();
    Begin(Monday);
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows(NoPlay); }));
    Press("AccountInformationBtn");
    Press("LogOutBtn");
    Press("window_dialog/window/buttons/confirm");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("info/sign_in/button"); }));
    SetNow(Monday - std::chrono::minutes(2));
    game->Wait(12);
    for (const std::string_view window :
         {NoPlay, std::string_view("VerifyRealNameView"), std::string_view("CommonAdditionTips")})
        EXPECT_FALSE(game->IsThere(window)) << window;
    SetNow(Monday + std::chrono::minutes(2));
    Press("toggle/box");
    Press("info/sign_in/button");
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows(NoPlay); }));
}

TEST_F(RealNameJourney, AClockThatWasOnceAheadLocksNobodyOut) {
    Begin(FridayEvening);
    EnterAsMinor();
    game->app.Get<PlayerBirthNameDatas>().Data().RemainModifyTimes = 0;
    game->app.Get<EasyRealNameAgent>().SetLastLocalTime(FridayEvening + std::chrono::days(365));
    game->Wait(6);
    Type("NameInputField", Name);
    Type("IdCardNumberInputField", MinorsNumber);
    Press("VerifyRealNameBtn");
    Press("window_dialog_large/window/buttons/cancel");  // This button accepts the identity as it was typed.
    Press("window_dialog_large/window/buttons/confirm");
    game->Wait(12);
    EXPECT_FALSE(game->IsThere("VerifyRealNameView"));
    EXPECT_TRUE(game->IsThere("info/continue"));
}

TEST_F(RealNameJourney, TheNextPlayerOfTheDeviceIsAskedToo) {
    Begin(Monday);
    TellWho(AdultsNumber);
    EXPECT_TRUE(game->WaitForTitle());
    game->app.Need<AccountSdk>().Logout();
    game->Wait(2);
    server.Sql("DELETE FROM accounts");  // The next sign-in creates a new one.
    Press("toggle/box");
    Press("info/sign_in/button");
    EXPECT_TRUE(game->WaitInStart("VerifyRealNameView/window"));
    game->Wait(10);
    EXPECT_FALSE(game->IsThere("info/continue"));
}

TEST_F(RealNameJourney, ASilentServerLetsNobodyPassUntilItAnswers) {
    road.Lose(ClientRpc, LossyRoad::Loses::Requests);
    Begin(Monday);
    TellWho(AdultsNumber);
    game->Wait(10);
    EXPECT_TRUE(game->IsThere("VerifyRealNameView"));
    EXPECT_FALSE(game->IsThere("info/continue"));
    road.Restore("/client_rpc");
    Press("VerifyRealNameBtn");
    EXPECT_TRUE(game->WaitForTitle());
}

// The player has told the server who he is, on another device.
TEST_F(RealNameJourney, TheFormClosesWhenTheServersAnswerComesLate) {
    Begin(Monday);
    TellWho(AdultsNumber);
    EXPECT_TRUE(game->WaitForTitle());
    auto& identities = game->app.Get<PlayerBirthNameDatas>();
    identities.ClearData(identities.Data());
    identities.Save();
    Quit();
    road.Lose(ClientRpc, LossyRoad::Loses::Requests);
    Begin(Monday);
    ASSERT_TRUE(game->WaitInStart("VerifyRealNameView"));
    road.Restore("/client_rpc");
    game->Await(game->app.Get<EasyRealNameAgent>().GetRealNameInfo(false));
    game->Wait(1);
    EXPECT_FALSE(game->IsThere("VerifyRealNameView"));
}

TEST_F(RealNameJourney, SettingsThatComeLateAskNobodyInAMatch) {
    Begin(Monday, "guest");
    EXPECT_TRUE(game->WaitForTitle());
    game->EnterMenu();
    game->BeginTown();

    CopyFolder(SourceFolder() / "content/server", disk / "content");
    const std::string isOn = R"({"Channel2RealNameConfig": {"desktop": {"IsOpenRealNameTotalFunction": true,
        "IsOpenPlayTimeAddition": true, "SupportIdentifyType": 1}}})";
    WriteFile(disk / "content/folders/RealName/RealNameConfig.data", DESCrypt::Encrypt(isOn, Settings::RealNameKey));
    server.RestartWith([&](ServerSettings& settings) { settings.content = disk / "content"; });
    const auto settings = game->kept.Path() / "servers/embedded/RealName/Config/RealName/RealNameConfig.data";
    EXPECT_FALSE(std::filesystem::exists(settings));
    game->app.Get<RealNameProgram>().LoadSettings();
    EXPECT_TRUE(game->WaitFor([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(33));  // The game waits for them for only seven seconds.
        return std::filesystem::exists(settings);
    }));
    game->Wait(20);
    EXPECT_FALSE(game->IsThere("RealNameGuideView") || game->IsThere("VerifyRealNameView"));

    game->app.Need<Scenes>().Load(MenuSceneName);
    Press("RealNameGuideView/window/confirm");
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows("VerifyRealNameView"); }));
}

TEST_F(RealNameJourney, AsShippedTheStartWaitsForNoAnswer) {
    Begin(Monday, "guest");
    ASSERT_TRUE(game->WaitFor([this] { return game->app.Find<PandrelServiceCore>(); }));
    game->app.Get<RealNameProgram>().LoadSettings();
    EXPECT_TRUE(game->app.Get<RealNameProgram>().Start("7").Done());
    EXPECT_TRUE(game->app.Get<RealNameProgram>().LetsPlay());
}

TEST_F(RealNameJourney, AsShippedNobodyIsAskedAndNothingSent) {
    Begin(Monday, "guest");
    EXPECT_TRUE(game->WaitForTitle());
    EXPECT_FALSE(game->IsThere("rating/button"));
    SetGuideProgress(game->app, GuideDone);
    game->LeaveTitle();
    game->Wait(12);
    for (const char* window : {"RealNameGuideView", "VerifyRealNameView", "CommonAdditionTips", "time_left/InfoBtn"})
        EXPECT_FALSE(game->IsThere(window)) << window;
    EXPECT_EQ(road.CountRequests(ClientRpc), 0);
    EXPECT_FALSE(exists(game->app.Get<RealNameDataSavePath>().PlayerBirthNameDataPath()));
}

}  // namespace real_name_journey_test
