#include <gmock/gmock.h>

#include "meta/restarted_game.h"
#include "online/player/assets/account_level.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/results/match_results.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/core/data_paths.h"
#include "sim/core/game_timer.h"
#include "support/expected_log.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/panels/settings/match_exit.h"

namespace match_end_test {

struct PaidGame : GameAtTheMenu {
    PaidGame(const std::string& url, const std::filesystem::path& before, const std::filesystem::path& hidden = {})
        : GameAtTheMenu(before) {
        if (!hidden.empty()) Hide(hidden);
        SignIn(url);
    }

    // Makes a saved file unreadable until BringBack, even for the superuser.
    void Hide(const std::filesystem::path& name) {
        const auto file = DataPaths(kept.Path()).GetSavePath() / name;
        std::filesystem::rename(file, kept.Path() / "aside.json");
        std::filesystem::create_symlink(file.filename(), file);
    }
    void BringBack(const std::filesystem::path& name) {
        std::filesystem::rename(kept.Path() / "aside.json", DataPaths(kept.Path()).GetSavePath() / name);
    }

    // Begins a town and saves it, so that it can be tried again after a defeat.
    void BeginSavedTown() {
        BeginTown();
        GetMatch().StartGame();
        Wait(1);
        Await(GetMatch().SaveRun());
    }
    // Opens the page of endless runs.
    void LookAtEndlessRun() {
        ASSERT_TRUE(WaitFor([&] { return Shows("ways/endless"); }));
        Wait(0.4);
        Account().Need<AccountLevel>().SetLevelInfo({.Level = 5});
        Tap("ways/endless");
        Wait(0.4);
    }
    // Presses the button twice, and waits until the game has tried to read the run again. Both presses come in the same
    // frame, because a later one could begin another try.
    void TryToGoOnInVain() {
        const auto isToldWhy = [&] { return IsThere("hint_text_external"); };
        EXPECT_TRUE(WaitFor(isToldWhy)) << "when the page opens";
        EXPECT_TRUE(WaitFor([&] { return !isToldWhy(); }));
        TapTwice("buttons/StartGameBtn");
        EXPECT_TRUE(WaitFor(isToldWhy));
    }
    // Begins an endless run with the hero that is already chosen.
    void BeginEndlessRun() {
        LookAtEndlessRun();
        TapWhenShown("buttons/StartGameBtn");
        ASSERT_TRUE(WaitFor([&] { return Shows("change_hero_view/window/ConfirmBtn"); }));
        Wait(0.4);
        EnterMatch("change_hero_view/window/ConfirmBtn");
    }
};

struct MatchEndTest : RestartedGame<PaidGame> {
    PaidGame& Start(const std::filesystem::path& hidden = {}) {
        if (game) Kill();
        server.clock.Advance(std::chrono::minutes(1));  // Matches are told apart by their start times.
        return game.emplace(server.Url(), disk.Path(), hidden);
    }
    std::string Paid() const { return server.Sql("SELECT count(*) FROM results"); }

    // Wins a match whose result can be neither sent nor saved. Returns the file that blocks the folder for results.
    std::filesystem::path WinWithoutRoom() {
        const auto results = game->app.Need<ServiceSettings>().ServerFolder(game->app.Need<Folders>()) / "results";
        std::filesystem::remove_all(results);
        WriteFile(results, "no folder");
        server.Stop();
        game->EndMatch(true);
        EXPECT_TRUE(game->WaitFor([&] { return game->Shows("buttons/retry"); }));
        return results;
    }

    // Wins a level of a new endless run that can't be saved. Returns the folder that blocks the run's file.
    std::filesystem::path WinUnsavedLevel(bool hasTown = true) {
        Start().BeginEndlessRun();
        game->GetMatch().StartGame();
        game->Wait(1);
        if (hasTown) game->Await(game->GetMatch().SaveRun());
        const auto blocked = DataPaths(game->kept.Path()).GetEndlessSavePath() / "endless.json.unfinished";
        std::filesystem::create_directory(blocked);
        game->EndMatch(true);
        return blocked;
    }
};

TEST_F(MatchEndTest, AWinIsPaidOnceWhereverThePlayerLeavesIt) {
    Start();
    int wins = 0;
    for (const std::string_view lastSeen : {"game_over_opening_win", "go_on", "done"}) {
        SCOPED_TRACE(lastSeen);
        game->BeginTown();
        game->EndMatch(true);
        if (lastSeen == "done") game->TapWhenShown("go_on");
        ASSERT_TRUE(game->WaitFor([&] { return game->Shows(lastSeen); }));
        Start();
        EXPECT_EQ(Paid(), std::to_string(++wins) + "\n");
        EXPECT_EQ(game->Account().Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT), wins);
        game->LookAtTowns();
        EXPECT_FALSE(game->IsThere(GameAtTheMenu::AbandonButton));
    }
}

