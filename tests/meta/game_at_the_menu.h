#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/app/played_app.h"
#include "engine/device/device.h"
#include "engine/task/workers.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "meta/meta_start.h"
#include "online/accounts/account_sdk.h"
#include "online/backend/services_start.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/guide_progress.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/services/service_settings.h"
#include "sim/building/building_events.h"
#include "sim/core/data_paths.h"
#include "sim/match/data_center.h"
#include "sim/match/match.h"
#include "sim/match/match_view.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_text.h"

// A test can change the id before the sign-in, so that games at one server have different players.
struct NamedDevice : Device {
    std::string id = Device::Id();
    std::string Id() override { return id; }
};

// The whole game, started at its menu. Its saves go to a temporary folder.
class GameAtTheMenu : public PlayedApp {
public:
    // The arguments are those of PlayedApp.
    explicit GameAtTheMenu(const std::filesystem::path& before = {}, std::unique_ptr<Screen> drawnOn = nullptr)
        : PlayedApp(std::move(drawnOn), before) {
        app.Lend<Device>(app.Make<NamedDevice>());
        StartView(app);
        StartMeta(app);
        app.Make<DataCenter>(DataPaths(kept.Path()).GetSavePath(), app.Need<Workers>());
        app.Need<Scenes>().Load(MenuSceneName);
        Wait(1);
    }

    // Begins with the splash scene, like the program.
    void OpenSplash(const std::string& server, const std::string& distribution = "guest") {
        OpenSplash(ServiceSettings::ForEmbeddedServer(server), distribution);
    }
    void OpenSplash(const ServiceSettings& server, const std::string& distribution = "guest") {
        app.Make<ServiceSettings>(server);
        app.Get<SdkConfigManager>().ChooseDistribution(distribution);
        app.Need<Scenes>().Load(SplashSceneName);
    }
    // Waits in the start scene until this object is there. Meanwhile accepts the privacy policy, closes the news and
    // confirms a name.
    bool WaitInStart(std::string_view path) {
        return WaitFor([&] {
            for (const char* yes : {"PrivacyPopWindow/window/buttons/agreeButton", "announcement_view/window/close",
                                    "naming_view/window/confirm"}) {
                if (IsThere(yes)) Tap(yes);
            }
            return IsThere(path);
        });
    }
    // Waits for "Tap to continue".
    bool WaitForTitle() {
        const bool isThere = WaitInStart("info/continue");
        Wait(0.6);  // The title fades in first.
        return isThere;
    }
    void LeaveTitle() {
        Tap("click_area");
        WaitFor([this] { return SceneName() != StartSceneName; });
    }
    // Goes from the title to the menu, as a player who has finished the guide.
    void EnterMenu() {
        SetGuideProgress(app, GuideDone);
        LeaveTitle();
        KnowMenu();
    }

    // Signs in as the player of this device. A new player gets this name.
    void SignIn(const std::string& server, const std::string& name = "Ann") {
        LogIn(server);
        auto& account = Account().Get<PlayerAccount>();
        if (Await(account.Fetch()) == ErrorKind::NO_USER_RECORDS)
            Await(Account().Need<PlayerProfile>().AddUserInfo(name));
        EXPECT_EQ(Await(account.Fetch()), ErrorKind::SUCCESS);
        Await(account.Refresh());
        if (knowsMenu) KnowMenu();
    }
    bool knowsMenu = true;  // Set this to false before SignIn if the guide should explain the menu.
    // Signs in, but neither creates a profile nor fetches the player's data.
    void LogIn(const std::string& server) {
        app.Make<ServiceSettings>(hasOwnServer ? ServiceSettings::ForEmbeddedServer(server)
                                               : ServiceSettings::ForServer(server));
        app.Get<SdkConfigManager>().ChooseDistribution("guest");
        Await(StartServices(app));
        Await(app.Need<AccountSdk>().Login());
    }
    bool hasOwnServer = true;  // Set this to false before LogIn for a server that other players can join.
    Scope& Account() { return app.Need<AccountStateManager>().AccountScope(); }

    template <typename T>
    T Await(const Task<T>& task) {
        while (!task.Done()) {
            std::this_thread::sleep_for(std::chrono::microseconds(500));
            Frame({}, 0.001);
        }
        return task.Answer();
    }

    // Keeps the guide, today's gifts and the help on cards from opening by themselves.
    void KnowMenu() {
        using Key = UserRemoteDataUtils::Key;
        constexpr int TakeAttendance = 17;
        std::string shown;
        for (int step = 0; step < 56; ++step) shown += fmt::format("{};{};", step, step == TakeAttendance ? 0 : 1);
        auto& remote = Account().Need<UserRemoteDataUtils>();
        remote.SetString(Key::MENU_GUIDE_DIC, shown + "56;9999");
        remote.SetInt(Key::SHOWED_PRESET_HELP_VIEW, 1);
        Account().Need<UserAttendanceManager>().OnLookedAt();
        Frames(2);
    }
    // Fetches the player's data again, after the test has changed them at the server.
    void FetchAll() {
        auto& calls = Account().Need<AccountCalls>();
        calls.Doubt();
        Await(calls.Settled());
    }
    // Marks all hints as read, because an open hint can stop the match's clock.
    void KnowAllHints() {
        auto& remote = PlayerScope(app).Need<UserRemoteDataUtils>();
        for (int hint = 0; hint <= 86; ++hint)
            remote.SetDicInt(UserRemoteDataUtils::Key::ALL_GAME_GUIDE_FINISHING_STATUS, hint, 1);
    }

