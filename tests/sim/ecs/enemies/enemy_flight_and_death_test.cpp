#include <gmock/gmock.h>

#include "sim/ecs/enemies/enemy_dead_system.h"
#include "sim/ecs/enemies/enemy_hit_fly_system.h"
#include "sim/ecs/enemies/hit_range.h"
#include "sim/match/in_game_events.h"
#include "sim/units/enemies/enemy_model.h"

namespace enemy_flight_and_death_test {

using Tables = BattleTables;
using testing::ElementsAre;
using testing::Field;

struct Catapult : HitRange {
    using HitRange::HitRange;

    static WeaponAttackElement Push(Vector2d way, int atk = 1) {
        WeaponAttackElement hit = Hit(atk);
        hit.From = Standing(Spot - way);
        hit.HitFlyDistance = way.Magnitude();
        hit.HitFlyHeight = 4;
        return hit;
    }
    EnemyHitFlyComponent& Flight() { return Of<EnemyHitFlyComponent>(enemy); }
    FixedPosition& Place() { return Of<FixedPosition>(enemy); }

    const Entity enemy = Spawn(BattleTables::Walker, Spot);
};

TEST(EnemyHitFly, PushesAddUpToOneArc) {
    Catapult range;
    range.Strike(Fix(0.25), {range.Push({3, 0})});
    EXPECT_FALSE(range.Flight().IsFlying) << "too soon";
    range.Strike(1, {range.Push({3, 0}), range.Push({0, 4})});
    range.Pass<EnemyHitFlySystem>(1);
    EXPECT_EQ(range.Place().Position, Standing(range.Spot));
    EXPECT_EQ(range.Of<EnemyBuffComponentData>(range.enemy).HitFlyRate, Fix::Half);

    range.Pass<EnemyHitFlySystem>(Fix(1.5));
    EXPECT_NEAR(double(range.Place().Position.x), 21.5, 0.01);
    EXPECT_NEAR(double(range.Place().Position.y), 3, 0.01);
    EXPECT_TRUE(range.Place().Lock);
    range.Pass<EnemyHitFlySystem>(Fix(2.1));
    EXPECT_EQ(TileAt(range.PlaceOf(range.enemy)), (TileIndex{23, 24}));
    EXPECT_EQ(range.Place().Position.y, Fix::One);
    EXPECT_FALSE(range.Place().Lock || range.Flight().IsFlying);
}

TEST(EnemyHitFly, OneThatCannotBeThrownIsOnlyHurt) {
    Catapult range;
    range.Flight().Ignore = true;
    range.Strike(1, {range.Push({3, 0})});
    EXPECT_FALSE(range.Flight().IsFlying);
    EXPECT_EQ(range.HealthOf(range.enemy), 19);
    EXPECT_EQ(range.Of<EnemyBuffComponentData>(range.enemy).HitFlyRate, Fix::One);
}

TEST(EnemyHitFly, AFlightOfNoTimeEndsAndACorpseStaysDown) {
    Catapult range;
    range.Flight() = {.IsFlying = true, .BeginTime = 1, .Start = Standing(range.Spot), .End = Standing(range.Spot)};
    range.Pass<EnemyHitFlySystem>(1);
    EXPECT_FALSE(range.Flight().IsFlying);

    range.Strike(2, {range.Push({2, 0}, 100)});
    ASSERT_TRUE(range.Flight().IsFlying);
    range.Pass<EnemyHitFlySystem>(3);
    EXPECT_FALSE(range.Flight().IsFlying);
    EXPECT_TRUE(range.Place().Lock);
}

TEST(EnemyHitFly, EndsBeforeTreesAndDrownsInWater) {
    BattleField field;
    field.Ground({23, 20}) = field.Ground({24, 20}) = TileType::TREE;
    field.Ground({20, 24}) = TileType::WATER;
    Catapult woods(field);
    woods.Strike(1, {woods.Push({4, 0})});
    EXPECT_NEAR(double(woods.Flight().End.x), 20 + 4 * 8 / 14.0, 0.01);

    Catapult lake(field);
    const auto& counts = lake.Hear<ADD_KILL_COUNT>();
    lake.Run(11);
    lake.Strike(1, {lake.Push({0, 4})});
    for (int ticks = 0; ticks < 10 && lake.world.Exists(lake.enemy); ++ticks) lake.Run(1);
    EXPECT_FALSE(lake.world.Exists(lake.enemy));
    lake.Run(1);
    EXPECT_THAT(lake.Told<PLAY_EFFECT>(),
                ElementsAre(Field(&PlayEffectArg::key, "vfx_fall_into_water"), Field(&PlayEffectArg::key, "vfx_dust")));
    EXPECT_THAT(counts, testing::Each(Field(&AddKillCountArg::Count, 0)));
}

TEST(EnemyDeath, ACorpseLiesForASecondAndALargeEnemyStays) {
    HitRange range;
    const Entity small = range.Spawn(Tables::Runner, range.Spot), survivor = range.Spawn(Tables::Walker, range.Spot);
    const Entity large = range.spawner.GenerateLogicOnlyEnemyEntity({Standing(range.Spot), 1, 1, Tables::Runner});
    range.Strike(10, {range.Hit(10)});
    ASSERT_EQ(range.HealthOf(large), 0);
    for (const Fix now : {Fix(10.9), Fix(11)}) {
        range.Pass<EnemyDeadSystem>(now);
        range.world.DestroyWaiting();
        EXPECT_EQ(range.world.Exists(small), now < 11);
    }
    EXPECT_TRUE(range.world.Exists(survivor) && range.world.Exists(large));
    range.Run(1);
    EXPECT_THAT(range.Told<PLAY_EFFECT>(), testing::IsEmpty());
}

TEST(EnemyDeath, TheFirstOfAWaveIsToldToTheAnalytics) {
    HitRange range;
    range.Run(11);
    const auto reportOfDeathAt = [&](Vector2d place) {
        range.HealthOf(range.Spawn(Tables::Walker, place)) = 0;
        range.Run(2);
        const auto told = range.Told<TRACK_IN_GAME_EVENT>();
        return told.empty() ? "" : told[0].EventKey + told[0].Args;
    };
    EXPECT_EQ(reportOfDeathAt({-Fix::Half, 9}), "");
    EXPECT_EQ(reportOfDeathAt({Fix(7.5), Fix(9.5)}), R"(battle_start{"pos_x":7.5,"pos_y":9.5})");
    EXPECT_EQ(reportOfDeathAt({7, 9}), "");
    range.Need<EnemyModel>().SetCurrentEnemyGenerateId(0);
    EXPECT_NE(reportOfDeathAt({7, 9}), "");
}

}  // namespace enemy_flight_and_death_test