TEST_F(MatchEndTest, WhatATownBringsSaysWhatItIsFor) {
    Start().BeginTown();
    game->EndMatch(true);
    game->TapWhenShown("go_on");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("done"); }));
    game->Wait(1);
    game->Tap("items/treasure_box_reward_item");
    game->Wait(0.5);
    EXPECT_TRUE(game->Shows("tool_tips_view/Content"));
}

TEST_F(MatchEndTest, NoQuestionCoversTheResult) {
    Start().BeginTown();
    game->GetMatch().StartGame();
    InternalSettingsPanel::Show(game->app.Need<Scenes>().Root().GetScope());
    game->TapWhenShown("internal_settings_panel/window/buttons/leave");
    game->EndMatch(true);
    game->TapWhenShown("go_on");
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows("done"); }));
}

TEST_F(MatchEndTest, AResultThatCannotBeSentWaits) {
    Start().BeginTown();
    server.Stop();
    game->EndMatch(false);
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/retry"); }));
    EXPECT_FALSE(game->Shows("go_on"));
    EXPECT_EQ(game->app.Need<LoadingManager>().GetFreeMapSeed(0, 0), 0);  // 0 means that the next match gets a new map.
    server.Start();
    EXPECT_EQ(Paid(), "0\n");
    game->TapWhenShown("buttons/leave");
    EXPECT_TRUE(game->WaitFor([&] { return Paid() == "1\n"; }));  // The menu sends the result.
}

TEST_F(MatchEndTest, NobodyHasToWaitForASilentServer) {
    game.emplace(road.Url(), disk.Path());
    game->BeginTown();
    road.On("", PeerAnswer::Hanging());
    game->EndMatch(true);
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/leave"); }));
    EXPECT_FALSE(game->IsThere("buttons/retry")) << "the result is still on its way";
    game->Tap("stage/buttons");
    game->Wait(1);
    EXPECT_EQ(game->SceneName(), MatchSceneName) << "a hurried player taps where the way to the rewards appears";
    game->TapWhenShown("buttons/leave");
    EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));
    Start();
    EXPECT_EQ(Paid(), "1\n");
}

TEST_F(MatchEndTest, AResultThatCannotBeKeptLeavesItsTownAndPromisesNothing) {
    Start().BeginSavedTown();
    const ExpectedLog notKept("The match's result is not kept");
    const std::filesystem::path results = WinWithoutRoom();
    EXPECT_THAT(game->Named<Label>("score/waiting").Text(), testing::HasSubstr("if you leave now, it is lost"));
    server.Start();
    game->TapWhenShown("buttons/leave");
    game->LookAtTowns();
    EXPECT_TRUE(game->IsThere(GameAtTheMenu::AbandonButton));
}

TEST_F(MatchEndTest, WhoeverLeavesAWinKeepsItWhenThereIsRoomByThen) {
    Start().BeginSavedTown();
    const ExpectedLog notKept("The match's result is not kept");
    std::filesystem::remove(WinWithoutRoom());
    server.Start();
    game->TapWhenShown("buttons/leave");
    EXPECT_TRUE(game->WaitFor([&] { return Paid() == "1\n"; }));
    game->LookAtTowns();
    EXPECT_FALSE(game->IsThere(GameAtTheMenu::AbandonButton));

    game->BeginTown();
    const std::filesystem::path results = WinWithoutRoom(), outlasting = disk.Path() / "results";
    std::filesystem::create_directories(outlasting);
    std::filesystem::remove(results);
    std::filesystem::create_directory_symlink(outlasting, results);
    game.reset();  // The player closes the window.
    EXPECT_FALSE(std::filesystem::is_empty(outlasting));
}