    const std::string& SceneName() { return app.Need<Scenes>().Name(); }
    MatchView& GetMatch() { return app.Need<Scenes>().Root().GetScope().Need<MatchView>(); }
    Match& Played() { return app.Need<Scenes>().Root().GetScope().Need<HostedMatch>().match; }
    void EndMatch(bool win) {
        GameOverArg end = {win};
        Played().Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
    }

    bool IsThere(std::string_view path) {
        const Ref<Object> found = app.Need<Scenes>().Find(path);
        return found && found->IsActive();
    }

    // The newest hint.
    std::string Hint() {
        const auto hints = app.Need<Scenes>().Root().GetAllWithin<HintText>();
        return hints.empty() ? "" : hints.back()->text->Text();
    }

    // Whether the object is active and has grown to its full size.
    bool Shows(std::string_view path) {
        Ref<Object> shown = app.Need<Scenes>().Find(path);
        if (!shown || !shown->IsActive()) return false;
        const auto isGrown = [](const Object& part) {
            return part.Get<Canvas>() || part.LocalScale() == Vector3{1, 1, 1};
        };
        while (shown && isGrown(*shown)) shown = shown->Parent();
        return !shown;
    }
    void TapWhenShown(std::string_view path) {
        ASSERT_TRUE(WaitFor([&] { return Shows(path); })) << path;
        Wait(0.4);
        Tap(path);
        Wait(0.4);
    }

    // The button that claims a letter's gift. OpenLetters waits for it.
    static constexpr std::string_view ClaimLetter = "ItemRoot/ClaimButton";
    void OpenLetters() {
        TapWhenShown("daily/mail");
        ASSERT_TRUE(WaitFor([&] { return Shows(ClaimLetter); }));
        Wait(0.4);
    }

    // Taps with two fingers at once.
    void TapTwice(std::string_view path) {
        const Vector2 place = MiddleOf(path);
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            Frame([&](Input& input) { input.Feed(0, phase, place), input.Feed(1, phase, place); });
    }

    // Replaces the text in the field.
    void Type(std::string_view field, const std::string& text) {
        TapWhenShown(field);
        Frame([&](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Text, text}}; });
    }

    bool WaitForAnswers() {
        return WaitFor([this] { return !app.Need<EUIViewManager>().IsWaiting(); });
    }

    void LoadMatch(std::string_view button) {
        Tap(button);
        PassLoadingScene();
    }
    void PassLoadingScene() {
        WaitFor([this] { return SceneName() == LoadingSceneName; });
        WaitFor([this] { return Named<CanvasGroup>("continue").blocksRaycasts; });
        Tap("continue");
        WaitFor([this] { return SceneName() == MatchSceneName; });
    }
    bool IsInIntro() { return bool(app.Need<Scenes>().Find("game_scene_born_anim")); }

    void EnterMatch(std::string_view button) {
        LoadMatch(button);
        WaitFor([this] { return !IsInIntro(); });
    }

    static constexpr std::string_view StartButton = "StartGameBtn", AbandonButton = "AbandonGameBtn";
    // Opens the page on which a new town begins or the saved one continues.
    void LookAtTowns() {
        Wait(1);  // Gives the menu time to open after a match.
        if (!IsThere("game_mode_selection_panel")) Tap("main/start");
        Wait(0.5);
        ASSERT_TRUE(WaitFor([this] { return Named<Button>(StartButton).interactable; }));
    }
    void BeginTown() {
        LookAtTowns();
        ASSERT_FALSE(IsThere(AbandonButton));
        Tap(StartButton);
        ConfirmHero();
        PassLoadingScene();
        WaitFor([this] { return !IsInIntro(); });
    }
    void GoOn() {
        LookAtTowns();
        ASSERT_TRUE(IsThere(AbandonButton));
        EnterMatch(StartButton);
    }
    void ConfirmHero() {
        Wait(0.5);
        if (IsThere("change_hero_view")) Tap("change_hero_view/window/ConfirmBtn");
    }

    // Accepts one of the boss's offers.
    void AnswerTheBoss() {
        Wait(1);
        TapAt(RectTransform::Of(*Named("offers").Child(1)).WorldRect().Center());
        Tap("agree");
        Wait(1);
    }

protected:
    bool AwaitsServer() const override {
        const std::string& scene = app.Need<Scenes>().Name();
        return scene == SplashSceneName || scene == StartSceneName || app.Need<EUIViewManager>().IsWaiting();
    }
};
