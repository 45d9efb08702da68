/*
 * Defines the kinds of buff from one macro list, so that a kind's enum value, table key and
 * parameter types can't drift apart. Each expansion defines GAME_BUFF_TYPE to pick the parts it
 * needs, passes it to GAME_BUFF_TYPES and undefines it again. GameBuffTypeByKey turns a table key
 * into a GameBuffType, and BuffFieldsOf then gives the types of its parameters. The predicates
 * sort the kinds by their first field or by their place in the list. A new kind therefore needs
 * just one new entry, but where it goes matters.
 */
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// The type of one parameter of a buff. GAME_BUFF_TYPES uses these names without a prefix, and
// BuffFieldsOf brings them into scope with `using enum`, so an entry that names a type missing
// here doesn't compile. The type says what a parameter holds, not what it is for: that depends on
// the kind of buff and the position.
enum class BuffField : uint8_t {
    // In each entry that has it, this is the first field, and IsForFightUnit relies on that: it
    // looks at no other position. An entry with Unit in second place would not count as a buff for
    // fight units.
    Unit,  // The target: "all", a unit's key, a tag, or "unit" for the unit that a buff card names.
    // Kept apart from Integer: ATK_RATE takes a Unit and a Number, while ATK_VALUE takes a Unit
    // and an Integer. One kind can have several in a row, such as the three of ATK_BY_UNIT_COUNT,
    // which only their order tells apart.
    Number,
    // Kinds whose names end in _VALUE take one of these as their last field, and so do counts such
    // as ADD_WEAPON_COUNT.
    Integer,
    // Can come first, as in PRODUCTION_RATE, or after a Weather, as in WEATHER_PRODUCTION_RATE.
    // RESOURCE_CONVERT has two of them, so code that looks for a field by its type alone would
    // find only one.
    Resource,      // The key of a resource.
    // Must stay the first field of an entry, because NeedsWeather tests only that position.
    // WEATHER_ENEMY_SPEED_RATE, for example, has a Weather and then a Number.
    Weather,       // The key of a weather.
    // Names one building, unlike BuildingType. ADD_FREE_BUILDING pairs it with an Integer.
    Building,      // The key of a building.
    // A number rather than a key, so it has to be read differently from Building. It can stand
    // alone, as in REMOVE_BUILDING_PRODUCTION_BUFF, or before a Number.
    BuildingType,  // The number of a BuildingTypeType.
    // Follows the Unit directly wherever it is used. The fields after it vary:
    // NEW_WEAPON_EVERY_N_ATK adds one Integer, SPLIT_NEW_WEAPON two Integers and a Number.
    Weapon,        // The id of a weapon.
    // Lets one buff refer to another. Its position isn't fixed: it is second in
    // ADD_BUFF_EVERY_WAVE but third in HOLD_STILL, after the Number.
    Buff,          // The id of a buff for units.
};