TEST_F(MatchEndTest, AResultIsKeptAsSoonAsThereIsRoom) {
    Start().BeginTown();
    const ExpectedLog notKept("The match's result is not kept");
    const std::filesystem::path results = WinWithoutRoom();
    std::filesystem::remove(results);
    game->TapWhenShown("buttons/retry");
    const Label& fate = game->Named<Label>("score/waiting");
    EXPECT_TRUE(game->WaitFor([&] { return fate.Text().find("It is kept") != std::string::npos; }));
    server.Start();
    Start();
    EXPECT_EQ(Paid(), "1\n");
}

TEST_F(MatchEndTest, ALostTownIsTriedAgainOnce) {
    Start().BeginSavedTown();
    game->EndMatch(false);
    game->Wait(0.5);
    EXPECT_FALSE(game->Named<RectTransform>("MainBtnList").State().interactable) << "it would not answer any more";
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/confirm"); }));
    game->Wait(0.4);
    game->EnterMatch("buttons/confirm");
    EXPECT_EQ(Paid(), "0\n");
    game->EndMatch(false);
    game->TapWhenShown("go_on");
    EXPECT_EQ(Paid(), "1\n");
}

TEST_F(MatchEndTest, ALostTownCanBeTriedAgainOnceThereIsRoom) {
    Start().BeginSavedTown();
    const auto blocked = DataPaths(game->kept.Path()).GetSavePath() / "NormalGameSave.next";
    std::filesystem::create_symlink("nowhere", blocked);  // Saves can be read, but not written.
    game->EndMatch(false);
    game->TapWhenShown("buttons/confirm");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/confirm"); }));
    std::filesystem::remove(blocked);
    game->Wait(0.4);
    game->EnterMatch("buttons/confirm");
    EXPECT_EQ(Paid(), "0\n");
}

TEST_F(MatchEndTest, ABackupThatCannotBeOpenedJustNowWaits) {
    constexpr char Summary[] = "NormalGameSaveBackup/summary.json";
    Start().BeginSavedTown();
    game->Hide(Summary);
    game->EndMatch(false);
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/confirm"); }));
    game->BringBack(Summary);
    game->Wait(0.4);
    game->EnterMatch("buttons/confirm");
    EXPECT_EQ(Paid(), "0\n");
}

TEST_F(MatchEndTest, ATownWhoseBackupIsGoneEndsAfterAll) {
    Start().BeginSavedTown();
    game->EndMatch(false);
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("buttons/confirm"); }));
    game->app.Need<DataCenter>().DeleteGameSaveDocument(GameSavePathType::Normal);
    game->TapWhenShown("buttons/confirm");
    game->TapWhenShown("go_on");
    EXPECT_EQ(Paid(), "1\n");
}

TEST_F(MatchEndTest, ATownStaysWhenItsPlayerHasSignedOut) {
    Start().BeginSavedTown();
    game->app.Need<AccountStateManager>().Logout();
    EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == StartSceneName; }));
    Start();
    game->LookAtTowns();
    EXPECT_TRUE(game->IsThere(GameAtTheMenu::AbandonButton));
}

TEST_F(MatchEndTest, OnlyATownThatHasBegunIsPromisedToBeSaved) {
    Start().BeginTown();
    const auto ask = [&] {
        InternalSettingsPanel::Show(game->app.Need<Scenes>().Root().GetScope());
        game->TapWhenShown("internal_settings_panel/window/buttons/leave");
        const std::string question = game->Named<Label>("new_confirm_view/window/reader/viewport/text").Text();
        game->TapWhenShown("new_confirm_view/window/buttons/cancel");
        return question;
    };
    EXPECT_EQ(ask(), "Leave? It will begin anew next time.");
    game->GetMatch().StartGame();
    game->Wait(1);
    EXPECT_THAT(ask(), testing::HasSubstr("Your town will be saved"));
}

