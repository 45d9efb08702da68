#include "view/render/lamp_map.h"

#include <gtest/gtest.h>

#include "view/test_town.h"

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
    lamps.Light({0, 0}, house, {});  // Half off the map.
    const float alone = lamps.BrightnessAt({1, 0});
    for (int again = 0; again < 3; ++again) lamps.Light({1, 0}, house, Matrix4::Placed({1, 0, 0}));
    EXPECT_GT(lamps.BrightnessAt({1, 0}), alone);
    lamps.PutOut({1, 0});
    EXPECT_EQ(lamps.BrightnessAt({1, 0}), alone);
}

}  // namespace lamp_map_test
