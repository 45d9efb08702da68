/*
 * Provides a small, fixed match for tests: a few unit rows, an empty map and a wrapper that places
 * fighters and reads their components. BattleTables and BattleField are filled first and may be
 * changed by a test; TestBattle then takes both by value and builds the match from them. After
 * that, tests work with entities through Spawn, Of and All. Other fixtures build on these types,
 * so a changed number here can shift the expected values of many tests.
 */
#pragma once

#include "engine/ecs/query.h"
#include "sim/building/small_town.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"

// The small town's tables with a few fighters. To change rows, call Change before the match is made.
struct BattleTables : SmallTownTables {
    // The enumerators are the ids of the rows below and follow the same order. They are unscoped
    // so that they convert to int where an id is wanted.
    enum EnemyId { Walker, Runner, Brute, Dummy };  // The dummy does not move.
    enum SoldierId { Guard, Guard2, Archer, Archer2 };
    enum GroupId { Guards, Archers };
    // ShootingRange sets its own weapon rows with ids from 0, and there these names no longer
    // describe the weapons.
    enum WeaponId { Sword, Arrow, Stone };

    BattleTables() {
        Set<EnemyConfig>({Enemy(Walker, "walker", 20, 2, 1),
                          Enemy(Runner, "runner", 10, 1, 2),
                          Enemy(Brute, "brute", 200, 10, Fix::Half),
                          {.id = Dummy, .key = "dummy", .health = 1000}});
        Set<SoldierConfig>({Soldier(Guard, "guard_lv1", 60, Sword), Soldier(Guard2, "guard_lv2", 90, Sword),
                            Soldier(Archer, "archer_lv1", 30, Arrow), Soldier(Archer2, "archer_lv2", 45, Arrow)});
        // A group finds its soldiers by the start of their keys, so "guard" has to remain the
        // beginning of "guard_lv1" and "guard_lv2".
        Set<SoldierGroupConfig>(
            {{.id = Guards, .soldier_key_prefix = "guard", .soldier_count_list = {2, 3}, .tag_1 = "blade"},
             {.id = Archers, .soldier_key_prefix = "archer", .soldier_count_list = {2, 3}, .tag_1 = "bow"}});
        Set<WeaponConfig>({Weapon(Sword, "close", 5, Fix::Half, MotionType::LINE),
                           Weapon(Arrow, "arrow", 4, Fix::Half, MotionType::LINE),
                           Weapon(Stone, "stone", 10, 2, MotionType::PARABOLA)});
    }

private:
    static EnemyConfig Enemy(int id, std::string key, int health, int attack, Fix speed) {
        return {.id = id,
                .key = std::move(key),
                .atk = attack,
                .health = health,
                .atk_distance = Fix(0.6),
                .moving_speed = speed,
                .exp = 1};
    }
    static SoldierConfig Soldier(int id, std::string key, int health, int weapon) {
        // One reach serves for noticing and for attacking: 2 for the sword, 6 for others. An enemy
        // 6.01 tiles from an archer is therefore ignored.
        const Fix reach = weapon == Sword ? 2 : 6;
        return {.id = id,
                .key = std::move(key),
                .health = health,
                .atk_before = Fix(0.25),
                .atk_after = Fix(0.75),
                .slight_distance = reach,
                .atk_distance = reach,
                .moving_speed = 2,
                .weapon_id = weapon,
                .is_close_weapon = weapon == Sword};
    }
    static WeaponConfig Weapon(int id, std::string key, int attack, Fix radius, MotionType motion) {
        // The key is copied twice and not moved, because it also names the prefab. Values are
        // given for the first hit alone, so these weapons hit once.
        return {.id = id,
                .key = key,
                .prefab = key,
                .atk_0 = attack,
                .atk_radius_0 = radius,
                .motion_type = motion,
                .motion_speed = 10};
    }
};

// Open land of 60 by 60 tiles with the headquarters at (30, 30).
// The enemies' spawn groups 0 to 3 are in the west, north, east and south.
struct BattleField : MatchSetup {
    static constexpr int Width = 60;

    BattleField() {
        // The vector needs round brackets to mean 3600 tiles of land. Each delimiter is one past
        // the last place of its group in EnemyBornPosList, so each group has one place: group 2
        // has (57, 30), the east.
        predefinedSave = ManuallySaveData{
            .MapPredefineData = MapPredefine{.TerrainList = std::vector(Width * Width, TileType::LAND),
                                             .EnemyBornDelimiters = {1, 2, 3, 4},
                                             .EnemyBornPosList = {{2, 30}, {30, 57}, {57, 30}, {30, 2}},
                                             .MapWidth = Width,
                                             .ExtendWidth = 4},
            .MapUnlockPredefineData = MapUnlockPredefine()};
    }

    // Tiles are stored row by row: (2, 30) is at 2 + 30 * 60 = 1802. Both coordinates must be from
    // 0 to 59, as x = 60 would reach into the next row. Change the ground before the setup is
    // handed to a TestBattle, which keeps its own.
    TileType& Ground(TileIndex tile) {
        return predefinedSave->MapPredefineData->TerrainList[size_t(tile.x + tile.y * Width)];
    }
};

// A running match on a BattleField, without fog. Fighters are placed by map coordinates.
struct TestBattle : SmallTown {
    // The defaults are cut down to their base types here. This loses nothing as long as
    // BattleTables and BattleField add no data members of their own.
    explicit TestBattle(SmallTownTables tables = BattleTables(), MatchSetup setup = BattleField(), RunSave save = {},
                        int workers = 1)
        : SmallTown(std::move(tables), std::move(setup), std::move(save), workers) {}

    // The EnemyGrid contains the enemy from the next tick on.
    Entity Spawn(int enemyId, Vector2d place) {
        return spawner.SpawnEnemyById({.EnemyId = enemyId, .Position = Standing(place), .Direct = true});
    }

    template <typename Component>
    Component& Of(Entity entity) {
        return world.Get<Component>(entity);
    }
    Vector2d PlaceOf(Entity unit) { return OnGround(Of<FixedPosition>(unit).Position); }
    // For enemies only. Soldiers keep their health in SoldierComponentData.
    int& HealthOf(Entity enemy) { return Of<EnemyAttackComponent>(enemy).Health; }

    // All entities with this component, in the order of their creation.
    template <typename Component>
    std::vector<Entity> All() {
        // The list is a copy, so a test may create or remove entities while it walks through it.
        std::vector<Entity> all;
        Query<const Entity, const Component>(world).ForEach([&](Entity one, const Component&) { all.push_back(one); });
        return all;
    }

    // Bound once the SmallTown is complete, so derived fixtures can already use them, and Spawn,
    // in their own member initialisers.
    World& world = Need<World>();
    EnemySpawnerSystem& spawner = Need<EnemySpawnerSystem>();
};
