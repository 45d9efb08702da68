#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/random/seeded_random.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "view/lessons/guide_level.h"

namespace contrary_pupil_test {

// He does what the guide shows him, but between whiles whatever comes into his head.
struct ContraryPupil : testing::TestWithParam<std::tuple<int, int>>, Pupil {
    Vector2 Anywhere() { return {float(random.Next(0, screen.Width())), float(random.Next(0, screen.Height()))}; }

    void DoSomethingElse() {
        const Vector2 place = Anywhere();
        switch (random.Next(0, 6)) {
            case 0:
                return TapAt(place);
            case 1:
                return TapAt(place), TapAt(place);
            case 2:
                return Drag(place, Anywhere() - place, 5);
            case 3:
                return Wait(random.Next(1, 40));  // A day has 20 seconds.
            case 4:
                return void(FollowTheGuide() && FollowTheGuide());  // Both taps of an impatient finger.
            default:
                for (const char* wayBack : {"btn_square_cancle", "buttons/later", "buttons/back", "close"})
                    if (IsThere(wayBack)) return Tap(wayBack);
        }
    }

    void Learn() {
        EnterLesson(std::get<0>(GetParam()));
        const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
        ASSERT_TRUE(lesson);
        constexpr int MostMoments = 3000;
        for (int moment = 0; moment < MostMoments && lesson && !Shown<GuideFinishPanel>(); ++moment) {
            zoomsIn = moment / 30 % 2 == 0;
            random.Next(0, 4) == 0 ? DoSomethingElse() : void(FollowTheGuide() || PursueHisGoal());
            Wait(0.5);
        }
        if (!lesson) return;  // He has left by the last panel.
        if (!Shown<GuideFinishPanel>()) KeepPicture(lesson->CurrentStepIndex());
        ASSERT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << lesson->CurrentStepIndex();
    }

    SeededRandom random{std::get<1>(GetParam())};
};

// CONTRARY_PUPILS=100 meta_tests --gtest_filter='*Contrary*' sends so many to each lesson.
int CountPupils() {
    const char* wanted = std::getenv("CONTRARY_PUPILS");
    return wanted ? std::atoi(wanted) : 2;
}
INSTANTIATE_TEST_SUITE_P(StoryMap, ContraryPupil,
                         testing::Combine(testing::Range(0, 9), testing::Range(0, CountPupils())));

TEST_P(ContraryPupil, GetsThroughAllTheSame) { Learn(); }

}  // namespace contrary_pupil_test
