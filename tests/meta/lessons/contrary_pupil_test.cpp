#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/app/random_touches.h"
#include "engine/ui/core/canvases.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "sim/data/localization.h"
#include "view/lessons/guide_level.h"

namespace contrary_pupil_test {

// A player who follows the guide, but does random things in between.
struct ContraryPupil : testing::TestWithParam<std::tuple<int, int>>, Pupil {
    void DoSomethingElse() {
        using enum GuideMarkType;
        switch (random.Next(0, 8)) {
            case 0:
                return Wait(random.Next(1, 40));
            case 1:
                return void(FollowTheGuide() && FollowTheGuide());  // An impatient player taps twice.
            case 2:
                return Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
            case 3:
                return void(TapMark(touches.Pick<GuideMarkType>({MilitaryButton, BuildingButton, ResearchButton})));
            case 4:
            case 5:
            case 6:
                return touches.Next();
            default:
                for (const char* wayBack :
                     {"btn_square_cancle", "buttons/not_yet", "page/later", "buttons/back", "close"})
                    if (CanTap(wayBack)) return Tap(wayBack);
        }
    }
    bool CanTap(std::string_view button) {
        const Ref<Object> found = app.Need<Scenes>().Find(button);
        if (!found || !found->IsActive()) return false;
        Ref<Object> hit = app.Need<Canvases>().Raycast(RectTransform::Of(*found).WorldRect().Center());
        while (hit && hit != found) hit = hit->Parent();
        return bool(hit);
    }

    void Learn() {
        EnterLesson(std::get<0>(GetParam()));
        const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
        ASSERT_TRUE(lesson);
        constexpr int MostMoments = 3000;
        for (int moment = 0; moment < MostMoments && lesson && !Shown<GuideFinishPanel>(); ++moment) {
            zoomsIn = moment / 30 % 2 == 0;
            random.Next(0, isHasty ? 2 : 4) == 0 ? DoSomethingElse() : void(FollowTheGuide() || PursueHisGoal());
            Wait(isHasty ? random.Next(0, 4) * 0.15 : 0.5);
        }
        if (!lesson) return;  // The player has already left the lesson.
        const Ref<GuideFinishPanel> end = Shown<GuideFinishPanel>();
        if (!end) KeepPicture(lesson->CurrentStepIndex());
        ASSERT_TRUE(end) << "he is stuck at step " << lesson->CurrentStepIndex();
        EXPECT_NE(end->text->Text(), app.Need<Localization>().GetLocalizedStr("guide_failed_description"));
    }

    SeededRandom random{std::get<1>(GetParam())};
    RandomTouches touches{*this, random.Next()};
    const bool isHasty = std::get<1>(GetParam()) % 2 == 1;
};

// `CONTRARY_PUPILS=100 meta_tests --gtest_filter='*Contrary*'` sends 100 players to each lesson.
int CountPupils() {
    const char* wanted = std::getenv("CONTRARY_PUPILS");
    return wanted ? std::atoi(wanted) : 2;
}
INSTANTIATE_TEST_SUITE_P(StoryMap, ContraryPupil,
                         testing::Combine(testing::Range(0, 9), testing::Range(0, CountPupils())));

TEST_P(ContraryPupil, GetsThroughAllTheSame) { Learn(); }

}  // namespace contrary_pupil_test
