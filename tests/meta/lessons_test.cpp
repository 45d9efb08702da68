#include <gtest/gtest.h>

#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "view/lessons/guide_level.h"

namespace lessons_test {

struct Lesson {
    const char* name;
    int storyMap;
};

struct LessonsOfTheStory : testing::TestWithParam<Lesson>, Pupil {
    void TapMark(GuideMarkType type) {
        const Ref<GuideMark> mark = Scene().Get<GuideSystem>().GetGuideUIMark(type);
        if (mark) TapAt(mark->GetObject().Get<RectTransform>()->WorldRect().Center());
    }

    // Some goals name what a building has to bring. He moves it about until it would, and builds it there.
    void Pursue(const std::string& goal) {
        const Ref<BuildingPlaceHolder> building = Scene().Need<BuildingPlacement>().PlaceHolder();
        if (!building) return TapMark(GuideMarkType::ConfirmBuildButton);
        const std::optional<TileIndex> place =
            FindPlace(*building, std::stoi(goal.substr(goal.find_first_of("0123456789"))));
        if (!place) throw std::runtime_error("no place for: " + goal);
        if (*place == building->Index()) {
            TapMark(GuideMarkType::BuildingPlaceholderConfirmButton);
            reached = goal;
            return;
        }
        const auto pixelOf = [this](TileIndex tile) {
            return Scene().Get<CameraUtil>().WorldToScreenPoint({float(tile.x), 1, float(tile.y)});
        };
        const Vector3 now = pixelOf(building->Index()), wanted = pixelOf(*place);
        Drag({300, 400}, {now.x - wanted.x, now.y - wanted.y}, 30, 10);
    }
    std::string reached;

    std::optional<TileIndex> FindPlace(const BuildingPlaceHolder& building, int yield) {
        const auto& worth = GetMatch().Read<BuildingWorth>();
        const auto& rules = GetMatch().Read<PlacementRules>();
        const int64_t player = GetMatch().Read<MatchSetup>().localPlayerId;
        constexpr int Reach = 30;
        std::optional<TileIndex> nearest;
        for (int x = -Reach; x <= Reach; ++x) {
            for (int y = -Reach; y <= Reach; ++y) {
                const TileIndex tile = building.Index() + TileIndex{x, y};
                const auto distance = [&](TileIndex other) {
                    const TileIndex way = other - building.Index();
                    return way.x * way.x + way.y * way.y;
                };
                if (nearest && distance(*nearest) <= distance(tile)) continue;
                if (!rules.CanBuildingBuildAt(tile, *building.config, player)) continue;
                const auto found = worth.GetYieldOfPlace(*building.config, tile);
                if (found && found->count == yield) nearest = tile;
            }
        }
        return nearest;
    }
};
INSTANTIATE_TEST_SUITE_P(All, LessonsOfTheStory,
                         testing::Values(Lesson{"FirstTown", 0}, Lesson{"FirstFight", 1}, Lesson{"Ink", 2},
                                         Lesson{"Fields", 3}, Lesson{"Woods", 4}, Lesson{"Soldiers", 5},
                                         Lesson{"Towers", 6}, Lesson{"Traps", 7}, Lesson{"Workshops", 8}),
                         [](const auto& lesson) { return lesson.param.name; });

TEST_P(LessonsOfTheStory, AreLearntByDoingWhatTheGuideShows) {
    EnterLesson(GetParam().storyMap);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    ASSERT_TRUE(lesson);
    const GuideSystem& guide = Scene().Get<GuideSystem>();
    constexpr int Patience = 60, MostMoments = 1000;
    int step = -1, tries = 0;
    for (int moment = 0; moment < MostMoments && tries < Patience && !Shown<GuideFinishPanel>(); ++moment) {
        if (lesson->CurrentStepIndex() != step) {
            step = lesson->CurrentStepIndex();
            tries = 0;
            KeepPicture(step);
        }
        zoomsIn = tries < Patience / 2;
        if (FollowTheGuide()) {
            ++tries;
        } else if (const std::string& goal = guide.BuildingConfirmViewHints; !goal.empty() && goal != reached) {
            Pursue(goal);
            ++tries;
        }
        Wait(0.5);  // Where nothing is shown he waits.
    }
    KeepPicture(step + 1);
    EXPECT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << step;
}

}  // namespace lessons_test
