/*
 * Runs real matches on the packed tables and checks that their rows make sense together. Tables()
 * loads the tables once, and Arena starts a quiet match on them in which a test places units with
 * orders, spawns enemies itself, lets the simulation run and then reads the damage record or the
 * health left. Tests that need other values copy the tables, change the copy and hand it to Arena.
 * Some tests play no match and compare rows directly. Arenas are built anew for each case, so
 * damage, buffs and levels never carry over from one case to the next.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/files/folders.h"
#include "sim/data/lookups/match_enemies.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/ecs_consts.h"
#include "sim/ecs/test_battle.h"
#include "sim/ecs/weapons/weapon_attack.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/entities_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/soldiers/fight_unit_constraints.h"
#include "sim/units/soldiers/soldier_model.h"

// Plays with the game's own tables, to find mistakes that the packer cannot see.

namespace content_test {

// The tables are loaded on the first call and then shared by the whole test program. They are
// const, so a test that wants to change a row has to work on a copy.
const Configurator& Tables() {
    static const Configurator tables = [] {
        Configurator packed;
        packed.Load(PackedDataFolder() / "Common.json");
        return packed;
    }();
    return tables;
}

// The headquarters on open land, without waves.
struct Arena : TestMatch {
    // The tiles are unlocked before Start(), so the match begins with no fog in the way of units
    // or enemies. A test that passes its own tables must keep using that same copy for its lookups
    // if the changed rows matter.
    explicit Arena(const Configurator& tables = Tables()) : TestMatch(Peaceful(), {}, tables) {
        std::ranges::fill(Need<MapGrid>().state.Values(), TileState::Unlocked);
        Start();
        Need<BuildingLife>().Recover(*Need<BuildingModel>().GetHeadquarter(LocalPlayer));
        Need<GameTimer>().SetTimeFreeze(false);
    }

    // With enemiesCome off, the enemies are those that a test spawns, so damage and kill counts
    // can be compared with fixed numbers.
    static MatchSetup Peaceful() {
        BattleField field;
        field.difficulty = 1;  // From this difficulty on, bosses have their skills.
        field.lesson.enemiesCome = false;
        return field;
    }

    // An order only takes effect when the match runs, so each one gets a tick of its own. Orders
    // that build on each other, such as adding a group and then upgrading it, can therefore simply
    // follow one another.
    template <typename Command>
    void Order(Command command) {
        Need<Commands>().Send(std::move(command));
        Run(1);
    }

    // Adds a unit to the west of the headquarters, and returns its position.
    Vector2d Post(const std::string& unit, int level) {
        // West is towards smaller x, so this is eight tiles from the hall on the side where
        // Coming() puts its enemies.
        const TileIndex post = hall + TileIndex{-8, 0};
        // The key alone decides the kind of unit: if no soldier group has it, it is taken as the
        // key of a tower.
        const SoldierGroupConfig* group = Tables().Get<SoldierGroupConfig>().Find(unit);
        if (group) {
            Order(AddSoldierGroup{.configId = group->id});
            // Level 0 is the unit as it is first added, so level 2 takes two upgrades. The group
            // id 0 is right only while this is the first group in the arena; a second call for
            // another group would upgrade the wrong one.
            for (int step = 0; step < level; ++step) Order(UpgradeSoldierGroup{.groupId = 0});
            Run(1);  // The soldiers first get posts of their own.
            for (const SoldierDao* soldier : Need<SoldierModel>().GetPlayerSoldierList())
                Order(SetSoldierTarget{soldier->soldier_id, post});
        } else {
            // A tower is unlocked and upgraded before it is built, so the building is placed with
            // its level already reached.
            Order(UnlockDefenceTower{.key = unit});
            for (int step = 0; step < level; ++step) Order(UpgradeDefenceTower{.key = unit});
            Order(AddBuilding{.configId = Tables().Get<BuildingConfig>().Find(unit)->id, .index = post});
        }
        // Leaves the soldiers time to walk to the post. The position is read after this, because
        // callers measure distances from where the unit really stands.
        Run(100);
        // For a group this is the place of its first soldier, which stands for all of them.
        return group ? Need<SoldierModel>().GetPlayerSoldierList()[0]->position
                     : OnGround(Need<BuildingModel>().GetBuildingDaoByIndex(post)->GetBuildingPos());
    }

    // An enemy to the west of the headquarters, in its row.
    EnemySpawnTask Coming(std::string_view key, int distance) const {
        // The distance is subtracted from x, so 10 means ten tiles west. Callers that need an
        // exact spot pass 0 and then overwrite Position.
        return {.EnemyId = Tables().Get<EnemyConfig>().Find(key)->id,
                .Position = Standing(hall + TileIndex{-distance, 0}),
                .Direct = true};
    }

    // The damage that this unit does to a column of enemies.
    int64_t DamageToAColumn(const std::string& unit) {
        // Six enemies, one on each tile from 10 to 15 west of the hall. The test with all cards
        // relies on this number.
        for (int distance = 10; distance < 16; ++distance)
            Need<EnemySpawnerSystem>().SpawnEnemyById(Coming("shellback", distance));
        // The result is the unit's total since the match began, not just what it did in these
        // ticks. It equals the damage to the column only if the unit had nothing to hit before.
        Run(150);
        return DamageBy(unit);
    }

    // Records are kept under the key of the unit: the soldier prefix for a group, the building key
    // for a tower. A unit without a record has done no damage, so the answer is 0 and not a
    // failure.
    int64_t DamageBy(const std::string& unit) const {
        const auto& records = Need<SoldierModel>().Data().damage_record_list;
        const auto record = std::ranges::find(records, unit, &DamageRecordDao::key);
        return record == records.end() ? 0 : record->total_damage;
    }

    // Set after the base class is built but before the body of the constructor, so it is read from
    // the map before Start().
    const TileIndex hall = Need<MapController>().GetMapCenter();
};

TEST(Content, EveryGroupHurtsWhatComesAtItAtEachLevel) {
    for (const SoldierGroupConfig& group : Tables().Get<SoldierGroupConfig>()) {
        // The count list has one entry for each level, so its size is the number of levels.
        for (size_t level = 0; level < group.soldier_count_list.size(); ++level) {
            Arena arena;
            arena.Order(AddSoldierGroup{.configId = group.id});
            for (size_t step = 0; step < level; ++step) arena.Order(UpgradeSoldierGroup{.groupId = 0});
            arena.Run(1);
            // The remainder alternates between 0 and 1, so the soldiers share two rows, five tiles
            // west. The nearest enemy then appears five tiles in front of them.
            for (int row = 0; const SoldierDao* soldier : arena.Need<SoldierModel>().GetPlayerSoldierList()) {
                arena.Order(SetSoldierTarget{soldier->soldier_id, arena.hall + TileIndex{-5, row++ % 2}});
            }
            arena.Run(40);
            // The bound is low on purpose of the check: it finds a level that does next to
            // nothing, not one that is badly balanced.
            EXPECT_GT(arena.DamageToAColumn(group.soldier_key_prefix), 100) << group.Key() << " at level " << level;
        }
    }
}

TEST(Content, EveryTowerHurtsWhatComesAtItAtEachLevel) {
    for (const DefenceTowerConfig& tower : Tables().Get<DefenceTowerConfig>()) {
        // MaxLevel() is used as a count here: with 3, the levels 0, 1 and 2 are played.
        for (int level = 0; level < tower.MaxLevel(); ++level) {
            Arena arena;
            arena.Order(UnlockDefenceTower{.key = tower.building_key});
            for (int step = 0; step < level; ++step) arena.Order(UpgradeDefenceTower{.key = tower.building_key});
            // Six tiles west puts the tower between the hall and the column, four tiles from its
            // nearest enemy.
            arena.Order(AddBuilding{.configId = Tables().Get<BuildingConfig>().Find(tower.building_key)->id,
                                    .index = arena.hall + TileIndex{-6, 0}});
            EXPECT_GT(arena.DamageToAColumn(tower.building_key), 50) << tower.Key() << " at level " << level;
        }
    }
}

TEST(Content, ASoldierAndATowerCanHoldAllCardsAtOnce) {
    Arena arena;
    arena.Order(AddSoldierGroup{.configId = Tables().Get<SoldierGroupConfig>().Find("harpooner")->id});
    arena.Order(UnlockDefenceTower{.key = "arrow_tower"});
    // The tower stands away from the row of the column, so the two units do not share a place.
    arena.Order(AddBuilding{.configId = Tables().Get<BuildingConfig>().Find("arrow_tower")->id,
                            .index = arena.hall + TileIndex{0, 6}});
    // Constraints are ignored here: each card goes to both units, even where the game would not
    // offer it. The point is that the buffs work together without breaking the match.
    for (const InGameBuffConfig& card : Tables().Get<InGameBuffConfig>()) {
        for (const char* unit : {"harpooner", "arrow_tower"})
            arena.Order(AddHeroBuff{.id = card.id, .target = unit, .tag = "flame"});
    }
    arena.DamageToAColumn("harpooner");
    // All six enemies of the column must be dead, so the pile of buffs has not stopped the units
    // from fighting.
    EXPECT_EQ(arena.Need<LevelUpModel>().GetKillCount(), 6);
}

// A trap explodes where it is and disappears, so some buffs can never help it. Enemies also hurt a keg while its fuse
// burns.
TEST(Content, NoCardIsOfferedForATrapThatOnlyHelpsWhatStays) {
    using enum GameBuffType;
    constexpr GameBuffType ForWhatStays[] = {ATK_SPEED,        ATK_SPEED_BY_ALL_UNIT_COUNT, NEW_WEAPON_EVERY_N_ATK,
                                             CRIT_EVERY_N_ATK, ATK_RATE_BY_DISTANCE,        RECOVER_HP_RATE,
                                             REBORN_RATE,      BUILDING_AUTO_REBORN,        FULL_HP_ATK_RATE};
    // A buff counts as helpful when its type is not in the list above. A new type that needs a
    // lasting unit has to be added there, or this test will not notice it.
    const auto helpsATrap = [&](int buff) {
        return std::ranges::count(ForWhatStays, Tables().Get<GameBuffConfig>().At(buff)->type) == 0;
    };
    for (const DefenceTowerConfig& tower : Tables().Get<DefenceTowerConfig>()) {
        const int flags = ConstraintOf({.key = tower.building_key, .config = &tower}, Tables()).Constraint;
        // Whether a tower is a trap is read from its weapon at level 0 and taken to hold for the
        // higher levels.
        const auto* first = Tables().Get<BuildingWeaponConfig>().Find(KeyAtLevel(tower.building_key, 0));
        for (const InGameBuffConfig& card : Tables().Get<InGameBuffConfig>()) {
            // A unit must have every flag that the card asks for. With a constraint of 5, flags of
            // 7 are enough but flags of 1 are not, and a constraint of 0 fits any unit.
            const bool isOffered = (flags & card.constraint) == card.constraint;
            if (!first->destroy_self_when_attack || !isOffered) continue;
            // One helpful buff is enough, so a card may mix buffs from the list with others.
            EXPECT_TRUE(std::ranges::any_of(card.buff_list, helpsATrap)) << card.name_key << tower.building_key;
        }
        // This must hold in both directions: each trap lacks the flag, and each tower that stays
        // has it.
        EXPECT_EQ(first->destroy_self_when_attack, !(flags & InGameBuffConstraint::SINGLE_TARGET_WEAPON))
            << tower.building_key << ": those cards tell traps by their large hits";
    }
}

// Weapons have a reach of their own, so a unit that aims farther need not hit farther.
TEST(Content, ABoonForTheRangeOfAllUnitsHelpsEachOfThem) {
    Configurator tables = Tables();
    // Enemies that stand still keep the distance they are given. Otherwise they would walk into
    // reach and be hurt even without the boon.
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.moving_speed = 0; });
    const auto& buffs = tables.Get<GameBuffConfig>().Rows();
    const auto boon = std::ranges::find_if(buffs, [](const GameBuffConfig& buff) {
        return buff.type == GameBuffType::ATK_DISTANCE && buff.Text(0) == "all";
    });
    // Must stop the test, because boon is dereferenced below.
    ASSERT_NE(boon, buffs.end());
    const auto hurtsBeyond = [&](const std::string& unit, int level, Fix range, bool hasBoon) {
        Arena arena(tables);
        const Vector2d post = arena.Post(unit, level);
        if (hasBoon) arena.Need<GameBuffController>().AddBuff(boon->id);
        EnemySpawnTask enemy = arena.Coming("shellback", 0);
        // Places the enemy halfway into the added range. With a range of 6 and a bonus of 0.2 it
        // stands at 6 * 1.1 = 6.6, beyond the plain 6 but within the raised 7.2.
        enemy.Position = Standing(post - Vector2d(range * (1 + boon->Number(1) * Fix::Half), 0));
        arena.Need<EnemySpawnerSystem>().SpawnEnemyById(enemy);
        arena.Run(600);
        return arena.DamageBy(unit) > 0;
    };
    const auto check = [&](const std::string& unit, int level, Fix range) {
        // Without this half, an enemy that was in reach all along would make the boon look useful.
        EXPECT_FALSE(hurtsBeyond(unit, level, range, false)) << unit << " at level " << level;
        EXPECT_TRUE(hurtsBeyond(unit, level, range, true)) << unit << " at level " << level;
    };
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>()) {
        const std::string& key = group.soldier_key_prefix;
        // The range can differ between levels, so it is read from the row of each level.
        for (int level = 0; level < int(group.soldier_count_list.size()); ++level)
            check(key, level, tables.Get<SoldierConfig>().Find(KeyAtLevel(key, level))->atk_distance);
    }
    for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>()) {
        for (int level = 0; level < tower.MaxLevel(); ++level) {
            const auto* weapon = tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(tower.building_key, level));
            if (!weapon->destroy_self_when_attack) check(tower.building_key, level, weapon->atk_radius);
        }
    }
}

// Some shots come down from above, so they never fly far.
TEST(Content, ACardForLongShotsIsOnlyOfferedToUnitsThatFireThem) {
    Configurator tables = Tables();
    // So much health keeps the enemy alive through the run, so that damage is not cut short by its
    // death. With no speed and no knockback its distance stays the same, which the compared bonus
    // depends on.
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) {
        enemy.health = 1'000'000'000;
        enemy.moving_speed = enemy.hit_fly_rate = 0;
    });
    const auto damage = [&](const std::string& unit, Fix range, const std::vector<int>& buffs) {
        Arena arena(tables);
        const Vector2d post = arena.Post(unit, 0);
        // Here the buffs are tied to one unit, unlike the boon for all units in the test above.
        for (const int buff : buffs) arena.Need<GameBuffController>().AddBuff(buff, LocalPlayer, unit);
        EnemySpawnTask enemy = arena.Coming("shellback", 0);
        // At nine tenths of the range the shot flies far, yet the enemy is surely within reach:
        // with a range of 10 it stands 9 away.
        enemy.Position = Standing(post - Vector2d(range * Fix(0.9), 0));
        arena.Need<EnemySpawnerSystem>().SpawnEnemyById(enemy);
        arena.Run(600);
        return arena.DamageBy(unit);
    };
    for (const InGameBuffConfig& card : tables.Get<InGameBuffConfig>()) {
        const auto isForLongShots = [&](int buff) {
            return tables.Get<GameBuffConfig>().At(buff)->type == GameBuffType::ATK_RATE_BY_DISTANCE;
        };
        // Cards that also hold another kind of buff are left out, since that buff could raise the
        // damage by itself.
        if (!std::ranges::all_of(card.buff_list, isForLongShots)) continue;
        const auto check = [&](const std::string& unit, int flags, Fix range) {
            if ((flags & card.constraint) != card.constraint) return;
            // Both runs differ only in the buffs, and the damage must be strictly higher, so a
            // bonus that never applies fails.
            EXPECT_GT(damage(unit, range, card.buff_list), damage(unit, range, {})) << unit;
        };
        for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>()) {
            SoldierGroupDao soldiers = {.config = &group};
            check(group.soldier_key_prefix, ConstraintOf(soldiers, 0, tables).Constraint,
                  tables.Get<SoldierConfig>().Find(KeyAtLevel(group.soldier_key_prefix, 0))->atk_distance);
        }
        for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>()) {
            check(tower.building_key, ConstraintOf({.key = tower.building_key, .config = &tower}, tables).Constraint,
                  tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(tower.building_key, 0))->atk_radius);
        }
    }
}

// Adds up 500 attacks without a match. Each call goes through the same values of second, so
// results with and without buffs can be compared. The sum matters because a bonus to the chance of
// critical hits does not show in each single hit.
int64_t DamageOfManyHits(const WeaponConfig& weapon, const BuffSet& buffs) {
    const WeaponDataComponent shot = {.Config = &weapon, .Buffs = &buffs};
    WeaponHits hits(BattleField::Width);
    for (int second = 0; second < 500; ++second) WeaponAttack{{}, shot, {}, second}.RecordWeaponAttack({}, hits);
    int64_t damage = 0;
    for (const WeaponAttackElement& hit : hits.WeaponsAttackEnemyMap.All()) damage += hit.Atk;
    return damage;
}

// A hit does whole points of damage, so a small bonus can be lost on weak weapons.
TEST(Content, ABonusToTheDamageOfAllUnitsHelpsMostOfThem) {
    // The pointers lead into the shared tables, which outlive the test.
    std::vector<const WeaponConfig*> weapons;  // One for each level of each unit.
    for (const SoldierConfig& soldier : Tables().Get<SoldierConfig>())
        weapons.push_back(Tables().Get<WeaponConfig>().At(soldier.weapon_id));
    for (const BuildingWeaponConfig& tower : Tables().Get<BuildingWeaponConfig>())
        weapons.push_back(Tables().Get<WeaponConfig>().Find(tower.weapon_key));

    int bonusCount = 0;
    for (const GameBuffConfig& bonus : Tables().Get<GameBuffConfig>()) {
        const bool isForDamage = bonus.type == GameBuffType::ATK_RATE || bonus.type == GameBuffType::CRIT_RATE;
        if (!isForDamage || bonus.Text(0) != "all") continue;
        ++bonusCount;
        // The predicate holds its own BuffSet, built once for each bonus. Equal damage counts as
        // no help, which is how a bonus lost to whole points shows up.
        const auto helps = [with = BuffSet({&bonus})](const WeaponConfig* weapon) {
            return DamageOfManyHits(*weapon, with) > DamageOfManyHits(*weapon, BuffSet());
        };
        // Whole numbers for "more than four fifths": of 100 weapons, 81 give 405 > 400 and pass,
        // while 80 give 400 and fail.
        EXPECT_GT(std::ranges::count_if(weapons, helps) * 5, std::ssize(weapons) * 4) << "buff " << bonus.id;
    }
    // Keeps the test from passing because the filter above matched next to nothing.
    EXPECT_GT(bonusCount, 5);
}

TEST(Content, EveryVariantOfLargeEnemiesExistsAndGetsAtTheHall) {
    std::set<MonoEnemyVariant> variants;
    for (const MonoEnemyConfig& large : Tables().Get<MonoEnemyConfig>()) {
        Arena arena;
        // A reference, so the loop below sees the health change as the match runs.
        const BuildingDao& hall = *arena.Need<BuildingModel>().GetHeadquarter(LocalPlayer);
        arena.Need<MonoEnemies>().Spawn(large, {.Position = Standing(arena.hall + TileIndex{-9, 0})});
        // Ends at the first damage to the hall, or gives up after 150 ticks.
        for (int tick = 0; tick < 150 && hall.health == hall.MaxHealth(); ++tick) arena.Run(1);
        EXPECT_LT(hall.health, hall.MaxHealth()) << large.key;
        variants.insert(large.variant);
    }
    // The set drops repeats, so its size is the number of different variants. The enumerators
    // count from 0 and DeadWhenOthersAllKilled is taken as the last; a variant added behind it has
    // to replace it here.
    EXPECT_EQ(variants.size(), size_t(MonoEnemyVariant::DeadWhenOthersAllKilled) + 1);
}

// Soldiers with the buff trample_damage take a share of an enemy's full health. This must not kill a boss quickly.
TEST(Content, NoGroupFellsABossByWalkingOverIt) {
    for (const SoldierGroupConfig& group : Tables().Get<SoldierGroupConfig>()) {
        Arena arena;
        arena.Order(AddSoldierGroup{.configId = group.id});
        arena.Run(40);
        arena.Need<MonoEnemies>().Spawn(*Tables().Get<MonoEnemyConfig>().Find("old_undertow"),
                                        {.Position = Standing(arena.hall + TileIndex{-4, 0})});
        // The boss starts at 4, between these columns, so going from 7 to 3 and back leads the
        // soldiers over its place.
        for (const int west : {7, 3, 7}) {
            // The row starts at -1, and -1 % 2 is -1 in C++, so the first soldier gets row -1 and
            // the others alternate between 0 and 1. Send() is used without Order(), which would
            // run a tick between one soldier and the next.
            for (int row = -1; const SoldierDao* soldier : arena.Need<SoldierModel>().GetPlayerSoldierList())
                arena.Need<Commands>().Send(
                    SetSoldierTarget{soldier->soldier_id, arena.hall + TileIndex{-west, row++ % 2}});
            arena.Run(30);
        }
        const auto large = arena.Need<EventBus>().Ask<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>().mono_enemy_dao_list;
        // The boss must still be there, and the next line reads the first entry.
        ASSERT_EQ(large.size(), 1u) << group.Key();
        EXPECT_GT(large[0].Health, Tables().Get<EnemyConfig>().Find("old_undertow")->health / 2) << group.Key();
    }
}

TEST(Content, NoRowIsAtOddsWithTheRules) {
    for (const WeaponConfig& weapon : Tables().Get<WeaponConfig>()) {
        // Weapons aimed at soldiers are exempt from this rule.
        EXPECT_TRUE(weapon.target == TargetType::Soldier || weapon.crit_mult > 1)
            << weapon.key << ": a critical hit would be the weaker one";
    }
    for (const EnemyConfig& enemy : Tables().Get<EnemyConfig>())
        EXPECT_EQ(enemy.dead_convert, -1) << enemy.key << " would pay nothing, and nobody would rise in its place";

    std::map<std::string, int> unitsByTag;
    // Each unit is counted under both of its tags.
    const auto count = [&](const auto& unit) { ++unitsByTag[unit.tag_1], ++unitsByTag[unit.tag_2]; };
    std::ranges::for_each(Tables().Get<SoldierGroupConfig>(), count);
    std::ranges::for_each(Tables().Get<DefenceTowerConfig>(), count);
    // A tier must be within reach: no more units than carry the tag, and no more than can fight at
    // once. With 9 such units and room for 6, a tier may ask for 6 at most. A tag that no unit has
    // counts as 0.
    for (const BondTagBuffConfig& tier : Tables().Get<BondTagBuffConfig>())
        EXPECT_LE(tier.count, std::min(unitsByTag[tier.tag], Tables().GetParameters().MAX_FIGHT_UNIT_COUNT))
            << tier.tag;
}

TEST(Content, TheRowsThatTheGameKnowsByNumberAreTheRightOnes) {
    // Goes from the number to the group, and from its key to the soldier of level 0. If rows are
    // renumbered, this shows that a number now leads to another kind of unit.
    const auto strikes = [](int groupId) {
        const std::string& key = Tables().Get<SoldierGroupConfig>().At(groupId)->soldier_key_prefix;
        return Tables().Get<SoldierConfig>().Find(KeyAtLevel(key, 0))->is_close_weapon;
    };
    EXPECT_TRUE(strikes(11));
    EXPECT_FALSE(strikes(3));
    for (const int id : {12, 15}) EXPECT_LE(Tables().Get<EnemyConfig>().At(id)->health, 30);
    EXPECT_EQ(Tables().Get<GameBuffConfig>().At(ECSConsts::WeaponAttack50PercentBuffId)->type, GameBuffType::ATK_RATE);
}

TEST(Content, EveryModeHasItsWavesOnEveryKindOfLand) {
    // Each mode comes with a number of enemies that its last wave must exceed.
    const struct {
        MatchSetup setup;
        int leastInLastWave;
    } modes[] = {{{}, 300},
                 {{.difficultyLevel = 1}, 1500},
                 {{.mapType = GameMapType::EndlessMap, .difficultyLevel = 9}, 5000},
                 {{.mode = GameMode::Battle}, 300}};
    for (const auto& mode : modes) {
        for (size_t generator = 0; generator < Tables().GetParameters().MAP_GENERATOR_KEYS.size(); ++generator) {
            MatchSetup setup = mode.setup;
            setup.generatorIndex = int(generator);
            const auto waves = WithEnemiesOfMatch(Tables(), setup).Get<EnemyGenerateConfig>().Rows();
            // back() on an empty list would be undefined, so the test stops here.
            ASSERT_FALSE(waves.empty());
            // A wave is counted once for each day in its list: 40 enemies on 8 days make 320.
            EXPECT_GT(waves.back().EnemyCount() * int(waves.back().day_list.size()), mode.leastInLastWave);
        }
    }
}

// Endless and battle waves have no random elites, so no boss may offer a reward in exchange for more of them.
TEST(Content, MatchesWithoutADifficultyCountOnNoDrawnElites) {
    for (const EnemyGenerateConfig& wave : Tables().Get<EnemyGenerateConfig>()) {
        if (wave.mode != "endless" && wave.mode != "battle") continue;
        SCOPED_TRACE(wave.mode + " at " + std::to_string(int(wave.time)));
        // Ids from Elite upwards are the drawn ones, so each id has to lie below it.
        EXPECT_THAT(wave.enemy_id_list, testing::Each(testing::Lt(EnemyGenerateConfig::Elite)));
        for (const int offer : wave.boss_events) {
            for (const int buff : Tables().Get<BossEventConfig>().At(offer)->buffs)
                EXPECT_NE(Tables().Get<GameBuffConfig>().At(buff)->type, GameBuffType::ADD_ELITE_ENEMY_NEXT_WAVE);
        }
    }
}

}  // namespace content_test
