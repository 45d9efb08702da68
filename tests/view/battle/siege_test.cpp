#include "view/battle/siege.h"

#include <gtest/gtest.h>

#include "sim/building/building_events.h"
#include "view/test_town_scene.h"

namespace siege_test {

TEST(Siege, EndsThePlayersHasteOnceAnAttackOnTheHall) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    const BuildingDao& house = town.Add("house_0", {9, 0});
    GameTimer& timer = town.match.Need<GameTimer>();
    const auto speedAfterHit = [&](const BuildingDao& building, int percent) {
        timer.SetTimeScale(3);
        town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({building.index, hall.MaxHealth() * percent / 100});
        return timer.TimeScale();
    };
    hall.health = hall.MaxHealth();
    EXPECT_EQ(speedAfterHit(house, 50), 3);
    EXPECT_EQ(speedAfterHit(hall, 2), 3) << "a weak blow";
    EXPECT_EQ(speedAfterHit(hall, 4), 1) << "with the first";
    EXPECT_TRUE(town.app.Need<Scenes>().Find("message_text"));
    EXPECT_EQ(speedAfterHit(hall, 10), 3) << "it is the player's choice";
    town.Seconds(12);
    EXPECT_EQ(speedAfterHit(hall, 2), 3) << "another attack";
    hall.health /= 4;
    EXPECT_EQ(speedAfterHit(hall, 1), 1) << "there is little left";
}

}  // namespace siege_test
