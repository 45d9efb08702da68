#include <gtest/gtest.h>

#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "view/lessons/guide_level.h"

namespace lessons_test {

struct Lesson {
    const char* name;
    int storyMap;
};

struct LessonsOfTheStory : testing::TestWithParam<Lesson>, Pupil {};
INSTANTIATE_TEST_SUITE_P(All, LessonsOfTheStory,
                         testing::Values(Lesson{"FirstTown", 0}, Lesson{"FirstFight", 1}, Lesson{"Ink", 2},
                                         Lesson{"Fields", 3}, Lesson{"Woods", 4}, Lesson{"Soldiers", 5},
                                         Lesson{"Towers", 6}, Lesson{"Traps", 7}, Lesson{"Workshops", 8}),
                         [](const auto& lesson) { return lesson.param.name; });

TEST_P(LessonsOfTheStory, AreLearntByDoingWhatTheGuideShows) {
    EnterLesson(GetParam().storyMap);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    ASSERT_TRUE(lesson);
    constexpr int Patience = 60, MostMoments = 1000;
    int step = -1, tries = 0;
    for (int moment = 0; moment < MostMoments && tries < Patience && !Shown<GuideFinishPanel>(); ++moment) {
        if (lesson->CurrentStepIndex() != step) {
            step = lesson->CurrentStepIndex();
            tries = 0;
            KeepPicture(step);
        }
        zoomsIn = tries < Patience / 2;
        if (FollowTheGuide() || PursueHisGoal()) ++tries;
        Wait(0.5);  // Where nothing is shown he waits.
    }
    KeepPicture(step + 1);
    EXPECT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << step;
}

}  // namespace lessons_test
