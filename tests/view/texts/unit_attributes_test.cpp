#include "view/texts/unit_attributes.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/files/folders.h"
#include "engine/text/rich_text.h"
#include "sim/data/localization.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/ecs/test_battle.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/towers/tower_launchers.h"

namespace unit_attributes_test {

using testing::ElementsAre;
using testing::IsEmpty;

// Each line as "key text", without markup. A "+" marks a better value, and a "-" a worse one.
std::vector<std::string> Lines(const std::vector<AttributeText>& texts) {
    std::vector<std::string> lines;
    for (const auto& [key, text] : texts) {
        const bool isWorse = text.find(Miscs::ToSpriteName("negative_to")) != text.npos;
        const bool isBetter = text.find(Miscs::ToSpriteName("positive_to")) != text.npos;
        lines.push_back(std::string(key) + ' ' + Miscs::StripMarkup(text) + (isWorse ? " -" : isBetter ? " +" : ""));
    }
    return lines;
}

const UnitValues Archers = {
    .health = 60, .attack = 14, .weaponCount = 3, .area = 1, .interval = 1.5f, .soldierCount = 4};

TEST(UnitAttributes, TellHowANewUnitStrikes) {
    EXPECT_THAT(Lines(DescribeUnit(Archers).own),
                ElementsAre("health 60", "dmg 14×3", "atk_rate 1.5", "soldier_count 4"));

    UnitValues tower = Archers;
    tower.health = UnitValues::Invulnerable;
    tower.area = 1.1f;
    tower.weaponCount = 1;
    tower.soldierCount = 0;
    tower.attached = {{}, {5, 1}, {6, 2}};
    EXPECT_THAT(Lines(DescribeUnit(tower).own), ElementsAre("health ∞", "dmg_area 14", "atk_rate 1.5"));
    EXPECT_THAT(Lines(DescribeUnit(tower).ofAttachedWeapons), ElementsAre("dmg_attached 5", "dmg_attached 6×2"));

    UnitValues trap = tower;
    trap.interval = 0;
    EXPECT_THAT(Lines(DescribeUnit(trap).own), ElementsAre("health ∞", "dmg_area 14"));

    tower.damageType = DamageType::PATH;
    EXPECT_EQ(DescribeUnit(tower).own[1].key, "dmg_penetrate");
}

TEST(UnitAttributes, TellOnlyWhatAnUpgradeChanges) {
    UnitValues next = Archers;
    EXPECT_THAT(DescribeUpgrade(Archers, next).own, IsEmpty());
    next.interval = 2;
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own), ElementsAre("atk_rate 1.52 -"));
    next = Archers;
    next.extraAttack = 7, next.extraCount = 1;
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own), ElementsAre("dmg 4249 +")) << "no room for each shot";
    UnitValues one = Archers;
    one.weaponCount = next.weaponCount = 1;
    EXPECT_THAT(Lines(DescribeUpgrade(one, next).own), ElementsAre("dmg 1414+7 +"));

    next = {.health = 90, .attack = 14, .weaponCount = 4, .area = 2, .flight = 5, .interval = 1.5f, .soldierCount = 5};
    EXPECT_THAT(Lines(DescribeUpgrade(Archers, next).own),
                ElementsAre("health 6090 +", "dmg_area 14×314×4 +", "atk_radius 12 +", "soldier_count 45 +"));

    UnitValues now = Archers;
    now.attached = {{5, 1}, {}, {6, 2}, {7, 1}};
    next.attached = {{5, 1}, {9, 9}, {8, 3}};
    EXPECT_THAT(Lines(DescribeUpgrade(now, next).ofAttachedWeapons), ElementsAre("dmg_attached 68×23 +"));
}

TEST(UnitAttributes, OfACardAreToldInFull) {
    Localization texts;
    texts.LoadPacked(PackedDataFolder());
    UnitValues unit = Archers;
    unit.range = 6, unit.speed = 2.4f;
    EXPECT_THAT(Lines(DescribeCard(unit, texts)),
                ElementsAre("health 60", "dmg_area 14×3", "atk_radius 1", "atk_rate 1.5秒", "atk_distance 6",
                            "moving_speed 2.4", "hit_fly 0", "soldier_count 4"));
    UnitValues next = unit;
    next.attack = 15;
    EXPECT_THAT(Lines(DescribeCardUpgrade(unit, next)), ElementsAre("dmg_area 14×315×3 +"));
    next = unit;
    next.area = 1.5f, next.interval = 1.2f, next.soldierCount = 5;
    EXPECT_THAT(Lines(DescribeCardUpgrade(unit, next)),
                ElementsAre("atk_radius 11.5 +", "atk_rate 1.51.2 +", "soldier_count 45 +"));

    unit.area = 0.9f, unit.soldierCount = 0, unit.towerCount = 3, unit.damageType = DamageType::PATH;
    EXPECT_THAT(Lines(DescribeCard(unit, texts)),
                ElementsAre("health 60", "dmg_penetrate 14×3", "weapon_distance 0", "atk_rate 1.5秒", "atk_distance 6",
                            "hit_fly 0", "building_count 3"));
}