// Saving fails as on a full disk.
TEST_F(MatchEndTest, WhoeverLeavesIsAskedWhenHisTownIsNotSaved) {
    constexpr std::string_view Stay = "unsaved_run_view/window/buttons/confirm";
    constexpr std::string_view LeaveAnyway = "unsaved_run_view/window/buttons/cancel";
    Start().BeginSavedTown();
    const std::filesystem::path saves = DataPaths(game->kept.Path()).GetSavePath(), aside = game->kept.Path() / "aside";
    const auto fillDisk = [&] {
        std::filesystem::rename(saves, aside);
        WriteFile(saves, "no folder");
    };
    const auto makeRoom = [&] {
        std::filesystem::remove(saves);
        std::filesystem::rename(aside, saves);
    };
    const auto leave = [&] {
        InternalSettingsPanel::Show(game->app.Need<Scenes>().Root().GetScope());
        game->TapWhenShown("internal_settings_panel/window/buttons/leave");
        EXPECT_THAT(game->Named<Label>("new_confirm_view/window/reader/viewport/text").Text(),
                    testing::HasSubstr("Your town will be saved"));
        game->TapWhenShown("new_confirm_view/window/buttons/confirm");
    };
    const auto& clock = game->GetMatch().Read<GameTimer>();
    const ExpectedLog notSaved("The run is not saved");
    fillDisk();
    leave();
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows(Stay); }));
    EXPECT_TRUE(clock.IsHeld());
    game->TapWhenShown(Stay);
    EXPECT_FALSE(clock.IsHeld() || clock.IsPause());
    leave();
    game->TapWhenShown(LeaveAnyway);
    ASSERT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));

    makeRoom();
    game->GoOn();
    game->Wait(1);
    fillDisk();
    game->app.Need<AccountStateManager>().Logout();
    game->TapWhenShown(Stay);
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows(Stay); }));
    makeRoom();
    game->TapWhenShown(Stay);
    EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == StartSceneName; }));
}

TEST_F(MatchEndTest, WhoeverLeavesAnywayKeepsHisTownWhenThereIsRoomByThen) {
    Start().BeginSavedTown();
    const std::filesystem::path saves = DataPaths(game->kept.Path()).GetSavePath();
    std::filesystem::remove_all(saves);
    WriteFile(saves, "no folder");
    const ExpectedLog notSaved("The run is not saved");
    auto& exit = game->app.Need<Scenes>().Root().GetScope().Get<MatchExit>();
    const auto& views = game->app.Need<EUIViewManager>();
    const Task<bool> leaving = exit.Leave(MatchExit::MayStay);
    EXPECT_TRUE(views.IsWaiting()) << "a slow disk would leave the town open to orders";
    ASSERT_TRUE(game->WaitFor([&] { return exit.IsAsking(); }));
    EXPECT_FALSE(views.IsWaiting());
    std::filesystem::remove(saves);
    exit.LeaveAnyway();
    ASSERT_TRUE(game->WaitFor([&] { return leaving.Done(); }));
    EXPECT_TRUE(leaving.Answer());
    EXPECT_FALSE(views.IsWaiting());
    game->app.Need<Scenes>().Load(MenuSceneName);
    game->LookAtTowns();
    EXPECT_TRUE(game->IsThere(GameAtTheMenu::AbandonButton));
}

TEST_F(MatchEndTest, AnEndlessRunGoesOnAfterARestart) {
    Start().BeginEndlessRun();
    game->EndMatch(true);
    game->TapWhenShown("next/go_on");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("MallContentHolder/tab_endless_buff_item"); }));

    Start().app.Need<Scenes>().Load(MenuSceneName);
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows("ways/endless/run"); }));
    EXPECT_EQ(game->Named<Label>("ways/endless/run/level").Text(), "Level 2");
    game->LookAtEndlessRun();
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("MallContentHolder/tab_endless_buff_item"); }));
    game->Wait(0.4);
    for (int place = 0; place < 3; ++place) {  // The first offer may be too expensive.
        game->TapAt(
            RectTransform::Of(*game->Named("MallContentHolder").Child(place)->Child("buy")).WorldRect().Center());
        game->Wait(0.4);
    }
    const auto run = [this]() -> const auto& { return game->Account().Need<EndlessDataManager>().EndlessLevelData(); };
    EXPECT_EQ(run()->CurrentLevel, 1);
    EXPECT_FALSE(run()->ActiveBuffs.empty());
    game->EnterMatch("buttons/StartGameBtn");
    EXPECT_EQ(game->GetMatch().Read<MatchSetup>().difficultyLevel, 1);
    game->EndMatch(false);
    game->TapWhenShown("go_on");
    game->TapWhenShown("done");
    ASSERT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));
    EXPECT_EQ(Paid(), "1\n");
    EXPECT_FALSE(run());
}

