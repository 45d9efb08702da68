#include "sim/units/enemies/mono_enemies.h"

#include <gmock/gmock.h>

#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/base/weapon_components.h"
#include "sim/units/enemies/mono_enemy_variants.h"
#include "sim/units/enemies/wave_battle.h"

namespace mono_enemies_test {

using testing::ElementsAre;
using testing::IsEmpty;
using Variant = MonoEnemyVariant;

constexpr int Blow = WaveTables::Stone;
constexpr Vector2d Afield = {10, 10}, AtTheHall = {28, 30};

// The giant strikes for 10 damage after a quarter of a second.
WaveTables Tables(Variant variant, std::string arguments = "", std::function<void(MonoEnemyConfig&)> change = {}) {
    WaveTables tables;
    tables.Unlock("boss_skill");
    tables.Set<Parameters>({{.MONO_ENEMY_GENERAL_WEAPON_KEY = "stone"}});
    tables.Change<WeaponConfig>([](WeaponConfig& weapon) {
        weapon.target = TargetType::Soldier;
        if (weapon.id == Blow) weapon.motion_type = MotionType::UP_DOWN, weapon.weapon_distance = 1;
    });
    tables.Change<MonoEnemyConfig>([&](MonoEnemyConfig& row) {
        row.need_search = true;
        if (row.id != WaveTables::Giant) return;
        row.variant = variant;
        row.custom_args = arguments;
        row.atk = 10;
        row.atk_before = row.skill_before = row.skill_after = Fix(0.25);
        row.atk_after = Fix(1.75);
        row.atk_radius = 2;
        row.damage_radius = 1;
        row.skill_cd = 100;
        row.dying_time = 1;
        row.show_alert = true;
        if (change) change(row);
    });
    return tables;
}

struct BossBattle : WaveBattle {
    using WaveBattle::WaveBattle;

