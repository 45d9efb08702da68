#include "view/building/building_discolor_handler.h"

#include <gtest/gtest.h>

#include "view/building/buildings.h"
#include "view/test_town_scene.h"

namespace building_discolor_handler_test {

class Discolor : public testing::Test {
protected:
    // The priority of the tint that is visible this many seconds later, or 0 without a tint.
    int ShownAfter(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.125) {
            time.Advance(0.125);
            clock.BeginFrame();
        }
        handler.ProcessDiscolor();
        return shown;
    }
    void Add(int priority, float lifeTime) { handler.AddDiscolor({3, 4}, {}, lifeTime, priority); }

    ManualTime time;
    FrameClock clock{time};
    int shown = 0;
    BuildingDiscolorHandler handler{clock, [this](TileIndex, auto* tint) { shown = tint ? tint->priority : 0; }};
};

TEST_F(Discolor, TheHighestPriorityLastsItsTime) {
    for (const int priority : {1, 3, 2}) Add(priority, 2);
    EXPECT_EQ(ShownAfter(0), 3);
    Add(1, -1);
    EXPECT_EQ(ShownAfter(2), 3);
    EXPECT_EQ(ShownAfter(0.125), 0) << "the lower one was dropped";

    Add(1, -1);
    EXPECT_EQ(ShownAfter(100), 1);
    handler.ExitDiscolor({3, 4});
    EXPECT_EQ(shown, 0);
    EXPECT_EQ(ShownAfter(1), 0);
}

TEST_F(Discolor, AskingForALowerOneKeepsNoExpiredTintAlive) {
    Add(3, 1);
    EXPECT_EQ(ShownAfter(0), 3);
    Add(1, -1);
    EXPECT_EQ(ShownAfter(2), 1);
}

TEST(BuildingTints, ReachWhatStandsButNoSite) {
    TestTownScene town;
    const TileIndex house = town.Add("house_0", {6, 0}).index, site = town.Add("house_0", {-6, 0}, false).index;
    auto& events = town.Scene().Need<EventBus>();
    const auto tintOn = [&](TileIndex tile) { return town.Scene().Need<Buildings>().Find(tile)->Look().tint.color; };
    for (const TileIndex tile : {house, site}) {
        const BuildingEnterDiscolorArg red = {tile, {1, 0, 0}, -1, 3};
        events.Dispatch<BUILDING_ENTER_DISCOLOR>(red);
    }
    town.Seconds(0.3);
    EXPECT_EQ(tintOn(house).a, 1);
    EXPECT_GT(tintOn(house).r, tintOn(house).g);
    EXPECT_EQ(tintOn(site).a, 0);
    const float before = tintOn(house).r;
    town.Frame({}, 0.05);
    EXPECT_NE(tintOn(house).r, before) << "it pulses";

    const BuildingExitDiscolorArg ended = {house};
    events.Dispatch<BUILDING_EXIT_DISCOLOR>(ended);
    EXPECT_EQ(tintOn(house).a, 0);
}

}  // namespace building_discolor_handler_test
