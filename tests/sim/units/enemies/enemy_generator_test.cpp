#include "sim/units/enemies/enemy_generator.h"

#include <gmock/gmock.h>

#include <set>

#include "sim/units/enemies/enemy_trials.h"
#include "sim/units/enemies/wave_battle.h"

namespace enemy_generator_test {

using Cells = std::vector<TileIndex>;

Cells Take(BaseEnemyIndexGenerator& generator, int count) {
    Cells cells;
    while (count-- > 0) cells.push_back(TileAt(OnGround(generator.Next())));
    return cells;
}

TEST(EnemyGenerator, SharesItsEnemiesAmongTheSequences) {
    EXPECT_EQ(PlanEnemySequences({14, 5}, 7), (EnemySequences{{5, 2}, {4, 1}, {5, 2}}));
    EXPECT_EQ(PlanEnemySequences({10}, 4), (EnemySequences{{4}, {3}, {3}}));
    EXPECT_EQ(PlanEnemySequences({10}, 5), (EnemySequences{{5}, {5}}));
    EXPECT_EQ(PlanEnemySequences({1, 1, 1}, 1), (EnemySequences{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}));
    EXPECT_EQ(PlanEnemySequences({0}, 3), EnemySequences());
}

TEST(EnemyIndexGenerator, WalksItsAreaAndEndsWhereNoCellIsFree) {
    WaveBattle battle;
    auto& land = battle.Need<MapGrid>();
    const Cells group = {{7, 7}, {8, 7}, {9, 7}};
    GameEnemyIndexGeneratorFromMap list(land, group, 0);
    GameEnemyIndexGenerator band(land, {10, 20}, 0);
    GuideEnemyIndexGenerator rectangle(land, battle.Need<GameTimer>(), {7, 5}, {5, 6});
    EXPECT_EQ(Take(list, 4), (Cells{{7, 7}, {8, 7}, {9, 7}, {7, 7}}));
    EXPECT_EQ(Take(band, 19).back(), (TileIndex{28, 20}));
    EXPECT_EQ(Take(band, 1), (Cells{{10, 21}}));
    EXPECT_EQ(Take(rectangle, 7), (Cells{{7, 5}, {6, 5}, {5, 5}, {7, 6}, {6, 6}, {5, 6}, {7, 5}}));

    land.enemyObstacle[group[0]] = true;
    list.Reset();
    EXPECT_EQ(Take(list, 3), (Cells{{8, 7}, {9, 7}, {8, 7}}));

    std::ranges::fill(land.enemyObstacle.Values(), true);
    rectangle.Reset();
    EXPECT_THAT(group, testing::Contains(Take(list, 1)[0]));
    EXPECT_EQ(Take(band, 1), (Cells{{28, BattleField::Width - 1}}));
    EXPECT_EQ(Take(rectangle, 1), (Cells{{5, 6}}));
}

TEST(EnemyGenerator, FollowsTheBuffsAndPutsNoTwoOnOneSpot) {
    WaveTables tables({{.enemy_id_list = {WaveTables::Dummy, WaveTables::Brute, EnemyGenerateConfig::Elite},
                        .enemy_count_list = {3, 0, 1},
                        .time = 2,
                        .generate_count = 20,
                        .day_list = {6}}});
    tables.SetBuffs({{.id = 0, .buff_key = "enemy_amount_next_wave", .param = "0.5"},
                     {.id = 1, .buff_key = "enemy_atk_next_wave", .param = "0.25"},
                     {.id = 2, .buff_key = "add_elite_enemy_next_wave", .param = "2"}});
    for (const bool withElites : {false, true}) {
        if (withElites) tables.Unlock("elite_enemy");
        WaveBattle battle(tables);
        for (const int buff : {0, 1, 2}) battle.Need<GameBuffController>().AddBuff(buff);
        battle.RunTo(2);
        std::set<std::pair<Fix, Fix>> spots;
        for (const Entity enemy : battle.SmallEnemies()) {
            spots.emplace(battle.PlaceOf(enemy).x, battle.PlaceOf(enemy).y);
            EXPECT_LT(Vector2d::Distance(battle.PlaceOf(enemy), {57, 30}), 1);
            EXPECT_EQ(battle.Of<Agent>(enemy).MapIndex, 2);
            EXPECT_EQ(battle.Of<EnemyBuffComponentData>(enemy).AttackRate, Fix(1.25));
        }
        EXPECT_EQ(spots.size(), 5u + 1);
        EXPECT_EQ(battle.large.All().size(), withElites ? 3u : 0u);
    }
}

TEST(EnemyTrials, BringEnemiesOutsideTheSchedule) {
    WaveBattle battle{WaveTables()};
    EnemyTrials::TestGenerateEnemyAt(battle, {5, 5}, 182, WaveTables::Dummy);
    EXPECT_EQ(battle.PlaceOf(battle.SmallEnemies().back()), Vector2d(5, 5 + Fix::PointOne));
    battle.RemoveSmallEnemies();
    battle.RunTo(1);
    battle.Need<Commands>().Apply({{SyncMessage::Debug}});
    EnemyTrials::TestGenerateMonoEnemyAt(battle, {5, 5}, "giant", 0);
    battle.Tick();
    EXPECT_EQ(battle.SmallEnemies().size(), 50u);
    EXPECT_EQ(battle.large.All().size(), 1u);
}

}  // namespace enemy_generator_test
