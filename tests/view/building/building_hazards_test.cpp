#include "view/building/building_hazards.h"

#include <gmock/gmock.h>

#include "engine/geometry/colliders.h"
#include "view/test_town_scene.h"

namespace building_hazards_test {

using testing::ElementsAre;

TEST(BuildingHazards, AskOnceOnEnteringAndOftenWhileTheyTouchButSpareTheHall) {
    TestTownScene town;
    const BuildingDao& house = town.Add("house_0", {6, 0});
    std::vector<TileIndex> burnt;
    int taken = 0;
    const Owner listener;
    auto& events = town.Scene().Need<EventBus>();
    events.Listen<BUFF_BURN_BUILDING>(listener, [&](const auto& request) { burnt.push_back(request.index); });
    events.Listen<BUFF_BUILDING_MINES_HEALTH>(listener, [&](const auto& request) { taken += request.amount; });

    Object& fire = *town.app.Need<Scenes>().Root().AddChild("fire");
    fire.Add<BoxCollider>();
    fire.Add<BuffBurnBuildingWhenCollide>();
    fire.Add<BuffMinesBuildingHealthWhenCollide>();
    const Vector3d hall = town.buildings.GetHeadquarter(Everybody)->GetBuildingPos();
    for (const Vector3d place : {hall, house.GetBuildingPos(), hall}) {
        fire.SetPosition(place.ToVector3());
        town.Seconds(1);
    }
    EXPECT_THAT(burnt, ElementsAre(house.index));
    EXPECT_THAT(taken, testing::AnyOf(8, 10));
}

}  // namespace building_hazards_test