// Each kind of buff: its name, table key and parameter types. IsForEnemyGenerate and GrowsWithArmy depend on the order.
// clang-format off
#define GAME_BUFF_TYPES(X) \
    X(ADD_ELITE_ENEMY_NEXT_WAVE, "add_elite_enemy_next_wave", Integer)                       \
    X(ENEMY_AMOUNT_NEXT_WAVE, "enemy_amount_next_wave", Number)                              \
    X(ENEMY_EXP_RATE_NEXT_WAVE, "enemy_exp_rate_next_wave", Number)                          \
    X(ENEMY_ATK_NEXT_WAVE, "enemy_atk_next_wave", Number)                                    \
    X(ENEMY_AMOUNT, "enemy_amount", Number)                                                  \
    X(ENEMY_EXP_RATE, "enemy_exp_rate", Number)                                              \
    X(ENEMY_ATK, "enemy_atk", Number)                                                        \
    X(ATK_RATE, "atk_rate", Unit, Number)                                                    \
    X(ATK_VALUE, "atk_value", Unit, Integer)                                                 \
    X(ATK_HP_RATE, "atk_hp_rate", Unit, Number)                                              \
    X(ATK_SPEED, "atk_speed", Unit, Number)                                                  \
    X(ATK_DISTANCE, "atk_distance", Unit, Number)                                            \
    X(RECOVER_HP_RATE, "recover_hp_rate", Unit, Number)                                      \
    X(RECOVER_HP_VALUE, "recover_hp_value", Unit, Integer)                                   \
    X(MAX_HP_RATE, "max_hp_rate", Unit, Number)                                              \
    X(MAX_HP_VALUE, "max_hp_value", Unit, Integer)                                           \
    X(HIT_FLY_DISTANCE, "hit_fly_distance", Unit, Number)                                    \
    X(RECOVER_WHEN_KILL_RATE, "recover_when_kill_rate", Unit, Number)                        \
    X(RECOVER_WHEN_KILL_VALUE, "recover_when_kill_value", Unit, Integer)                     \
    X(ADD_WEAPON_COUNT, "add_weapon_count", Unit, Integer)                                   \
    X(SPLIT_NEW_WEAPON, "split_new_weapon", Unit, Weapon, Integer, Integer, Number)          \
    X(HOLD_STILL, "hold_still", Unit, Number, Buff, Integer)                                 \
    X(MOVING_SPEED, "moving_speed", Unit, Number)                                            \
    X(TRAMPLE_DAMAGE, "trample_damage", Unit, Number, Number)                                \
    X(NEW_WEAPON_WHEN_KILL, "new_weapon_when_kill", Unit, Weapon, Number, Number)            \
    X(NEW_WEAPON_WHEN_HIT, "new_weapon_when_hit", Unit, Weapon, Integer, Number)             \
    X(CRIT_RATE, "crit_rate", Unit, Number)                                                  \
    X(CRIT_MULT, "crit_mult", Unit, Number)                                                  \
    X(REDUCE_DAMAGE_RATE, "reduce_damage_rate", Unit, Number)                                \
    X(REDUCE_DAMAGE_VALUE, "reduce_damage_value", Unit, Integer)                             \
    X(HP_RECOVER_SPEED, "hp_recover_speed", Unit, Number)                                    \
    X(HP_RECOVER_SPEED_WHEN_HURT, "hp_recover_speed_when_hurt", Unit, Number, Number)        \
    X(BACK_FIRE_HP_RATE, "back_fire_hp_rate", Unit, Number)                                  \
    X(BACK_FIRE_DAMAGE_RATE, "back_fire_damage_rate", Unit, Number)                          \
    X(ADD_SOLDIER_COUNT, "add_soldier_count", Unit, Integer)                                 \
    X(REBORN_SPEED_UP, "reborn_speed_up", Unit, Number)                                      \
    X(NEW_WEAPON_INTERVAL, "new_weapon_interval", Unit, Weapon, Number, Integer)             \
    X(POISON_RATE, "poison_rate", Unit, Number)                                              \
    X(BURN_RATE, "burn_rate", Unit, Number)                                                  \
    X(RECOVER_RATE_WHEN_HIT, "recover_rate_when_hit", Unit, Number)                          \
    X(RECOVER_VALUE_WHEN_HIT, "recover_value_when_hit", Unit, Integer)                       \
    X(ATK_RADIUS_RATE, "atk_radius_rate", Unit, Number)                                      \
    X(EXPLOSION_RATE_WHEN_KILL, "explosion_rate_when_kill", Unit, Number)                    \
    X(POISON_EXPLOSION_WHEN_KILL, "poison_explosion_when_kill", Unit)                        \
    X(BURN_EXPLOSION_WHEN_KILL, "burn_explosion_when_kill", Unit)                            \
    X(NEW_WEAPON_RATE_WHEN_HIT, "new_weapon_rate_when_hit", Unit, Weapon, Number)            \
    X(POISON_EXPAND_WHEN_HIT, "poison_expand_when_hit", Unit)                                \
    X(BURN_EXPLOSION_WHEN_HIT, "burn_explosion_when_hit", Unit)                              \
    X(CRIT_BURN, "crit_burn", Unit)                                                          \
    X(CRIT_POISON, "crit_poison", Unit)                                                      \
    X(CRIT_RECOVER_HP_RATE, "crit_recover_hp_rate", Unit, Number)                            \
    X(FULL_HP_ATK_RATE, "full_hp_atk_rate", Unit, Number)                                    \
    X(ATK_RATE_TO_FULL_HP_ENEMY, "atk_rate_to_full_hp_enemy", Unit, Number)                  \
    X(LOW_HP_HIGH_ATK_SPEED, "low_hp_high_atk_speed", Unit, Number)                          \
    X(LOW_HP_HIGH_ATK, "low_hp_high_atk", Unit, Number)                                      \
    X(RANDOM_ATK_RATE, "random_atk_rate", Unit, Number, Number)                              \
    X(WEAPON_DISTANCE_RATE, "weapon_distance_rate", Unit, Number)                            \
    X(ATK_BY_ENEMY_COUNT, "atk_rate_by_enemy_count", Unit, Number)                           \
    X(ATK_SPEED_BY_UNIT_COUNT, "atk_speed_by_unit_count", Unit, Number, Number, Number)      \
    X(ATK_BY_UNIT_COUNT, "atk_by_unit_count", Unit, Number, Number, Number)                  \
    X(ATK_SPEED_BY_ALL_UNIT_COUNT, "atk_sp_by_all_unit_count", Unit, Number, Number, Number) \
    X(ATK_BY_ALL_UNIT_COUNT, "atk_by_all_unit_count", Unit, Number, Number, Number)          \
    X(CRIT_BY_SAME_TAG_COUNT, "crit_by_same_tag_count", Unit, Number, Number, Number)        \
    X(ATK_BY_SAME_TAG_COUNT, "atk_by_same_tag_count", Unit, Number, Number, Number)          \
    X(HP_RECOVER_SP_BY_NEARBY_ENEMY, "hp_recover_sp_by_nearby_enemy", Unit, Number)          \
    X(ATK_BY_NEARBY_ENEMY_COUNT, "atk_by_nearby_enemy_count", Unit, Number)                  \
    X(NEW_WEAPON_EVERY_N_ATK, "new_weapon_every_n_atk", Unit, Weapon, Integer)               \
    X(CRIT_EVERY_N_ATK, "crit_every_n_atk", Unit, Integer)                                   \
    X(INK_RATE_EVERY_ATK, "ink_rate_every_atk", Unit, Number)                                \
    X(EXP_RATE_EVERY_ATK, "exp_rate_every_atk", Unit, Number)                                \
    X(HP_COST_EVERY_ATK, "hp_cost_every_atk", Unit, Integer)                                 \
    X(ADD_EXTRA_TAG, "add_extra_tag", Unit)                                                  \
    X(BUILDING_AUTO_REBORN, "building_auto_reborn", Unit)                                    \
    X(REBORN_RATE, "reborn_rate", Unit, Number)                                              \
    X(ATK_RATE_BY_DISTANCE, "atk_rate_by_distance", Unit, Number)                            \
    X(ATK_RATE_BY_HIT_COUNT, "atk_rate_by_hit_count", Unit, Number)                          \
    X(BOOM_WHEN_HIT, "boom_when_hit", Unit)                                                  \
    X(ADD_BUFF_EVERY_WAVE, "add_buff_every_wave", Unit, Buff)                                \
    X(LEVEL_UP_EVERY_WAVE, "level_up_every_wave", Unit)                                      \
    X(ATK_RATE_IF_TAG_LESS_EQUAL, "atk_rate_if_tag_less_equal", Unit, Number, Integer)       \
    X(CRIT_RATE_IF_TAG_LESS_EQUAL, "crit_rate_if_tag_less_equal", Unit, Number, Integer)     \
    X(ATK_RATE_TO_BURN_ENEMY, "atk_rate_to_burn_enemy", Unit, Number)                        \
    X(ATK_RATE_TO_POISON_ENEMY, "atk_rate_to_poison_enemy", Unit, Number)                    \
    X(WEATHER_PRODUCTION_RATE, "weather_production_rate", Weather, Resource, Number)         \
    X(WEATHER_ENEMY_SPEED_RATE, "weather_enemy_speed_rate", Weather, Number)                 \
    X(BUILDING_DURATION_RATE, "building_duration_rate", Number)                              \
    X(EXPLORE_COST_RATE, "explore_cost_rate", Number)                                        \
    X(PRODUCTION_RATE, "production_rate", Resource, Number)                                  \
    X(PRODUCTION_VALUE, "production_value", Resource, Integer)                               \
    X(ADD_SOLDIER_SELECTION_COUNT, "add_soldier_selection_count")                            \
    X(REMOVE_BUILDING_PRODUCTION_BUFF, "rm_building_production_buff", BuildingType)          \
    X(BUILDING_PRODUCTION_BUFF_RATE, "building_production_buff_rate", BuildingType, Number)  \
    X(BUILDING_RESOURCE_COST_RATE, "building_res_cost_rate", Resource, Number)               \
    X(BUILDING_RETURN_RESOURCE_RATE, "building_return_res_rate", Number)                     \
    X(EXPLORE_RETURN_RESOURCE_RATE, "explore_return_res_rate", Number)                       \
    X(LEVEL_UP_EXP_RATE, "level_up_exp_rate", Number)                                        \
    X(RES_CRIT_RATE, "res_crit_rate", Number)                                                \
    X(AUTO_UNLOCK_TILE, "auto_unlock_tile", Integer)                                         \
    X(RES_OVERDRAFT, "res_overdraft", Number)                                                \
    X(RES_INTEREST, "res_interest", Resource, Number)                                        \
    X(EXTRA_RES_RATE, "extra_res_rate", Number)                                              \
    X(RESOURCE_CONVERT, "res_convert", Resource, Resource, Number)                           \
    X(ADD_FREE_BUILDING, "add_free_building", Building, Integer)                             \
    X(ADD_FIGHT_UNIT, "add_fight_unit")
