#include "sim/ecs/enemies/enemy_space_division_system.h"

#include <gmock/gmock.h>

#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/test_battle.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/test_room.h"

namespace enemy_space_division_system_test {

using testing::ElementsAre;
using enum BattleTables::EnemyId;

struct EnemySpaceDivision : testing::Test, TestBattle {
    void Pass() {
        division.OnFixedUpdate(0, Fix::PointOne);
        division.AfterAllUpdate();
    }

    EnemySpaceDivisionSystem& division = Need<EnemySpaceDivisionSystem>();
    const EnemyGrid& grid = Need<EnemyGrid>();
};

TEST_F(EnemySpaceDivision, AllAreCountedButOnlyTheLivingOnTheGroundAreFound) {
    const Entity standing = Spawn(Walker, {Fix(3.7), Fix(5.2)});
    Of<FixedPosition>(standing).Lock = true;
    Of<Agent>(standing).Velocity = {1, 0};
    HealthOf(Spawn(Walker, {8, 8})) = 0;
    Of<EnemyHitFlyComponent>(Spawn(Walker, {9, 9})).IsFlying = true;
    spawner.GenerateLogicOnlyEnemyEntity({.Position = {Fix(-0.6), 1, 5}, .Invincible = true});
    Need<MapGrid>().state[{3, 5}] = TileState::Hidden;  // Hides the tile beside `standing`, which is on (4, 5).
    Pass();

    EXPECT_EQ(division.EnemyCount(), 4);
    EXPECT_EQ(division.InvincibleEnemyCount(), 1);
    ASSERT_EQ(grid.All().size(), 2u);
    EXPECT_FALSE(grid.All()[0].InsideMap);
    ASSERT_EQ(grid.Cells(3, 5, 5).size(), 1u);
    EXPECT_TRUE(grid.Cells(3, 5, 5)[0].InsideMap);
    EXPECT_EQ(grid.Motions()[1].Weight, 0);
    EXPECT_EQ(grid.Motions()[1].Velocity, Vector2d::Zero);
    EXPECT_EQ(Of<Agent>(standing).Weight, Fix::Half);
}

TEST_F(EnemySpaceDivision, AWaveEndsOnceWhenItsLastCorpseIsGone) {
    Owner waves;
    std::vector<int> ended;
    Need<EventBus>().Listen<GRAB_CURRENT_ACTIVE_ENEMY_WAVE>(
        waves, [&](EnemyWaveArg& active) { active.Value = ended.empty() ? 3 : -1; });
    Need<EventBus>().Listen<ON_ENEMY_WAVE_END>(waves, [&](const EnemyWaveArg& wave) { ended.push_back(wave.Value); });
    const Entity last = spawner.SpawnEnemyById({.WaveId = 3});
    spawner.SpawnEnemyById({.WaveId = 4});
    HealthOf(last) = 0;
    Pass();
    EXPECT_THAT(ended, ElementsAre());
    world.Destroy(last);
    Pass();
    Pass();
    EXPECT_THAT(ended, ElementsAre(3));
}

TEST(EnemySpaceDivisionInVersus, APlayerTellsHisOpponentWhereEnemiesAreWhenItIsHisTurn) {
    TestRoom room(GameMode::Battle, 2, BattleTables().Finish());
    Match &sender = room.Of(2), &opponent = room.Of(1);
    Owner listener;
    sender.Need<EventBus>().Listen<GRAB_OPPONENT>(listener, [](OpponentArg& arg) { arg.playerId = 1; });
    sender.Start();
    opponent.Start();
    const int cell = sender.Need<MapGrid>().Width() / 10;
    const auto spawn = [&](int count, Vector2d place) {
        for (; count > 0; --count)
            sender.Need<EnemySpawnerSystem>().SpawnEnemyById({.EnemyId = Dummy, .Position = Standing(place)});
    };
    spawn(3, {9 * cell, cell});
    spawn(1, {-1, cell});
    spawn(1, {10 * cell, 9 * cell});
    std::vector<int> frames;
    std::string map;
    for (int frame = 0; frame < 45; ++frame) {
        if (frame == 15) spawn(4, {9 * cell, cell});
        room.Run();
        const std::string* told = opponent.Need<BattleManager>().GetEnemyMapByPlayerId(2);
        if (told && std::exchange(map, *told) != *told) frames.push_back(frame);
    }

    EXPECT_THAT(frames, ElementsAre(10, 30));
    std::string expected(100, 0);
    expected[19] = 3;
    expected[9] = 1;
    EXPECT_EQ(map, expected);
}

}  // namespace enemy_space_division_system_test
