/*
 * Tests the attacks that a soldier's buffs make by themselves: weapons launched at intervals and
 * hits from trampling. Enlist creates a bare soldier from components, and Run moves him, drives
 * the one system tick by tick and notes the ticks on which something new appeared. The match
 * itself does not tick, so weapons and hits pile up and can be counted by difference.
 */
#include "sim/ecs/weapons/shooting_range.h"
#include "sim/ecs/weapons/soldier_buff_attack_system.h"

namespace soldier_buff_attack_test {

// The ids of the buffs, which are the positions of their rows in `range` below.
enum { AtEnemy, AtSelf, Trample };

// Runs only the SoldierBuffAttackSystem, with a soldier who does nothing by himself.
struct SoldierBuffAttackTest : testing::Test {
    void Enlist(const std::vector<int>& buffIds) {
        // The same id may be given twice. Each mention becomes an element of its own and acts
        // separately.
        GameBuffComponent buffs = {.Buffs = range.Buffs(buffIds)};
        for (const int id : buffIds) buffs.Elements.push_back({.Value = id});
        soldier = range.world.Create(SoldierComponentData{.Health = 30, .Config = &row},
                                     SoldierCardComponentData{.AllUnitCount = 6}, FixedPosition{Home}, buffs,
                                     LastTramplePositionComponent{Home});
    }

    // Returns the tick of each launched weapon and of each trampling hit.
    std::vector<int> Run(int count, Fix step = 0) {
        std::vector<int> ticks;
        while (count-- > 0) {
            const size_t before = range.Weapons().size() + range.HitsOnEnemies().size();
            // The soldier moves before the system runs, so a step counts in its own tick.
            range.world.Get<FixedPosition>(soldier).Position.x += step;
            attacks.OnFixedUpdate(Fix::PointOne * ++tick, Fix::PointOne);
            attacks.AfterAllUpdate();
            // Adds the tick once for each new weapon or hit, so two in one tick give 12, 12.
            ticks.insert(ticks.end(), range.Weapons().size() + range.HitsOnEnemies().size() - before, tick);
        }
        return ticks;
    }

    static constexpr Vector3d Home = {12, 1, 7};
    // The soldier's component points to this row. It is declared before `range` and therefore
    // outlives the world.
    const SoldierConfig row = {.health = 50};
    ShootingRange range{{WeaponConfig()},
                        {{"new_weapon_interval", "all,0,2,0"},
                         {"new_weapon_interval", "all,0,2,1"},
                         {"trample_damage", "all,0.25,1.5"}}};
    SoldierBuffAttackSystem& attacks = range.Need<SoldierBuffAttackSystem>();
    Entity soldier;
    // Goes on counting across several calls of Run, so time never jumps back.
    int tick = 0;
};

TEST_F(SoldierBuffAttackTest, AWeaponComesWheneverItsIntervalIsOver) {
    Enlist({Trample, AtSelf});
    // At 0.1 seconds a tick, the interval of 2 is over on the 21st tick, and counting starts again
    // from there. The trample buff adds nothing, as the soldier stands still.
    EXPECT_THAT(Run(65), testing::ElementsAre(21, 42, 63));
    const Entity weapon = range.Weapons().back();
    EXPECT_EQ(range.Data(weapon).End, Home);
    EXPECT_EQ(range.Data(weapon).Generation, 1);
    const auto& source = range.world.Get<WeaponSourceComponent>(weapon);
    EXPECT_EQ(source.FromEntity, soldier);
    EXPECT_THAT((std::vector{source.CurrentHealth, source.MaxHealth, source.AllUnitCount}),
                testing::ElementsAre(30, 50, 6));

    // A soldier with a time of death launches nothing more.
    range.world.Get<SoldierComponentData>(soldier).DeadTime = 6;
    EXPECT_THAT(Run(65), testing::IsEmpty());
}

TEST_F(SoldierBuffAttackTest, OneForEnemiesWaitsUntilThereIsOne) {
    Enlist({AtEnemy});
    EXPECT_THAT(Run(30), testing::IsEmpty());
    range.world.Get<SoldierComponentData>(soldier).ClosestPoint = {15, 9};
    // The interval had run out long before, so the weapon comes on the first tick with an enemy,
    // 31. The next follows 21 ticks later.
    EXPECT_THAT(Run(30), testing::ElementsAre(31, 52));
    EXPECT_EQ(range.Data(range.Weapons().back()).Start, Vector3d(15, 1, 9));
}

TEST_F(SoldierBuffAttackTest, EachBuffTramplesAfterEachTileWalked) {
    Enlist({Trample, Trample});
    EXPECT_THAT(Run(10), testing::IsEmpty());
    // Steps of 0.6 make 1.2 tiles on ticks 12 and 14, and each of the two buffs hits. The last hit
    // lies 4 * 0.6 = 2.4 from home.
    EXPECT_THAT(Run(5, Fix(0.6)), testing::ElementsAre(12, 12, 14, 14));
    const WeaponAttackElement hit = range.HitsOnEnemies().back();
    EXPECT_THAT(hit.Position, LiesAt(Home + Vector3d(Fix(2.4), 0, 0)));
    EXPECT_EQ(hit.AtkPercent, Fix(0.25));
    EXPECT_EQ(hit.Radius, Fix(1.5));
    EXPECT_EQ(hit.FromEntity, soldier);
}

}  // namespace soldier_buff_attack_test