// clang-format on

enum class GameBuffType : uint8_t {
    // Has to stay first, with the value 0: BuffFieldsOf puts one empty list before the lists of
    // the real kinds, and without this entry each kind would read the fields of its neighbour. It
    // isn't in GAME_BUFF_TYPES, so it has no key of its own, and the three predicates return false
    // for it.
    NONE,
// Keeps the name and drops the key and the field types, which land in the unused `...`.
// X(ATK_RATE, "atk_rate", Unit, Number) becomes `ATK_RATE,`.
#define GAME_BUFF_TYPE(name, ...) name,
    // Numbers the kinds in list order: ADD_ELITE_ENEMY_NEXT_WAVE is 1, ENEMY_ATK is 7 and ATK_RATE
    // is 8. An entry inserted in the middle renumbers all those after it, so a kind's number is
    // only meaningful for one state of the list, while its key stays the same. A kind inserted
    // between the first and the seventh also becomes one for which IsForEnemyGenerate is true. The
    // uint8_t leaves room for 255 kinds besides NONE.
    GAME_BUFF_TYPES(GAME_BUFF_TYPE)
#undef GAME_BUFF_TYPE
};

// NONE for an unknown key.
GameBuffType GameBuffTypeByKey(std::string_view key);

// The parameter types of a buff, in the order of its entry. SPLIT_NEW_WEAPON gives Unit, Weapon,
// Integer, Integer, Number. The result is empty for NONE and for kinds without parameters, such as
// ADD_FIGHT_UNIT, so check that before reading the first element. `type` must be one of the
// enumerators, because it is used as an array index without a range check. The span points into a
// static table that is built on the first call, so callers can keep it without copying or freeing
// anything.
std::span<const BuffField> BuffFieldsOf(GameBuffType type);

// True if the buff affects soldiers or towers. The first field of its `param` names them.
bool IsForFightUnit(GameBuffType type);

// Whether the buff changes the number, experience or attack of new enemies.
bool IsForEnemyGenerate(GameBuffType type);

// True if the buff only works in one weather. The first field of its `param` names that weather.
bool NeedsWeather(GameBuffType type);
