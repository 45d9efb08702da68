#include "sim/units/towers/weapons_launcher.h"

#include <optional>

#include "sim/core/resource_events.h"
#include "sim/ecs/base/building_blows.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/ecs/weapons/shooting_range.h"
#include "sim/math/random_helper.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/towers/tower_launchers.h"

namespace weapons_launcher_test {

using testing::ElementsAre;
using testing::IsEmpty;

enum { Bolt, Extra };

// A tower with a reach of 6. Its weapons arrive at once and stay, so that they can be counted.
struct WeaponsLauncherTest : testing::Test {
    static constexpr TileIndex Place = {8, 0};
    static constexpr Vector3d Middle = {Fix(38.5), 1, Fix(30.5)};

    void Load(const BuffTexts& buffs = {}, RunSave save = {}) {
        BattleTables tables;
        BuildingWeaponConfig second = row;
        second.key = "tower_lv2";
        second.weapon_key = "1";
        second.atk_radius = 9;
        tables.Set<BuildingWeaponConfig>({row, second});
        tables.Change<DefenceTowerConfig>([](DefenceTowerConfig& tower) { tower.count_list = {1, 1}; });
        const WeaponConfig weapon = {.atk_0 = 1,
                                     .atk_radius_0 = 1,
                                     .motion_type = MotionType::ARRIVE_IMME,
                                     .weapon_distance = 4,
                                     .destroy_delay = 1000};
        range.emplace(std::vector{weapon, weapon}, buffs, tables, std::move(save));
        tick = 0;
    }
    BuildingDao& Build(const BuffTexts& buffs = {}) {
        Load(buffs);
        for (int id = 0; id < int(buffs.size()); ++id) range->Need<GameBuffController>().AddBuff(id);
        return range->Put(BattleTables::Tower, Place);
    }
    Entity EnemyAt(Fix distance) { return range->Spawn(BattleTables::Dummy, {Middle.x + distance, Middle.z}); }

    // Returns the tick of each shot with that weapon. In tick 1 a tower only starts its search.
    std::vector<int> Run(int count, int weaponId = Bolt) {
        std::vector<int> ticks;
        while (count-- > 0) {
            const size_t before = range->Weapons().size();
            range->Run(1);
            ++tick;
            const std::vector<Entity> weapons = range->Weapons();
            for (size_t place = before; place < weapons.size(); ++place) {
                if (range->Data(weapons[place]).ConfigId == weaponId) ticks.push_back(tick);
            }
        }
        return ticks;
    }
    const WeaponDataComponent& LastShot() { return range->Data(range->Weapons().back()); }
    const WeaponsLauncher* Launcher() { return range->Need<TowerLaunchers>().Find(range->Tile(Place)); }

