#include "sim/match/system_intros.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/units/progress/progress_events.h"

namespace system_intros_test {

using testing::ElementsAre;

using enum SmallTownTables::BuildingId;

struct TownWithIntros : SmallTown {
    explicit TownWithIntros(RunSave save = {}) : SmallTown({}, {}, std::move(save)) {
        using enum SystemDetectTriggerType;
        Need<SystemIntroModel>().Supply(
            {}, {{.trigger_type = BuildingStart, .param = {"tower"}, .raise_system_key = "towers"},
                 {.trigger_type = BuildingFinish, .param = {"wall", "house_0"}, .raise_system_key = "work"},
                 {.trigger_type = EnemyAttackAlert, .raise_system_key = "enemies"}});
    }
    const std::vector<std::string>& Raised() { return Need<SystemIntroModel>().Data().triggerdSystemList; }
};

TEST(SystemIntros, AreRaisedOnceInARun) {
    TownWithIntros town;
    town.Put(Wall, {5, 5});
    town.Put(House, {8, 5});
    town.Put(Well, {12, 5});
    EXPECT_THAT(town.Raised(), ElementsAre("work"));
    town.Need<EventBus>().Dispatch<ON_ENEMY_GENERATE_ALERT>();
    EXPECT_THAT(town.Raised(), ElementsAre("work", "enemies"));

    TownWithIntros later(town.Save());
    later.Need<EventBus>().Dispatch<ON_ENEMY_GENERATE_ALERT>();
    later.Put(Tower, {5, 8});
    EXPECT_THAT(later.Raised(), ElementsAre("work", "enemies", "towers"));
}

}  // namespace system_intros_test
