#include <gtest/gtest.h>

#include "engine/files/preferences.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "meta/restarted_game.h"
#include "meta/roads/game_scene_born_anim.h"
#include "online/player/guide_progress.h"
#include "view/lessons/guide_level.h"

namespace new_account_test {

struct NewAccount : RestartedGame<Pupil> {
    Pupil& Start() {
        if (game) Kill();
        game.emplace(disk.Path());
        game->OpenSplash(server.Url());
        EXPECT_TRUE(game->WaitForTitle());
        game->LeaveTitle();
        return *game;
    }

    std::string GuideOf(Pupil& pupil) {
        return pupil.SceneName() == MatchSceneName ? pupil.GetMatch().Read<MatchSetup>().lesson.guide : "";
    }

    // Follows only the guide. Returns false if the player is stuck.
    template <typename Condition>
    bool StudyUntil(Condition isReached) {
        constexpr int Patience = 60, MostMoments = 2000;
        std::string place;
        int tries = 0;
        for (int moment = 0; moment < MostMoments && tries < Patience && !isReached(); ++moment) {
            const auto lesson = game->app.Need<Scenes>().Find<GuideLevelBase>();
            const int step = lesson ? lesson->CurrentStepIndex() : -1;
            const std::string now = fmt::format("{} {}", GuideOf(*game), step);
            if (std::exchange(place, now) != now) {
                tries = 0;
                game->KeepPicture(pictures++);
            }
            game->zoomsIn = tries < Patience / 2;
            tries += Follow();
            game->Wait(0.5);
        }
        return isReached() || (ADD_FAILURE() << "he is stuck at " << place, false);
    }
    bool Follow() {
        if (game->SceneName() == LoadingSceneName)
            return TapUntil([&] { return game->SceneName() != LoadingSceneName; });
        if (game->Shown<GuideFinishPanel>()) return TapUntil([&] { return !game->Shown<GuideFinishPanel>(); });
        return game->SceneName() == MatchSceneName && game->FollowTheGuide();
    }
    template <typename Condition>
    bool TapUntil(Condition isDone) {
        return game->WaitFor([&] { return isDone() || (game->TapAt(game->Middle()), false); });
    }
    bool Enter(std::string_view guide) {
        return StudyUntil([&] { return GuideOf(*game) == guide; });
    }

    std::string StoryRewards() const { return server.Sql("SELECT json_extract(state, '$.storyMaps') FROM players"); }
    std::string Coins() const { return server.Sql("SELECT json_extract(state, '$.assets.CoinCount') FROM players"); }

    int pictures = 0;
};

TEST_F(NewAccount, IsLedByTheFingerToTheMenu) {
    Start();
    ASSERT_TRUE(Enter("guide_level_intro"));
    ASSERT_TRUE(StudyUntil([&] { return game->SceneName() == MenuSceneName; }));
    EXPECT_EQ(GuideProgress(game->app), GuideDone);
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0,1]\n"; }));
    Start();
    EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));
}

TEST_F(NewAccount, IsToldThatTheFirstLessonIsNotLeftYet) {
    Start();
    ASSERT_TRUE(Enter("guide_level_intro"));
    ASSERT_TRUE(game->WaitFor([&] { return !game->IsInIntro(); }));
    game->Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
    EXPECT_TRUE(game->IsThere("hint_text"));
}

// After a crash, the game begins the unfinished map again. Each reward is paid only once.
TEST_F(NewAccount, TakesUpTheMapThatWasLeft) {
    Start();
    ASSERT_TRUE(Enter("guide_level_intro"));
    Start();
    ASSERT_TRUE(Enter("guide_level_intro"));
    SetGuideProgress(game->app, 1);
    Start();
    ASSERT_TRUE(Enter("guide_level_1"));
    ASSERT_TRUE(StudyUntil([&] { return bool(game->Shown<GuideFinishPanel>()); }));
    EXPECT_EQ(StoryRewards(), "[]\n");
    Start();  // Restarts the game while the lesson's last window is still open.
    ASSERT_TRUE(Enter("guide_level_2"));
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0]\n"; }));
    ASSERT_TRUE(StudyUntil([&] { return game->PointsAtSomething(); }));
    Start();
    ASSERT_TRUE(Enter("guide_level_2"));

    SetGuideProgress(game->app, GuideDone);
    game->EnterLesson(2);
    Start();  // Lessons that the player begins in the menu are not resumed.
    EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == MenuSceneName; }));
}

TEST_F(NewAccount, IsPaidAllThatWasMissedAtTheNextStart) {
    Start();
    SetGuideProgress(game->app, GuideDone);
    Quit();
    Start();
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0,1]\n"; }));
}