    MonoEnemyBase& Giant(Vector2d place, MonoEnemyBirth birth = {}) {
        birth.Position = Standing(place);
        return *large.Spawn(*waves.GetBossConfig(), birth);
    }
    int HallDamage() { return 100 - At({0, 0}).health; }
    int CountOf(int enemyId) {
        return int(std::ranges::count(SmallEnemies(), enemyId,
                                      [this](Entity enemy) { return Of<EnemyAttackComponent>(enemy).EnemyConfigId; }));
    }
};

TEST(MonoEnemy, StandsToStrikeRepeatsItsBlowAndPaysForIt) {
    BossBattle battle(Tables(Variant::Plain, "", [](MonoEnemyConfig& row) { row.repeat_count = 2; }));
    MonoEnemyBase& giant = battle.Giant(AtTheHall);
    battle.Tick(3);
    EXPECT_TRUE(battle.Of<FixedPosition>(giant.Body()).Lock);
    EXPECT_THAT(battle.All<WeaponDataComponent>(), IsEmpty());
    battle.Tick(18);
    EXPECT_EQ(battle.HallDamage(), 30);
    EXPECT_EQ(giant.Health(), 1000);
    battle.Tick(4);
    EXPECT_EQ(giant.Health(), 990);
    EXPECT_EQ(giant.State(), BossStateType::Skill);
    battle.Tick(25);
    EXPECT_EQ(battle.HallDamage(), 60) << "the second attack is like the first";
}

TEST(MonoEnemy, WaitsInTheFogAndCastsAtOnceWhenItIsOut) {
    BossBattle battle(Tables(Variant::Plain));
    const auto& entrances = battle.Hear<ON_BOSS_APPEARS>();
    auto& land = battle.Need<MapGrid>();
    MonoEnemyBase& giant = battle.Giant(Afield);
    land.state[TileAt(Afield)] = TileState::Hidden;
    battle.Tick(5);
    EXPECT_EQ(giant.State(), BossStateType::Walking);
    EXPECT_THAT(entrances, IsEmpty());
    land.state[TileAt(Afield)] = TileState::Unlocked;
    battle.Tick();
    EXPECT_EQ(giant.State(), BossStateType::Skill);
    battle.Tick(10);
    EXPECT_EQ(giant.State(), BossStateType::Walking);
    EXPECT_FALSE(battle.Of<FixedPosition>(giant.Body()).Lock);
    EXPECT_EQ(entrances.size(), 1u);
}

TEST(MonoEnemy, DiesInTheMiddleOfItsAttackOrWithoutItsBody) {
    BossBattle battle(Tables(Variant::Plain));
    MonoEnemyBase &striking = battle.Giant(AtTheHall), &bodiless = battle.Giant(Afield);
    battle.Tick(2);
    striking.SetHealth(-5);
    battle.world.Destroy(bodiless.Body());
    battle.Tick(11);
    EXPECT_EQ(striking.State(), BossStateType::Dying);
    battle.Tick();
    EXPECT_THAT(battle.large.All(), IsEmpty());
    EXPECT_THAT(battle.All<MonoEnemyComponent>(), IsEmpty());
    EXPECT_EQ(battle.HallDamage(), 0);
}

TEST(MonoEnemy, IsTheSameAfterTenLoads) {
    const WaveTables tables = Tables(Variant::Plain);
    BossBattle battle(tables);
    MonoEnemyBase& giant = battle.Giant({Fix(41.2345), Fix(12.3456)}, {.WaveId = 3, .BossId = 2, .MapIndex = 1});
    giant.SetHealth(321);
    RunSave save = battle.Save();
    for (int load = 0; load < 10; ++load) save = BossBattle(tables, BattleField(), save).Save();
    BossBattle resumed(tables, BattleField(), save);
    ASSERT_EQ(resumed.large.All().size(), 1u);
    EXPECT_EQ(WriteJson(resumed.large.All()[0]->ToDao()), WriteJson(giant.ToDao()));
}

TEST(MonoEnemyVariants, AHorseConvertsThoseAroundIt) {
    const struct {
        const char* arguments;
        bool hasSkill;
        int converted;
    } cases[] = {{"3|2|1000|1", true, 2}, {"3|2|0|1", true, 0}, {"3|2|1000|1", false, 0}, {"3|77|1000", true, 0}};
    for (const auto& expected : cases) {
        WaveTables tables = Tables(Variant::BossHorse, expected.arguments);
        if (!expected.hasSkill) tables.Unlock("");
        BossBattle battle(tables);
        battle.Giant(Afield, {.WaveId = 5});
        for (const Vector2d place : {Vector2d(13, 10), Vector2d(8, 12), Vector2d(13, 11)})
            battle.Spawn(WaveTables::Dummy, place);
        battle.Spawn(WaveTables::OgreBody, {9, 10});
        battle.Tick(6);
        EXPECT_EQ(battle.CountOf(WaveTables::Brute), expected.converted) << expected.arguments;
        EXPECT_EQ(battle.SmallEnemies().size(), 4u);
        EXPECT_EQ(battle.Of<EnemyWaveComponent>(battle.SmallEnemies().back()).WaveId, expected.converted ? 5 : -1);
    }
}

TEST(MonoEnemyVariants, AHorseChangesOnlyTheKindOfOneThatIsHidden) {
    BossBattle battle(Tables(Variant::BossHorse, "3|2|1000|1"));
    battle.Giant(Afield, {.WaveId = 5});
    const Entity small = battle.spawner.SpawnEnemyById(
        {.EnemyId = WaveTables::Dummy, .WaveId = 7, .Position = {13, 1, 10}, .Direct = true, .Invincible = true});
    for (int tick = 0; tick < 6 && battle.world.Exists(small); ++tick) {
        battle.world.Get<EnemyHideComponentData>(small).Hidden = true;  // Each tick reveals it.
        battle.Tick();
    }
    ASSERT_EQ(battle.CountOf(WaveTables::Brute), 1);
    const Entity converted = battle.SmallEnemies().back();
    EXPECT_EQ(battle.Of<EnemyWaveComponent>(converted).WaveId, 7);
    EXPECT_TRUE(battle.Of<EnemyAttackComponent>(converted).Invincible);
}

TEST(MonoEnemyVariants, AHorseStrikesShortAtWhatIsTooClose) {
    for (const auto& [reach, lands] : {std::pair(3, 31), {5, 29}}) {
        WaveTables tables = Tables(Variant::BossHorse, "0||0|1");
        tables.Change<MonoEnemyConfig>([&](MonoEnemyConfig& row) { row.atk_radius = reach; });
        BossBattle battle(tables);
        battle.Giant({28, Fix(30.5)});
        battle.Tick(4);
        const Vector3d end = battle.Of<WeaponDataComponent>(battle.All<WeaponDataComponent>().at(0)).End;
        EXPECT_NEAR(double(end.x), lands, 0.01);
    }
}

TEST(MonoEnemyVariants, ASnowMaidenComesWithHerPartnerAndSharesHisHealth) {
    BossBattle battle(Tables(Variant::BossSnowMaiden, "ogre|vfx_frost"));
    const auto& lines = battle.Hear<SHOW_BOSS_SKILL_LINE>();
    MonoEnemyBase &maiden = battle.Giant(Afield), &widow = battle.Giant({10, 20}, {.BossId = 2});
    battle.Giant({20, 10}, {.BossId = 1});
    MonoEnemyBase& partner = *battle.large.Search("ogre", 0, 1);
    for (MonoEnemyBase* enemy : {&maiden, &widow}) enemy->SetHealth(300);
    partner.SetHealth(321);  // The partner has 321 of 400 points, so the maiden gets 803 of her 1000.
    battle.Tick(6);
    EXPECT_EQ(battle.All<MonoEnemyComponent>().size(), 3u);
    EXPECT_THAT((std::array{maiden.Health(), partner.Health(), widow.Health()}), ElementsAre(803, 321, 300));
    EXPECT_EQ(lines.size(), 1u);
}

TEST(MonoEnemyVariants, ARepeatingWeaponTakesThePlaceOfTheBlow) {
    BossBattle battle(Tables(Variant::WithRepeatingWeapon, "1", [](MonoEnemyConfig& row) {
        row.atk = -1;
        row.repeat_count = 2;
    }));
    const MonoEnemyBase& giant = battle.Giant(AtTheHall);
    battle.Tick(3);
    for (const double ammo : {0.5, 1.0, 1.5}) {
        battle.Tick();
        EXPECT_EQ(giant.Pose().ammoStatus, Fix(ammo));
    }
    battle.Tick(19);
    EXPECT_EQ(giant.Pose().ammoStatus, 0);
    EXPECT_EQ(battle.HallDamage(), 3 * 4);
}

TEST(MonoEnemyVariants, OneShowsItsBlowAndOneIsGoneAfterIt) {
    BossBattle showing(Tables(Variant::WithAttackEndVfx, "vfx_dust")), dying(Tables(Variant::DeadAfterAttack));
    const auto& effects = showing.Hear<PLAY_EFFECT>();
    for (BossBattle* battle : {&showing, &dying}) {
        battle->Giant(AtTheHall);
        battle->Tick(22);
        EXPECT_EQ(battle->HallDamage(), 10);
    }
    EXPECT_EQ(std::pair(effects.at(0).key, effects.at(0).scale), std::pair(std::string_view("vfx_dust"), Fix(2)));
    EXPECT_THAT(dying.All<MonoEnemyComponent>(), IsEmpty());
}

TEST(MonoEnemyVariants, AnInvincibleOneLeavesWithTheLastOfTheOthersAndNotWithALoad) {
    const WaveTables tables = Tables(Variant::DeadWhenOthersAllKilled);
    BossBattle battle(tables);
    const Entity body = battle.Giant(AtTheHall, {.Invincible = true}).Body();
    battle.Spawn(WaveTables::Dummy, Afield);
    battle.Tick(5);
    EXPECT_FALSE(battle.Of<FixedPosition>(body).Lock);

    BossBattle resumed(tables, BattleField(), battle.Save());
    resumed.Tick(5);
    EXPECT_EQ(resumed.large.All().size(), 1u);
    resumed.RemoveSmallEnemies();
    resumed.Tick(2);
    EXPECT_THAT(resumed.large.All(), IsEmpty());
}

}  // namespace mono_enemies_test
