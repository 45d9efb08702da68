#include "sim/match/achievement_controller.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/core/achievement_events.h"

namespace achievement_controller_test {

using testing::ElementsAre;

using enum SmallTownTables::BuildingId;

struct CountingTown : SmallTown {
    explicit CountingTown(MatchSetup setup = {}, RunSave save = {})
        : SmallTown(Tables(), std::move(setup), std::move(save)) {}

    static SmallTownTables Tables() {
        SmallTownTables tables;
        tables.buildings[Well].building_type = BuildingTypeType::WOOD;
        return tables;
    }

    void FinishOne(int kind, bool isUpgrade = false, int64_t playerId = LocalPlayer) {
        Need<EventBus>().Ask<ON_BUILDING_FINISH>({{Tile({0, 0}), kind, playerId}, isUpgrade});
    }

    std::vector<std::string> Counted() const {
        const AchievementModelDao& counts = Need<AchievementModel>().Data();
        std::vector<std::string> texts;
        for (const auto& record : counts.achievement_records)
            texts.push_back(fmt::format("{} {}: {}", record.Key, record.Target.value(), record.Count));
        for (const auto& record : counts.task_records) texts.push_back(fmt::format("{}: {}", record.Key, record.Count));
        return texts;
    }
};

TEST(AchievementController, CountsWhatTheLocalPlayerBuilds) {
    CountingTown town({.players = {{.PlayerId = 7}, {.PlayerId = 8}}, .localPlayerId = 7});
    town.FinishOne(House);
    town.FinishOne(House, false, 8);
    town.FinishOne(Tower);
    town.FinishOne(Well, true, 7);
    town.FinishOne(House);
    town.FinishOne(Hall2, true);
    EXPECT_THAT(town.Counted(), ElementsAre("build_building 2: 2", "build_building 7: 1", "build_building 8: 1",
                                            "build_building: 4", "build_defence_tower: 1", "upgrade_building: 2",
                                            "upgrade_logging_camp_0: 1", "headquarter_max_level: 1"));
}

TEST(AchievementController, GoesOnWithTheRunAndNotInALesson) {
    CountingTown town;
    town.Need<EventBus>().Ask<RECORD_ACHIEVEMENT_PROGRESS>({"enemy_kill", "bandit", 5});
    town.Need<EventBus>().Ask<RECORD_TASK_PROGRESS>({"kill_enemy", 0});
    CountingTown later({}, town.Save());
    later.Need<EventBus>().Ask<RECORD_ACHIEVEMENT_PROGRESS>({"enemy_kill", "bandit", 2});
    EXPECT_THAT(later.Counted(), ElementsAre("enemy_kill bandit: 7"));

    CountingTown lesson({.lesson = {.inLesson = true}}, town.Save());
    lesson.FinishOne(House);
    EXPECT_THAT(lesson.Counted(), ElementsAre());
}

}  // namespace achievement_controller_test
