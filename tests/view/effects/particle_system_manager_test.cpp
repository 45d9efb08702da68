#include "view/effects/particle_system_manager.h"

#include <gtest/gtest.h>

#include "view/test_town.h"

namespace {

// A play of "smoke" gives one puff.
TEST(ParticleSystemManager, LetsACrowdWaitAndLeavesOutWhatIsTooMuch) {
    TestMatchScene game;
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

}  // namespace
