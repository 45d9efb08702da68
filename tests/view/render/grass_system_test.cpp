#include "view/render/grass_system.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/app/scene_world.h"
#include "view/test_town.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace grass_system_test {

// How many people bend it; none where no grass is drawn.
std::optional<float> FeetInGrass(TestMatchScene& game) {
    std::optional<float> feet;
    ForEachBatch(game, [&](const Batch& batch) {
        if (batch.material->Shader() == "grass") feet = batch.material->Number("_TreadCount");
    });
    return feet;
}

TEST(GrassSystem, BendsUnderFeetUnlessThePlayerDoesWithoutIt) {
    TestTownScene town;
    town.Seconds(0.5);
    const Vector3 center = MapAlgorithms::GetTilePositionByTileIndex(town.buildings.GetHeadquarter(Everybody)->index);
    auto& world = town.Scene().Need<SceneWorld>().entities;
    const Model& model = town.app.Need<Models>().Get("citizen_0");
    const float before = FeetInGrass(town).value();
    world.Create(Walker{.model = &model, .position = center});
    EXPECT_EQ(FeetInGrass(town), before + 1);

    for (int i = 0; i < 40; ++i) world.Create(Walker{.model = &model, .position = center});
    EXPECT_EQ(FeetInGrass(town), 32) << "the shader has room for no more";

    town.Scene().Need<GrassSystem>().isOn = false;
    EXPECT_FALSE(FeetInGrass(town));
}

TEST(GrassSystem, EachKindHasSwitchesOfItsOwn) {
    TestTownScene town;
    town.Seconds(0.5);
    const auto kindsWithout = [&](ValueName effect) {
        std::set<const Mesh*> kinds;
        ForEachBatch(town, [&](const Batch& batch) {
            if (batch.material->Shader() == "grass" && batch.values->Number(effect) == 0) kinds.insert(batch.mesh);
        });
        return kinds.size();
    };
    auto& grass = town.Scene().Need<GrassSystem>();
    for (const int kind : {-1, 0, 1, 4}) grass.SetGrassWindEffectOnOff(kind, false);
    grass.SetGrassTreadOnOff(2, false);
    EXPECT_EQ(kindsWithout("_WindEffect"), 2u);
    EXPECT_EQ(kindsWithout("_TreadEffect"), 1u);
    grass.ResetGrassSettings();
    EXPECT_EQ(kindsWithout("_WindEffect") + kindsWithout("_TreadEffect"), 0u);
}

}  // namespace grass_system_test