TEST_F(MatchEndTest, AWonEndlessLevelIsSavedOnceThereIsRoom) {
    const ExpectedLog unsaved("The endless run is not kept");
    const auto enterMenu = [&] {
        game->app.Need<Scenes>().Load(MenuSceneName);
        game->Wait(0.5);
        game->Await(game->Account().Need<MatchResults>().SendWaiting());
    };
    for (const bool hasTown : {true, false}) {
        const auto blocked = WinUnsavedLevel(hasTown);
        const auto town = DataPaths(game->kept.Path()).GetGameSavePath(GameSavePathType::Endless, false);
        EXPECT_TRUE(game->WaitFor([&] { return game->IsThere("hint_text"); }));
        enterMenu();
        EXPECT_EQ(std::filesystem::exists(town), hasTown);
        std::filesystem::remove(blocked);
        enterMenu();
        EXPECT_FALSE(std::filesystem::exists(town));
        auto& endless = Start().Account().Need<EndlessDataManager>();
        ASSERT_TRUE(endless.EndlessLevelData());
        EXPECT_EQ(endless.EndlessLevelData()->CurrentLevel, 1);
        game->Await(endless.DeleteSave());
    }
}

TEST_F(MatchEndTest, AnEndlessLevelThatCannotBeOpenedJustNowWaits) {
    constexpr char Summary[] = "EndlessGameSave/summary.json";
    Start().BeginEndlessRun();
    game->GetMatch().StartGame();
    game->Wait(1);
    game->Await(game->GetMatch().SaveRun());
    const int64_t begun = game->GetMatch().Read<MatchSetup>().startTime;
    game->Hide(Summary);
    game->app.Need<Scenes>().Load(MenuSceneName);

    game->LookAtEndlessRun();
    game->TryToGoOnInVain();
    game->Wait(1);
    EXPECT_EQ(game->SceneName(), MenuSceneName);
    game->BringBack(Summary);
    game->EnterMatch("buttons/StartGameBtn");
    EXPECT_EQ(game->GetMatch().Read<MatchSetup>().startTime, begun);
}

TEST_F(MatchEndTest, AnEndlessRunThatCannotBeReadJustNowWaits) {
    constexpr char Run[] = "EndlessSave/endless.json";
    Start().BeginEndlessRun();
    game->EndMatch(true);
    game->TapWhenShown("next/go_on");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("MallContentHolder/tab_endless_buff_item"); }));

    Start(Run).LookAtEndlessRun();
    game->TryToGoOnInVain();
    EXPECT_FALSE(game->IsThere("change_hero_view")) << "no new run";
    game->BringBack(Run);
    game->EnterMatch("buttons/StartGameBtn");
    EXPECT_EQ(game->GetMatch().Read<MatchSetup>().difficultyLevel, 1);
}

TEST_F(MatchEndTest, AnEndlessRunThatCannotBeSavedSaysSoAndWaits) {
    const ExpectedLog unsaved("The endless run is not kept"), refusal("endless.json");
    const auto blocked = WinUnsavedLevel();
    game->TapWhenShown("next/go_on");
    ASSERT_TRUE(game->WaitFor([&] { return game->Shows("MallContentHolder/tab_endless_buff_item"); }));
    game->WaitFor([&] { return !game->IsThere("hint_text"); });
    game->Tap("buttons/StartGameBtn");
    EXPECT_TRUE(game->WaitFor([&] { return game->IsThere("hint_text"); }));
    std::filesystem::remove(blocked);
    game->EnterMatch("buttons/StartGameBtn");
    EXPECT_EQ(game->GetMatch().Read<MatchSetup>().difficultyLevel, 1) << "the first level is won";
}

TEST_F(MatchEndTest, AnEndlessRunIsPaidWhenItIsGivenUpInTheMenu) {
    Start().BeginEndlessRun();
    game->EndMatch(true);
    game->TapWhenShown("next/go_on");
    game->TapWhenShown("sheet/close");
    game->LookAtEndlessRun();
    game->TapWhenShown("buttons/AbandonGameBtn");
    game->TapWhenShown("buttons/confirm");
    game->TapWhenShown("go_on");
    game->TapWhenShown("done");
    EXPECT_EQ(Paid(), "1\n");
    game->LookAtEndlessRun();
    EXPECT_TRUE(game->WaitFor([&] { return game->Shows("IntroHolder/intro"); }));  // A new run can begin.
}

}  // namespace match_end_test