    BuildingWeaponConfig row = {.key = "tower_lv1", .weapon_key = "0", .atk_duration = Fix(0.95), .atk_radius = 6};
    std::optional<ShootingRange> range;
    int tick = 0;
};

TEST_F(WeaponsLauncherTest, FiresOneWeaponATickAtTheClosestEnemyAndThenRests) {
    row.weapons_count = 2;
    Build({{"add_weapon_count", "tower,1"}});
    const Entity far = EnemyAt(5), near = EnemyAt(3);
    EXPECT_THAT(Run(15), ElementsAre(2, 3, 4, 12, 13, 14));
    EXPECT_EQ(LastShot().Start, Middle + Vector3d(0, 2, 0));
    EXPECT_EQ(range->HealthOf(near), 994);
    EXPECT_EQ(range->HealthOf(far), 1000);
    EXPECT_EQ(Launcher()->Animation().clip, "attack");

    range->world.Destroy(far);
    range->world.Destroy(near);
    EXPECT_THAT(Run(20), IsEmpty());
    EXPECT_EQ(Launcher()->Animation().clip, "idle");
}

TEST_F(WeaponsLauncherTest, AimsBeforeEachAttack) {
    row.targeting_time = Fix(0.45);
    Build();
    EnemyAt(3);
    EXPECT_THAT(Run(2), IsEmpty());
    EXPECT_EQ(Launcher()->Aim().value().position, Middle + Vector3d(3, 0, 0));
    EXPECT_FALSE(Launcher()->AimingBar(0));
    EXPECT_THAT(Run(25), ElementsAre(7, 22));
}

TEST_F(WeaponsLauncherTest, SpeedShortensTheAttack) {
    const struct {
        Fix speed;
        BuffTexts buffs;
        int health;
        double duration;
    } Cases[] = {
        {2, {}, 100, 0.475},
        {2, {{"atk_speed", "all,1.5"}}, 100, 0.19},
        {1, {{"low_hp_high_atk_speed", "all,1"}}, 100, 0.95},
        {1, {{"low_hp_high_atk_speed", "all,1"}}, 50, 0.95 / 1.5},
        {1, {{"atk_speed", "all,-1"}}, 100, 0},
    };
    for (const auto& [speed, buffs, health, duration] : Cases) {
        row.atk_speed = speed;
        Build(buffs).health = health;
        EnemyAt(3);
        Run(2);
        EXPECT_NEAR(double(Launcher()->Animation().duration), duration, 0.001);
    }
}

TEST_F(WeaponsLauncherTest, ARingLeavesAtOnceAndEvenly) {
    row.launch_weapon_type = BuildingLaunchWeaponType::Surround;
    row.weapons_count = 4;
    Build();
    EnemyAt(3);
    ASSERT_THAT(Run(2), ElementsAre(2, 2, 2, 2));
    const int seed = Mathd::FloorToInt(range->Need<GameTimer>().CurrentTime() * 100) + 38 * 30;
    const Fix first = RandomHelper::RandomFix(0, 360, seed) * Mathd::Deg2Rad;
    Vector3d way = Vector3d(Mathd::Sin(first), 0, Mathd::Cos(first)) * 4;
    for (const Entity weapon : range->Weapons()) {
        EXPECT_THAT(range->Data(weapon).End, LiesAt(Middle + way));
        way = {way.z, 0, -way.x};
    }
    EXPECT_THAT(Run(10), ElementsAre(12, 12, 12, 12));
}

TEST_F(WeaponsLauncherTest, BuffsCountItsAttacks) {
    const BuildingDao& tower = Build({{"crit_every_n_atk", "all,3"},
                                      {"crit_every_n_atk", "all,0"},
                                      {"new_weapon_every_n_atk", "all,1,2"},
                                      {"new_weapon_every_n_atk", "all,1,0"},
                                      {"hp_cost_every_atk", "all,30"}});
    EnemyAt(3);
    EXPECT_THAT(Run(25, Extra), ElementsAre(12));
    EXPECT_EQ(tower.health, 10);
    EXPECT_THAT(Run(35, Extra), ElementsAre(32, 52));
    EXPECT_EQ(tower.health, 1);

    std::string shots;
    for (const Entity weapon : range->Weapons()) {
        const bool isCrit = range->Of<WeaponSourceComponent>(weapon).AlwaysCrit;
        shots += isCrit ? 'C' : range->Data(weapon).ConfigId == Extra ? '+' : '.';
    }
    EXPECT_EQ(shots, ".+.C+..+C");
    EXPECT_EQ(LastShot().Buffs, range->Buffs({0, 1, 2, 3, 4}));
}

TEST_F(WeaponsLauncherTest, AttacksEarnInkAndExperience) {
    Build({{"ink_rate_every_atk", "all,1"}, {"exp_rate_every_atk", "all,1"}});
    EnemyAt(3);
    const Owner listener;
    Fix exp;
    range->Need<EventBus>().Listen<ADD_EXP>(listener, [&](const AddExpArg& gain) {
        if (gain.building == range->Tile(Place)) exp += gain.exp;
    });
    const int ink = range->Left("ink");
    Run(25);
    EXPECT_EQ(range->Left("ink"), ink + 3);
    EXPECT_EQ(exp, 3);
}

TEST_F(WeaponsLauncherTest, IntervalWeaponsNeedAnEnemyUnlessTheyAreForTheTowerItself) {
    Build({{"new_weapon_interval", "all,1,5,1"}});
    EXPECT_THAT(Run(110, Extra), ElementsAre(51, 102));
    EXPECT_EQ(LastShot().End, Middle);

    Build({{"new_weapon_interval", "all,1,5,0"}});
    EXPECT_THAT(Run(60, Extra), IsEmpty());
    EnemyAt(3);
    EXPECT_THAT(Run(53, Extra), ElementsAre(62, 113));
    EXPECT_EQ(LastShot().End, Middle + Vector3d(3, 0, 0));
}

TEST_F(WeaponsLauncherTest, ItsReachFollowsItsBuffsAndItsLevel) {
    Load({{"atk_distance", "all,0.5"}});
    range->Put(BattleTables::Tower, Place);
    EnemyAt(9);
    EXPECT_THAT(Run(5), IsEmpty());
    range->Need<GameBuffController>().AddBuff(0);
    EXPECT_THAT(Run(5), ElementsAre(7));
    range->Need<GameBuffController>().RemoveBuff(0);
    EXPECT_THAT(Run(20), IsEmpty());

    auto& stock = range->Need<DefenceTowers>();
    stock.UpgradeDefenceTower(*stock.AddDefenceTower("tower", 0), true);
    EXPECT_THAT(Run(5, Extra), ElementsAre(32));
}

TEST_F(WeaponsLauncherTest, ARuinRestsAndARemovedTowerLeavesNothingBehind) {
    BuildingDao& tower = Build();
    EnemyAt(3);
    range->Need<BuildingLife>().Ruin(tower);
    EXPECT_THAT(Run(20), IsEmpty());
    range->Need<BuildingLife>().Recover(tower);
    EXPECT_THAT(Run(1), ElementsAre(21));

    const int id = MapAlgorithms::GetTileIdByIndex(tower.index);
    range->Need<BuildingLife>().Remove(tower);
    EXPECT_FALSE(Launcher());
    EXPECT_FALSE(range->Need<BuildingSearchClosestEnemySystem>().HasBuildingEntity(id));
    EXPECT_THAT(Run(20), IsEmpty());
}

TEST_F(WeaponsLauncherTest, FiresAgainInALoadedRun) {
    Build();
    Run(5);
    Load({}, range->Save());
    EnemyAt(3);
    EXPECT_THAT(Run(5), ElementsAre(2));
}

TEST_F(WeaponsLauncherTest, WithoutItsWeaponItOnlyStandsThere) {
    row.weapon_key = "gone";
    row.launch_weapon_type = BuildingLaunchWeaponType::Surround;
    Build();
    EnemyAt(3);
    EXPECT_THAT(Run(5), IsEmpty());
}

TEST_F(WeaponsLauncherTest, ATrapThatIsStruckGoesOffOnceWhereItLies) {
    row.destroy_self_when_attack = true;
    row.weapons_count = 3;
    row.targeting_time = Fix(0.35);
    Build({{"reduce_damage_value", "all,50"}});
    EXPECT_THAT(Run(5), IsEmpty());
    range->Need<EventBus>().Ask<ON_BUILDING_ATTACKED>({.Index = range->Tile(Place), .Value = 1});
    EXPECT_THAT(Run(3), IsEmpty());
    EXPECT_NEAR(double(Launcher()->AimingBar(range->Need<GameTimer>().CurrentTime()).value()), 0.2 / 0.35, 0.001);
    EXPECT_THAT(Run(20), ElementsAre(10));
    EXPECT_EQ(LastShot().Start, Middle);
    EXPECT_EQ(LastShot().End, Middle);
    EXPECT_FALSE(range->Find(Place));
}

}  // namespace weapons_launcher_test
