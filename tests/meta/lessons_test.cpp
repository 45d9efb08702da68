#include <gtest/gtest.h>

#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "view/lessons/guide_level.h"

namespace lessons_test {

struct GuideMap : testing::TestWithParam<int>, Pupil {};
INSTANTIATE_TEST_SUITE_P(First, GuideMap, testing::Values(1, 2));

TEST_P(GuideMap, IsLearntByDoingWhatTheGuideShows) {
    EnterGuideMap(GetParam());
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
        tries += FollowTheGuide();  // Where nothing is shown he waits.
        Wait(0.5);
    }
    EXPECT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << step;
}

}  // namespace lessons_test
