#include "view/effects/particle_system_manager.h"

#include <gtest/gtest.h>

#include "view/test_town_scene.h"

namespace particle_system_manager_test {

// Each call of "smoke" makes one puff.
TEST(ParticleSystemManager, LetsACrowdWaitAndLeavesOutWhatIsTooMuch) {
    TestMatchScene game;
    game.Frames(300);  // The dust and the fog around the headquarters have to settle first.
    auto& effects = game.Scene().Need<ParticleSystemManager>();
    for (int i = 0; i < 200; ++i) effects.AddPlayParticleCommand("smoke", 15, {});
    game.Frame();
    EXPECT_EQ(CountShown(game, "particle_puff"), 16) << "a fifth of 75";

    for (int i = 0; i < 20; ++i) effects.AddPlayParticleCommand({i % 2, 0}, "sparks", {});
    game.Frame();
    game.Frame();
    const size_t ofTwoTiles = CountShown(game, "particle_spark");
    game.Frame();
    EXPECT_EQ(CountShown(game, "particle_spark"), ofTwoTiles) << "a tile has only its last command";
}

TEST(ParticleSystemManager, OnlySoManySystemsLiveAtOnce) {
    TestMatchScene game;
    game.Frames(300);  // The fog has to disappear first.
    auto& effects = game.Scene().Need<ParticleSystemManager>();
    const auto puffsOfManyGuns = [&] {
        for (int gun = 0; gun < 500; ++gun) effects.PlayParticleByKey("smoke", gun, {});
        game.Frame();
        return CountShown(game, "particle_puff");
    };
    EXPECT_EQ(puffsOfManyGuns(), 200);
    game.Frames(120);
    EXPECT_EQ(puffsOfManyGuns(), 200) << "those that are over have made room";
}

TEST(ParticleSystemManager, TheAmountFollowsThePlayerAndTheScale) {
    const struct {
        const char* key;
        float scale, playersRatio;
        size_t least, most;
    } cases[] = {
        {"building_removed", 1, 1, 7, 9},     {"building_removed", 4, 1, 14, 18}, {"building_removed", 1, 0.33f, 2, 3},
        {"building_removed", 1, 0.01f, 1, 1}, {"vfx_tile_unlock", 4, 1, 3, 5},    {"smoke", 1, 2, 1, 1},
    };
    TestMatchScene game;
    game.Frames(300);
    for (const auto& [key, scale, playersRatio, least, most] : cases) {
        game.Scene().Get<ParticleStage>().ParticleNumberRatio = playersRatio;
        const Matrix4 place = Matrix4::Placed({}, {}, {scale, scale, scale});
        game.Scene().Need<ParticleSystemManager>().PlayParticleByKey(key, 0, place);
        game.Frame();
        const size_t puffs = CountShown(game, "particle_puff");
        EXPECT_TRUE(least <= puffs && puffs <= most) << key << " at " << scale << ": " << puffs;
        game.Frames(120);
    }
}

}  // namespace particle_system_manager_test
