#include "sim/building/building_health_controller.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_attack_system.h"

#include <gmock/gmock.h>

#include "engine/ecs/query.h"
#include "sim/building/small_town.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/weapon_components.h"

namespace building_health_test {

using enum BuildingStateType;
using Tables = SmallTownTables;

enum {
    HalfDamage,
    LessDamage,
    Thorns,
    MoreHealth,
    Rebirth,
    LuckyRebirth,
    Healing,
    HealWhenHit,
    WeaponsWhenHit,
    WeaponWhenKill
};

Tables TablesWithBuffs() {
    Tables tables;
    std::vector<GameBuffConfig> buffs = {
        {.id = HalfDamage, .buff_key = "reduce_damage_rate", .param = "tower,0.5"},
        {.id = LessDamage, .buff_key = "reduce_damage_value", .param = "tower,3"},
        {.id = Thorns, .buff_key = "back_fire_damage_rate", .param = "tower,0.01"},
        {.id = MoreHealth, .buff_key = "max_hp_rate", .param = "tower,0.5"},
        {.id = Rebirth, .buff_key = "building_auto_reborn", .param = "tower"},
        {.id = LuckyRebirth, .buff_key = "reborn_rate", .param = "tower,1"},
        {.id = Healing, .buff_key = "recover_hp_value", .param = "tower,5"},
        {.id = HealWhenHit, .buff_key = "recover_value_when_hit", .param = "tower,7"},
        {.id = WeaponsWhenHit, .buff_key = "new_weapon_when_hit", .param = "tower,4,3,2"},
        {.id = WeaponWhenKill, .buff_key = "new_weapon_when_kill", .param = "tower,5,1,10"},
    };
    for (GameBuffConfig& buff : buffs) buff.OnAfterDeserialize();
    tables.Set(std::move(buffs));
    tables.Set<WeaponConfig>({{0, "a"}, {1, "b"}, {2, "c"}, {3, "d"}, {4, "when_hit"}, {5, "when_kill"}});
    return tables;
}

struct BuildingHealthTest : testing::Test {
    void Hit(TileIndex offset, int damage, Entity enemy = {}) {
        const int building = MapAlgorithms::GetTileIdByIndex(town.Tile(offset));
        town.Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(building, {enemy, damage});
    }
    void AddBuff(int id) { town.Need<GameBuffController>().AddBuff(id); }

