#include "view/render/grass_system.h"

#include <gtest/gtest.h>

#include <cstring>
#include <set>

#include "engine/app/scene_world.h"
#include "view/render/grass_draw_mesh_instanced_indirect_date.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace grass_system_test {

// The number of people who bend the grass. Empty if no grass is drawn.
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

TEST(GrassSystem, BladesSownByHandKeepTheirTileAndColour) {
    TestTownScene town;
    auto& meadows = town.Scene().Need<GrassSystem>();
    GrassDrawMeshInstancedIndirectDate patch(meadows, town.app.Need<Models>().Get("grass_0").parts[0].mesh);
    patch.AddGrass({1, 1}, {}, {1, 0, 0}, 4, 1, 2, 0.4f);
    patch.AddGrass({5, 7}, {}, {1, 0, 0}, 3, 1, 2, 0.4f);
    patch.RemoveGrass({1, 1});
    patch.SetGrassColor({5, 7}, {0.25f, 0.5f, 0.75f});
    meadows.isOn = false;
    patch.AddGrass({5, 7}, {}, {}, 9, 1, 2, 0.4f);

    DrawList list;
    patch.Draw(list);
    BatchList batches;
    batches.Build(list, Pass::Opaque, Matrix4::Orthographic(2000, 2000, -2000, 2000));
    ASSERT_EQ(batches.Batches().size(), 1u);
    const Batch& batch = batches.Batches().front();
    EXPECT_EQ(batch.count, 3u);
    Matrix4 blade;
    std::memcpy(&blade, &batches.Data()[batches.Inputs(batch).front().offset], sizeof blade);
    Vector3 color;
    std::memcpy(&color, &batches.Data()[batches.Inputs(batch).back().offset], sizeof color);
    EXPECT_EQ(color, (Vector3{0.25f, 0.5f, 0.75f}));
    EXPECT_NEAR(blade.columns[3].x, 5, 0.401f);
    EXPECT_NEAR(blade.columns[3].z, 7, 0.401f);
}

}  // namespace grass_system_test
