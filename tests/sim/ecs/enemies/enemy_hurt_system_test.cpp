#include "sim/ecs/enemies/enemy_hurt_system.h"

#include <gmock/gmock.h>

#include "sim/commands/commands.h"
#include "sim/core/achievement_events.h"
#include "sim/core/resource_events.h"
#include "sim/ecs/enemies/hit_range.h"
#include "sim/math/random_helper.h"

namespace enemy_hurt_system_test {

using namespace WeaponAttackFlag;
using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;

struct EnemyHurtTest : testing::Test, HitRange {
    std::vector<int> TakeExplosions() {
        std::vector<int> ids;
        for (const WeaponSpawnCommand& command : hits.WeaponCommands) ids.push_back(command.ID);
        hits.WeaponCommands.Clear();
        return ids;
    }
    void Pay() {
        hurt.AfterAllUpdate();
        Need<Cues>().Publish();
    }
    int Lost() { return 1000 - HealthOf(dummy); }

    const Entity dummy = Spawn(BattleTables::Dummy, Spot);
};

TEST_F(EnemyHurtTest, AllHitsOfATickMeetTheEnemyAsItWasBefore) {
    WeaponAttackElement hit = Hit(10, Burn);
    hit.FullAtk = 20, hit.BurnAtk = 30, hit.PoisonAtk = 40;
    Strike(1, {hit, hit});
    EXPECT_EQ(Lost(), 40);
    hit.Flags = Poison;
    Strike(1, {hit, hit});
    EXPECT_EQ(Lost(), 100);
    Strike(1, {hit});
    EXPECT_EQ(Lost(), 140);
    hit.Atk = 0, hit.AtkPercent = Fix(0.0125);
    Strike(1, {hit});
    EXPECT_EQ(Lost(), 152);
}

TEST_F(EnemyHurtTest, AnAreaReachesToItsRimAndWhatHealsIsIgnored) {
    WeaponAttackElement rim = Hit(1), beyond = Hit(10);
    rim.Position = {Fix(17.5), 9, 20}, rim.Radius = Fix(2.5);
    beyond.Position.x += Fix(1.01);
    Of<EnemyAttackComponent>(dummy).Invincible = true;
    Strike(1, {rim, beyond, Hit(-5, Burn)});
    EXPECT_EQ(Lost(), 1);
    EXPECT_FALSE(Of<EnemyBurnState>(dummy).Enabled);
}

TEST_F(EnemyHurtTest, AWeaponHurtsOnceByItsFirstArea) {
    WeaponAttackElement core = Hit(10), ring = Hit(3), whirl = Hit(100, IgnoreUniqueTarget);
    core.WeaponEntity = ring.WeaponEntity = world.Create(1);
    whirl.WeaponEntity = world.Create(2);
    ring.Radius = 3;
    const Entity outer = Spawn(BattleTables::Walker, {22, 20});
    Strike(1, {core, ring, whirl});
    Strike(2, {core, ring, whirl});
    EXPECT_EQ(Lost(), 210);
    EXPECT_EQ(HealthOf(outer), 17);
    EXPECT_THAT(std::vector(hurt.WeaponHitSet.begin(), hurt.WeaponHitSet.end()),
                ElementsAre(core.WeaponEntity, whirl.WeaponEntity));
    hurt.ForgetTargetsOf(core.WeaponEntity);
    Strike(3, {core});
    EXPECT_EQ(Lost(), 220);
}

TEST_F(EnemyHurtTest, FirePoisonAndThornsHurtAlsoInTheAir) {
    Strike(1, {Hit(0, Burn | Poison)});
    Of<EnemyHitFlyComponent>(dummy).IsFlying = true;
    Strike(Fix(1.5), {Hit(100)});
    EXPECT_EQ(Lost(), 0);
    Strike(Fix(1.75));
    EXPECT_EQ(Lost(), 3);
    Of<EnemyAttackComponent>(dummy).Thorns = 10;
    Strike(Fix(2.25));
    EXPECT_EQ(Lost(), 15);
    Strike(5);
    EXPECT_EQ(Lost(), 17);
    EXPECT_FALSE(Of<EnemyBurnState>(dummy).Enabled);
    EXPECT_TRUE(Of<EnemyPoisonState>(dummy).Enabled);
}

TEST_F(EnemyHurtTest, PoisonSpreadsFromThoseWhoHadItBefore) {
    const Entity near = Spawn(BattleTables::Dummy, {Fix(21.5), 20}), atTheRim = Spawn(BattleTables::Dummy, {22, 20});
    const Entity inAnotherQuadrant = Spawn(BattleTables::Dummy, {Fix(18.5), 20});
    Strike(1, {Hit(1, Poison | PoisonExpandWhenHit)});
    EXPECT_FALSE(Of<EnemyPoisonState>(near).Enabled);
    Strike(2, {Hit(1, PoisonExpandWhenHit)});
    Strike(Fix(2.5), {Hit(1, PoisonExpandWhenHit)});
    EXPECT_TRUE(Of<EnemyPoisonState>(near).Enabled);
    EXPECT_EQ(Of<EnemyPoisonState>(near).ActiveTime, Fix(2));
    EXPECT_FALSE(Of<EnemyPoisonState>(atTheRim).Enabled);
    EXPECT_FALSE(Of<EnemyPoisonState>(inAnotherQuadrant).Enabled);
}

TEST_F(EnemyHurtTest, ExplosionsNeedTheirStateBeforeTheTick) {
    WeaponAttackElement hit =
        Hit(1, Burn | Poison | BurnExplosionWhenHit | BurnExplosionWhenKill | PoisonExplosionWhenKill);
    hit.ExplosionRate = 1;
    Strike(1, {hit});
    EXPECT_THAT(TakeExplosions(), IsEmpty());
    Strike(1, {hit});
    EXPECT_THAT(TakeExplosions(), ElementsAre(HitBurnBlast));
    Strike(1, {hit, Hit(1000)});
    EXPECT_EQ(hits.WeaponCommands[0].Info.Generation, 1);
    EXPECT_THAT(TakeExplosions(), ElementsAre(HitBurnBlast, OwnBlast, BurnBlast, PoisonBlast));
    Strike(2, {hit});
    EXPECT_THAT(TakeExplosions(), IsEmpty()) << "it dies once";
}

TEST_F(EnemyHurtTest, TheDrawOfAnExplosionCountsTheAreasThatMiss) {
    WeaponAttackElement miss = Hit(1), hit = Hit(1000);
    miss.Position.x += 3;
    const Fix first = RandomHelper::RandomFix01(20 + 20 + 1 + 1), second = RandomHelper::RandomFix01(20 + 20 + 1 + 2);
    hit.ExplosionRate = Mathd::Min(first, second);
    Strike(1, {Hit(-1), miss, hit});
    EXPECT_EQ(TakeExplosions().size(), size_t(second < first));
    Spawn(BattleTables::Dummy, Spot);
    Strike(1, {hit});
    EXPECT_EQ(TakeExplosions().size(), size_t(first < second));
}

TEST_F(EnemyHurtTest, AllWhoHitInTheKillingTickHaveKilled) {
    WeaponAttackElement arrow = Hit(1, Crit), stone = Hit(998);
    arrow.FromEntity = world.Create(1);
    stone.FromBuilding = {7003, 4}, stone.Generation = 1;
    const auto &kills = Hear<ON_BUILDING_KILL_ENEMY>(), &towerHits = Hear<ON_BUILDING_HURT_ENEMY>();
    Strike(1, {arrow});
    EXPECT_TRUE(hurt.SoldierKillEnemyList.Empty());
    Strike(2, {arrow, stone});
    EXPECT_EQ(hurt.SoldierHitEnemyList.Count(), 2);
    ASSERT_EQ(hurt.SoldierKillEnemyList.Count(), 1);
    EXPECT_TRUE(hurt.SoldierKillEnemyList[0].Crit);
    EXPECT_EQ(Of<EnemyAttackComponent>(dummy).DeadTime, Fix(2));
    EXPECT_EQ(Of<UnitAnimation>(dummy).clip, UnitClip::DIE);
    EXPECT_TRUE(Of<FixedPosition>(dummy).Lock);

    Pay();
    Pay();
    EXPECT_EQ(towerHits.size(), 1u);
    ASSERT_EQ(kills.size(), 1u);
    EXPECT_EQ(std::tuple(kills[0].BuildingId, kills[0].ConfigId, kills[0].Generation, kills[0].Damage),
              std::tuple(7003, 4, 1, 998));
}

TEST_F(EnemyHurtTest, ADeathByThornsPaysButIsNobodysKill) {
    const auto& counts = Hear<ADD_KILL_COUNT>();
    WeaponAttackElement arrow = Hit(1);
    arrow.FromEntity = world.Create(1);
    Of<EnemyAttackComponent>(dummy).Thorns = 999;
    Strike(1, {arrow});
    Pay();
    EXPECT_TRUE(hurt.SoldierKillEnemyList.Empty());
    EXPECT_THAT(counts, ElementsAre(Field(&AddKillCountArg::Count, 1)));
    EXPECT_THAT(Told<GENERATE_FLYING_RESOURCE_ON_POSITION>(),
                ElementsAre(Field(&GenerateFlyingResourceIconArg::position, Standing(Spot))));
}

TEST_F(EnemyHurtTest, TheDeadArePaidTogether) {
    const auto& counts = Hear<ADD_KILL_COUNT>();
    const auto& exp = Hear<ADD_EXP>();
    const auto& achievements = Hear<RECORD_ACHIEVEMENT_PROGRESS>();
    for (const int id : {BattleTables::Walker, BattleTables::Runner, BattleTables::Walker, BattleTables::Brute})
        Of<EnemyBuffComponentData>(Spawn(id, Spot)).ExpRate = Fix(1.5);
    Strike(1, {Hit(500, Crit)});
    Pay();
    ASSERT_EQ(achievements.size(), 1u);
    EXPECT_EQ(std::tuple(achievements[0].key, achievements[0].target, achievements[0].amount),
              std::tuple("enemy_kill", "bandit", 2));
    EXPECT_THAT(Told<SHOW_CRIT>(), ElementsAre(WeaponCritInfo{500, Spot}));
    Pay();
    EXPECT_THAT(counts, ElementsAre(Field(&AddKillCountArg::Count, 3), Field(&AddKillCountArg::Count, 0)))
        << "one that turns into another is not counted";
    EXPECT_THAT(exp, ElementsAre(Field(&AddExpArg::exp, Fix(4.5))));
}

TEST_F(EnemyHurtTest, ALessonBringsNoAchievement) {
    Need<LessonRules>().inLesson = true;
    const auto& achievements = Hear<RECORD_ACHIEVEMENT_PROGRESS>();
    Spawn(BattleTables::Walker, Spot);
    Strike(1, {Hit(500)});
    Pay();
    EXPECT_THAT(achievements, IsEmpty());
}

TEST(EnemyHurt, OneOfTheFinalWavesOfAVersusMatchIsPaidOnce) {
    DrillTables tables = HitRange::RangeTables();
    tables.Set<EnemyGenerateConfig>({{.mode = "battle", .time = 600}});
    tables.Change<Parameters>([](Parameters& rules) {
        rules.BATTLE_FINAL_ENEMY_ID = BattleTables::Walker;
        rules.BATTLE_FINAL_ENEMY_WAVE_COUNT = 1;
    });
    SharedBattleField versus;
    versus.mode = GameMode::Battle;
    DrillGround ground(std::move(tables), versus);
    auto& commands = ground.Need<Commands>();
    if (!commands.IsHandled(BuildingAdded::Id)) commands.Handle<BuildingAdded>([](const BuildingAdded&) {});
    const auto& exp = ground.Hear<ADD_EXP>();

    const Entity enemy = ground.Spawn(BattleTables::Dummy + 1, HitRange::Spot);  // The enemy of the final wave.
    ground.Of<EnemyAttackComponent>(enemy).Thorns = 500;
    ground.Run(4);
    EXPECT_THAT(exp, ElementsAre(Field(&AddExpArg::exp, Fix::One)));
}

TEST(EnemyHurt, IsTheSameWithAnyNumberOfWorkers) {
    const auto hashOf = [](int workers) {
        HitRange range(BattleField(), workers);
        for (int i = 0; i < 2000; ++i) range.Spawn(i % 3, Vector2d(100 + i % 50, 100 + i / 50) * Fix(0.125));
        for (int tick = 1; tick < 6; ++tick) {
            std::vector<WeaponAttackElement> areas;
            for (int i = 0; i < 12; ++i) {
                WeaponAttackElement& hit = areas.emplace_back(range.Hit(3, (i * 37 + tick) % 256));
                hit.WeaponEntity = range.world.Create(i);
                hit.Position = Standing({13 + i % 6, 13 + tick});
                hit.Radius = 2, hit.ExplosionRate = Fix(0.25), hit.FromBuilding.Index = i;
            }
            range.Strike(tick, areas);
        }
        EXPECT_GT(range.hits.WeaponCommands.Count(), 100);
        return range.Hash().FullValue();
    };
    EXPECT_EQ(hashOf(1), hashOf(4));
}

}  // namespace enemy_hurt_system_test
