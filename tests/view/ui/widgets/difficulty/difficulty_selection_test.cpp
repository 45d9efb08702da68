#include <climits>

#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"
#include "view/ui/widgets/hints/hint_text.h"

namespace difficulty_selection_test {

using testing::ElementsAre;
using Step = std::pair<int, int>;

// A player who has opened levels 1 to 3 of the first difficulty, and levels 1 and 2 of the second.
struct DifficultySelection : MenuScreensFixture {
    DifficultySelection() {
        app.Get<UserRemoteDataUtils>();
        progress.SetUnlockInfo({2, 1}, {1, 2});
        Show(R"({"name": "chooser", "base": "difficulty_selection", "rect": [440, 400]})");
        chooser = Named("chooser").Get<DifficultySelectionComponent>();
        chooser->RegisterCallBack([this](int difficulty, int level) { steps.emplace_back(difficulty, level); });
    }

    Step Shown() { return {chooser->CurrentDifficulty(), chooser->CurrentDifficultyLevel()}; }
    Step Remembered() {
        const int difficulty = progress.GetSelectedDifficulty();
        return {difficulty, progress.GetSelectedLevel(difficulty)};
    }
    // The number of stars that each level shows.
    std::vector<std::string> Levels() {
        std::vector<std::string> levels;
        for (const Ref<Object>& node : chooser->LevelContent->Children()) {
            const std::string stars = node->Get<DifficultyLevelSelectionNode>()->StarText->Text();
            int count = 0;
            for (size_t at = 0; (at = stars.find("<sprite", at)) != std::string::npos; ++at) ++count;
            levels.push_back(std::to_string(count));
        }
        return levels;
    }
    std::string Hint() {
        Frame();
        const auto hint = app.Need<Scenes>().Root().GetWithin<HintText>();
        return hint ? hint->GetObject().GetWithin<Label>()->Text() : "";
    }

    DifficultyManager& progress = app.Get<DifficultyManager>();
    Ref<DifficultySelectionComponent> chooser;
    std::vector<Step> steps;
};

TEST_F(DifficultySelection, ARoomsLevelOutOfAllMeasureDoesNoHarm) {
    chooser->SetDifficulty(3, INT_MAX);
    EXPECT_EQ(Shown(), Step(3, 999));
    chooser->SetDifficulty(3, INT_MIN);
    EXPECT_EQ(Levels().size(), 1u);
}

TEST_F(DifficultySelection, OnlyThePlayersOwnStepsAreToldAndRemembered) {
    chooser->SetDifficulty(1, 0);
    chooser->SetDifficulty(0, 1);
    EXPECT_EQ(Shown(), Step(0, 1));
    EXPECT_THAT(steps, ElementsAre());
    EXPECT_EQ(Remembered(), Step(0, 0));

    Tap("ButtonRight");
    EXPECT_THAT(steps, ElementsAre(Step(1, 0)));
    TapAt(RectTransform::Of(*chooser->LevelContent->Child(1)).WorldRect().Center());
    Wait(0.5);
    EXPECT_THAT(steps, ElementsAre(Step(1, 0), Step(1, 1)));
    EXPECT_EQ(Remembered(), Step(1, 1));
    Tap("ButtonRight");  // The third difficulty is locked.
    Tap("ButtonLeft");
    EXPECT_EQ(Shown(), Step(0, 0));
    Tap("ButtonRight");
    EXPECT_EQ(Shown(), Step(1, 1)) << "each difficulty remembers its level";
}

TEST_F(DifficultySelection, ASwipeStepsLikeTheArrows) {
    chooser->SetDifficulty(0, 0);
    Wait(1);
    const Vector2 picture = MiddleOf("UiCameraHolder");
    Drag(picture, {-400, 0});
    Drag(picture, {250, 0});
    EXPECT_THAT(steps, ElementsAre(Step(1, 0)));
    Drag(picture, {400, 0});
    Drag(picture, {400, 0});
    EXPECT_EQ(Shown(), Step(0, 0));
    EXPECT_EQ(steps.size(), 2u);
}

TEST_F(DifficultySelection, TheRopeHasWhatIsOpenAndWhatIsShown) {
    chooser->SetDifficulty(1, 0);
    EXPECT_THAT(Levels(), ElementsAre("0", "3")) << "the wins at the last one lead on";
    chooser->SetDifficulty(3, 11);
    EXPECT_EQ(Levels().size(), 12u);
    EXPECT_EQ(Shown(), Step(3, 11));
    chooser->SetDifficulty(0, 11);
    EXPECT_EQ(Shown(), Step(0, 2)) << "it has no further level";
    chooser->SetDifficulty(7, 0);
    EXPECT_EQ(Shown(), Step(0, 2)) << "there is no such difficulty";
}

TEST_F(DifficultySelection, WhoMayNotChangeItHearsWhy) {
    chooser->SetDifficulty(0, 0);
    const auto tryAll = [&] {
        Tap("ButtonRight");
        TapAt(RectTransform::Of(*chooser->LevelContent->Child(1)).WorldRect().Center());
        Drag(MiddleOf("UiCameraHolder"), {-400, 0});
    };
    chooser->SetIsNewGame(false);
    tryAll();
    EXPECT_THAT(steps, ElementsAre());
    EXPECT_EQ(Hint(), app.Need<Localization>().Translate("无法在游戏中途调整难度"));
    chooser->SetIsNewGame(true);
    Tap("ButtonRight");
    EXPECT_THAT(steps, ElementsAre(Step(1, 0)));
    chooser->SetIsOwner(false);
    chooser->EnableOutsideControl();
    chooser->SetIsOwner(true);
    tryAll();
    EXPECT_EQ(steps.size(), 1u);
}

TEST_F(DifficultySelection, TellsOfTheRulesThatHoldInTheMatchToCome) {
    const auto rules = [&](GameMode mode) {
        chooser->SetGameMode(mode);
        chooser->SetDifficulty(0, 0);
        chooser->SetDifficulty(2, 0);
        Frame();
        const std::string score = chooser->DifficultySelectionTitle->GetWithin<Label>()->Text();
        return std::pair(chooser->DifficultySelectionHolder->ChildCount(), score.substr(score.size() - 4));
    };
    EXPECT_EQ(rules(GameMode::Alone), std::pair(3, std::string("1.45")));
    EXPECT_EQ(rules(GameMode::Cooperation), std::pair(2, std::string("1.32"))) << "each town lacks something else";
}

TEST_F(DifficultySelection, ParticlesGoWithTheirDifficulty) {
    const auto playing = [&] {
        int count = 0;
        for (const auto& particles : chooser->ParticleHolder->GetAllWithin<CanvasParticles>())
            count += particles->IsPlaying();
        return count;
    };
    chooser->SetDifficulty(2, 0);
    Wait(1);
    EXPECT_EQ(playing(), 1);
    chooser->SetDifficulty(0, 0);
    Wait(4);
    EXPECT_EQ(chooser->ParticleHolder->ChildCount(), 0);
}

}  // namespace difficulty_selection_test