    SmallTown town{TablesWithBuffs()};
};

TEST_F(BuildingHealthTest, HurtBuildingsAreRepairedOneAfterTheOther) {
    const BuildingDao& house = town.Put(Tables::House, {4, 0});
    const BuildingDao& farm = town.Put(Tables::Farm, {-6, 0});
    Hit({4, 0}, 10);
    Hit({-6, 0}, 200);
    town.Run(1);
    EXPECT_EQ(house.health, 90);
    EXPECT_TRUE(farm.damaged);
    EXPECT_FALSE(farm.working);
    town.Run(10);  // Each tick repairs half a point, rounded up to one.
    EXPECT_EQ(house.health, 100);
    EXPECT_EQ(farm.health, 0);

    town.Run(100);
    EXPECT_FALSE(farm.damaged);
    EXPECT_TRUE(farm.working);
}

TEST_F(BuildingHealthTest, ARuinLosesWhatWasMended) {
    BuildingDao& house = town.Put(Tables::House, {4, 0});
    town.Need<BuildingLife>().Ruin(house);
    house.health = 40;
    Hit({4, 0}, 10);
    town.Run(1);
    EXPECT_EQ(house.health, 30);
    Hit({4, 0}, 50);
    town.Run(1);
    EXPECT_EQ(house.health, 0);
}

TEST_F(BuildingHealthTest, SitesAndRebuildingsAreLost) {
    town.Build(Tables::House, {4, 0});
    Hit({4, 0}, 1);
    town.Run(1);
    EXPECT_FALSE(town.Find({4, 0}));
    EXPECT_EQ(town.Left("wood"), 100) << "nobody had begun";

    BuildingDao& farm = town.Put(Tables::Farm, {-6, 0});
    town.Need<BuildingLife>().Ruin(farm);
    town.Order(RepairBuildingList{.indexList = {farm.index}});
    town.Run(5);
    ASSERT_EQ(farm.building_state, REBUILDING);
    Hit({-6, 0}, 1);
    town.Run(1);
    EXPECT_EQ(farm.building_state, BUILD_FINISHED);
    EXPECT_TRUE(farm.damaged);
    EXPECT_EQ(town.Need<BuildingController>().GetIdleWorkerCount(0), 2);
}

TEST_F(BuildingHealthTest, TheMatchIsLostWithTheHeadquartersAndOnlyOnce) {
    Owner listener;
    int losses = 0;
    town.Need<EventBus>().Listen<ON_GAME_OVER>(listener, [&](const GameOverArg& end) { losses += !end.win; });
    town.Need<BuildingLife>().Ruin(town.At({0, 0}));
    town.Order(RepairBuildingList{.indexList = {town.Tile({0, 0})}});
    town.Run(5);
    Hit({0, 0}, 500);
    Hit({0, 0}, 500);
    town.Run(1);
    EXPECT_EQ(losses, 0) << "it lay in ruins already";

    town.Run(100);
    ASSERT_FALSE(town.At({0, 0}).damaged);
    Hit({0, 0}, 500);
    Hit({0, 0}, 500);
    town.Run(100);
    EXPECT_EQ(losses, 1);
    EXPECT_TRUE(town.At({0, 0}).damaged) << "nobody repairs any more";
}

TEST_F(BuildingHealthTest, BuffsProtectTowersOnly) {
    AddBuff(HalfDamage);
    const BuildingDao& tower = town.Put(Tables::Tower, {4, 0});
    const BuildingDao& house = town.Put(Tables::House, {-4, 0});
    AddBuff(LessDamage);
    AddBuff(Thorns);
    const Entity enemy = town.Need<World>().Create(EnemyAttackComponent{.Health = 30});
    Hit({4, 0}, 10, enemy);
    Hit({4, 0}, 6);
    Hit({-4, 0}, 10, enemy);
    town.Run(1);
    EXPECT_EQ(tower.health, 98);
    EXPECT_EQ(house.health, 90);
    EXPECT_EQ(town.Need<World>().Get<EnemyAttackComponent>(enemy).Thorns, 1);
}

TEST_F(BuildingHealthTest, ANewLevelNeedsNoRepairAndHasTheBuffsOfItsOwnKey) {
    AddBuff(HalfDamage);
    BuildingDao& tower = town.Put(Tables::Tower, {4, 0});
    Hit({4, 0}, 50);
    town.Run(1);
    ASSERT_TRUE(town.buildings.IsBuildingRepairing(tower.index));
    town.buildings.ChangeConfig(tower, town.Config(Tables::Well));
    EXPECT_FALSE(town.buildings.IsBuildingRepairing(tower.index));
    EXPECT_EQ(tower.buffs.ReduceDamageRate(), Fix::Zero) << "as it would be after a load";
}

TEST_F(BuildingHealthTest, BuffsHealTowers) {
    BuildingDao& tower = town.Put(Tables::Tower, {4, 0});
    tower.health = 40;
    AddBuff(MoreHealth);
    EXPECT_EQ(tower.health, 60);
    EXPECT_EQ(tower.MaxHealth(), 150);
    AddBuff(Healing);
    town.Run(22);  // Healing happens once a second.
    EXPECT_EQ(tower.health, 70);

    AddBuff(Rebirth);
    town.Need<BuildingLife>().Ruin(tower);
    town.Run(48);
    EXPECT_TRUE(tower.damaged);
    town.Run(5);
    EXPECT_FALSE(tower.damaged);

    AddBuff(LuckyRebirth);  // The chance of a rebirth is at most 80 %, even with this buff.
    Hit({4, 0}, 500);
    town.Run(1);
    EXPECT_EQ(tower.health, 150);
}

TEST_F(BuildingHealthTest, TowersAreRewardedForTheirHits) {
    BuildingDao& tower = town.Put(Tables::Tower, {4, 0});
    tower.health = 50;
    for (const int buff : {HealWhenHit, WeaponsWhenHit, WeaponWhenKill}) AddBuff(buff);
    const auto weapons = [&] {
        std::vector<int> ids;
        Query<const WeaponDataComponent, const WeaponSourceComponent>(town.Need<World>())
            .ForEach([&](const WeaponDataComponent& weapon, const WeaponSourceComponent& source) {
                ids.push_back(weapon.ConfigId);
                EXPECT_LE(Vector3d::Distance(weapon.Start, weapon.End), Fix(2.01));
                EXPECT_EQ(weapon.Buffs->Rows().size(), 3u);
                EXPECT_EQ(weapon.Generation, 1);
                EXPECT_EQ(source.Building.ConfigId, Tables::Tower);
            });
        return ids;
    };
    town.Run(110);
    BuildingHurtEnemyInfo hit = {.BuildingId = MapAlgorithms::GetTileIdByIndex(tower.index), .Position = {9, 1, 9}};
    town.Need<EventBus>().Dispatch<ON_BUILDING_HURT_ENEMY>(hit);
    town.Need<EventBus>().Dispatch<ON_BUILDING_KILL_ENEMY>(hit);
    town.Need<EventBus>().Dispatch<ON_BUILDING_KILL_ENEMY>(hit);  // The second kill comes too soon for another weapon.
    EXPECT_THAT(weapons(), testing::ElementsAre(4, 4, 4, 5));
    hit.Generation = 1;
    town.Need<EventBus>().Dispatch<ON_BUILDING_HURT_ENEMY>(hit);
    EXPECT_EQ(weapons().size(), 4u);
    EXPECT_EQ(tower.health, 64);
}

TEST(BuildingHealth, AContinuedTownGrowsAsStrongAsItsNewCards) {
    Tables stronger;
    for (BuildingConfig& building : stronger.buildings) building.health_max = 150;
    for (const int damage : {0, 10}) {
        SmallTown town;
        town.Put(Tables::House, {4, 0});
        town.Put(Tables::Farm, {-6, 0});
        town.Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(MapAlgorithms::GetTileIdByIndex(town.Tile({-6, 0})),
                                                                  {{}, damage});
        town.Run(1);
        SmallTown continued(stronger, {}, town.Save());
        continued.Run(300);
        EXPECT_EQ(continued.At({-6, 0}).health, 150) << damage;
        EXPECT_EQ(continued.At({4, 0}).health, damage == 0 ? 150 : 100) << "a saved queue of repairs stays as it is";
    }
}

}  // namespace building_health_test