// A match with the game's own tables. Its only enemies stand still and never fall.
struct ShootingRange : TestMatch {
    explicit ShootingRange(const Configurator& tables) : TestMatch(Peaceful(), {}, tables) {
        std::ranges::fill(Need<MapGrid>().state.Values(), TileState::Unlocked);
        Start();
        Need<BuildingLife>().Recover(*Need<BuildingModel>().GetHeadquarter(LocalPlayer));
        Need<GameTimer>().SetTimeFreeze(false);
    }
    static MatchSetup Peaceful() {
        BattleField field;
        field.lesson.enemiesCome = false;
        return field;
    }
    static Configurator Tables() {
        Configurator tables;
        tables.Load(PackedDataFolder() / "Common.json");
        tables.Change<EnemyConfig>([](EnemyConfig& enemy) {
            enemy.health = 1'000'000'000;
            enemy.atk = 0;
            enemy.moving_speed = enemy.hit_fly_rate = 0;
        });
        return tables;
    }

    template <typename Command>
    void Order(Command command) {
        Need<Commands>().Send(std::move(command));
        Run(1);
    }
    void AddTarget(Vector2d place) {
        Need<EnemySpawnerSystem>().SpawnEnemyById({.EnemyId = 0, .Position = Standing(place), .Direct = true});
    }
    // The mean time between attacks. `attackTime` returns when the unit began its last attack.
    double MeasureReload(const std::function<Fix()>& attackTime) {
        std::vector<int> attacks;
        Fix last = attackTime();
        for (int tick = 0; tick < 600; ++tick) {
            Run(1);
            if (std::exchange(last, attackTime()) != last) attacks.push_back(tick);
        }
        return (attacks.back() - attacks.at(1)) / 10.0 / double(attacks.size() - 2);
    }

    const TileIndex hall = Need<MapController>().GetMapCenter();
    const MatchView view{*this};
    const Configurator& tables = Need<MatchTables>().Of(LocalPlayer);
};

TEST(UnitAttributes, TellTheReloadTimeOfARealFight) {
    constexpr double LessThanATick = 0.09;
    const Configurator tables = ShootingRange::Tables();
    for (const SoldierGroupConfig& kind : tables.Get<SoldierGroupConfig>()) {
        ShootingRange range(tables);
        range.Order(AddSoldierGroup{.configId = kind.id});
        const SoldierGroupDao& group = *range.Need<SoldierModel>().GetSoldierGroupById(0);
        const int soldier = range.Need<SoldierModel>().GetPlayerSoldierList().front()->soldier_id;
        range.Order(SetSoldierTarget{soldier, range.hall + TileIndex{-12, 0}});
        range.Run(100);
        const auto& army = range.Need<SoldierBehaviourSystem>();
        range.AddTarget(OnGround(army.GetSoldierPositionById(soldier)) - Vector2d(2, 0));
        const double reload = range.MeasureReload([&] {
            return range.Need<World>()
                .Get<SoldierAttackComponentData>(army.GetSoldierEntityById(soldier))
                .LastAttackTime;
        });
        const UnitValues shown = ValuesOf(*tables.Get<SoldierConfig>().Find(KeyAtLevel(kind.soldier_key_prefix, 0)), 0,
                                          range.tables, group.buffs, CountsFor(range.view, group));
        EXPECT_NEAR(shown.interval, reload, LessThanATick) << kind.Key();
    }
    for (const DefenceTowerConfig& kind : tables.Get<DefenceTowerConfig>()) {
        const std::string& key = kind.building_key;
        const BuildingWeaponConfig& weapon = *tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(key, 0));
        if (weapon.destroy_self_when_attack) continue;
        ShootingRange range(tables);
        const TileIndex place = range.hall + TileIndex{-8, 0};
        range.Order(UnlockDefenceTower{.key = key});
        range.Order(AddBuilding{.configId = tables.Get<BuildingConfig>().Find(key)->id, .index = place});
        range.Run(200);
        const BuildingDao& tower = *range.Need<BuildingModel>().GetBuildingDaoByIndex(place);
        range.AddTarget(OnGround(tower.GetBuildingPos()) - Vector2d(3, 0));
        Fix lastAttack;
        const double reload = range.MeasureReload([&] {
            const TowerAnimation& shown = range.Need<TowerLaunchers>().Find(place)->Animation();
            return shown.clip == "attack" ? lastAttack = shown.startTime : lastAttack;
        });
        const UnitValues shown =
            ValuesOf(weapon, *tower.config, range.tables, tower.buffs, CountsFor(range.view, key, tower.player_id));
        EXPECT_NEAR(shown.interval, reload, LessThanATick) << key;
    }
}

}  // namespace unit_attributes_test