TEST_F(NewAccount, IsNotPaidAgainWhenTheFirstReplyWasLost) {
    Start();
    SetGuideProgress(game->app, 1);
    Start();
    ASSERT_TRUE(StudyUntil([&] { return bool(game->Shown<GuideFinishPanel>()); }));
    server.Sql("UPDATE players SET state = json_set(state, '$.storyMaps', json('[0]'))");
    const std::string coins = Coins();
    ASSERT_TRUE(Enter("guide_level_2"));
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0]\n"; }));
    EXPECT_EQ(Coins(), coins);
}

TEST_F(NewAccount, SeesTheDaysRollBackBeforeTheFirstTownOpens) {
    Start();
    ASSERT_TRUE(Enter("guide_level_intro"));
    game->Scene().Need<EventBus>().Dispatch<ON_INTRO_FINISHED>();
    ASSERT_TRUE(game->WaitFor([&] { return GuideOf(*game) == "guide_level_1"; }));
    game->Wait(6);
    EXPECT_TRUE(game->app.Need<Scenes>().Find("game_scene_born_anim"));
    game->Wait(2.5);
    EXPECT_FALSE(game->app.Need<Scenes>().Find("game_scene_born_anim"));
    EXPECT_FALSE(game->Scene().Get<GuideSystem>().LockGuideStep.Locked());
    EXPECT_EQ(game->app.Need<Preferences>().GetFloat(GameSceneBornAnim::DelayKey), 0) << "the next town opens at once";
}

// The reward is paid once the server is back, even if the player has restarted the game.
TEST_F(NewAccount, LeavesALessonWithoutTheServer) {
    const auto finish = [this](const GuideFinishArg& end) {
        game->Scene().Get<GuideSystem>().LockGuideStep.SetLocked(true);
        game->Scene().Need<EventBus>().Dispatch<ON_GUIDE_FINISHED>(end);
        ASSERT_TRUE(game->WaitFor([&] { return bool(game->Shown<GuideFinishPanel>()); }));
    };
    Start();
    SetGuideProgress(game->app, 1);
    Start();
    ASSERT_TRUE(Enter("guide_level_1"));
    server.Stop();
    SetGuideProgress(game->app, 2);
    finish({.localizationKey = "guide_dialog_level_1_finish", .mapId = 2});
    ASSERT_TRUE(Enter("guide_level_2"));
    server.Start();
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0]\n"; }));

    SetGuideProgress(game->app, GuideDone);
    server.Sql("UPDATE players SET state = json_set(state, '$.storyMaps', json('[0,1]'))");
    game->EnterLesson(2);
    server.Stop();
    finish({.localizationKey = "guide_dialog_level_ink_finished"});
    ASSERT_TRUE(StudyUntil([&] { return game->SceneName() == MenuSceneName; }));
    server.Start();
    Quit();
    Start();
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0,1,2]\n"; }));
}

// The player has chosen this lesson himself, although he has not finished the guide.
TEST_F(NewAccount, ReturnsToTheMenuFromALessonThatLeadsNowhere) {
    Start();
    game->EnterLesson(2);
    game->Scene().Get<GuideSystem>().LockGuideStep.SetLocked(true);
    const GuideFinishArg end = {.localizationKey = "guide_dialog_level_ink_finished", .hasPassed = false};
    game->Scene().Need<EventBus>().Dispatch<ON_GUIDE_FINISHED>(end);
    ASSERT_TRUE(game->WaitFor([&] { return bool(game->Shown<GuideFinishPanel>()); }));
    EXPECT_TRUE(StudyUntil([&] { return game->SceneName() == MenuSceneName; }));
    EXPECT_EQ(GuideProgress(game->app), 0);
}

TEST_F(NewAccount, IsOfferedALostMapAgainAndNotPaidForIt) {
    Start();
    for (const auto& [progress, guide] : {std::pair{1, "guide_level_1"}, std::pair{2, "guide_level_2"}}) {
        SCOPED_TRACE(guide);
        SetGuideProgress(game->app, progress);
        Start();
        ASSERT_TRUE(Enter(guide));
        ASSERT_TRUE(StudyUntil([&] { return game->PointsAtSomething(); }));
        game->EndMatch(false);
        ASSERT_TRUE(game->WaitFor([&] { return bool(game->Shown<GuideFinishPanel>()); }));
        EXPECT_FALSE(game->PointsAtSomething());
        const auto lost = game->app.Need<Scenes>().Find<GuideLevelBase>();
        ASSERT_TRUE(StudyUntil([&] { return !lost && game->PointsAtSomething(); }));
        EXPECT_EQ(GuideOf(*game), guide);
    }
    // Paid, because progress 2 means that the player has passed guide_level_1.
    EXPECT_TRUE(game->WaitFor([this] { return StoryRewards() == "[0]\n"; }));
}

}  // namespace new_account_test
