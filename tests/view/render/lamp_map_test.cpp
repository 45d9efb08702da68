#include "view/render/lamp_map.h"

#include <gtest/gtest.h>

#include "engine/screen/renderer.h"
#include "view/test_town_scene.h"

namespace lamp_map_test {

TEST(LampMap, AHouseLightsTheGroundUntilItFalls) {
    TestTownScene town;
    const auto& lamps = town.Scene().Get<LampMap>();
    const TileIndex site = town.Add("house_0", {-12, 0}, false).index;
    BuildingDao& house = town.Add("house_0", {12, 0});
    town.Seconds(0.3);
    EXPECT_GT(lamps.BrightnessAt(house.index), 0.2f);
    EXPECT_EQ(lamps.BrightnessAt(house.index + TileIndex{6, 0}), 0);
    EXPECT_EQ(lamps.BrightnessAt(site), 0);

    town.life.Ruin(house);
    town.Seconds(0.3);
    EXPECT_EQ(lamps.BrightnessAt(house.index), 0);
}

TEST(LampMap, WhatIsPutOutLeavesTheNeighboursLightAsItWas) {
    TestTownScene town;
    auto& lamps = town.Scene().Get<LampMap>();
    const Model& house = town.app.Need<Models>().Get("house_0");
    lamps.Light({0, 0}, house, {});  // Part of the house is outside of the map.
    const float alone = lamps.BrightnessAt({1, 0});
    for (int again = 0; again < 3; ++again) lamps.Light({1, 0}, house, Matrix4::Placed({1, 0, 0}));
    EXPECT_GT(lamps.BrightnessAt({1, 0}), alone);
    lamps.PutOut({1, 0});
    EXPECT_EQ(lamps.BrightnessAt({1, 0}), alone);
}

TEST(LampMap, AFireShinesWhereItBurnsAndOnlyByNight) {
    TestTownScene town;
    auto& lamps = town.Scene().Get<LampMap>();
    auto& globals = town.app.Need<Renderer>().globals;
    const auto burn = [&](Vector3 place) {
        lamps.Burn(place, 1);
        town.Scene().Need<EventBus>().Ask<ON_DRAW>(DrawList());
        return std::pair(lamps.BrightnessAt({9, 9}) > 0, lamps.BrightnessAt({29, 9}) > 0);
    };
    globals.Set("Darkness", 1.0f);
    EXPECT_EQ(burn({9, 1, 9}), std::pair(true, false));
    EXPECT_EQ(burn({29, 1, 9}), std::pair(false, true));
    globals.Set("Darkness", 0.0f);
    EXPECT_EQ(burn({29, 1, 9}), std::pair(false, false));
}

}  // namespace lamp_map_test
