/*
 * Keeps every buff kind in one macro list, so that the enumerators and the key lookup are
 * generated from the same entries and can't drift apart. A user defines a macro with two
 * parameters, passes it to GAME_BUFF_TYPES, which applies it to each entry in order, and undefines
 * it afterwards. The enum uses only the name, while GameBuffTypeByKey also needs the key. The two
 * are independent: ATK_BY_ENEMY_COUNT has the key "atk_rate_by_enemy_count", so a key can't be
 * derived from its name. A new kind needs one new entry, and every line of the list but the last
 * must end in a backslash.
 */
#pragma once

#include <cstdint>
#include <string_view>

// Every kind of buff with the key that tables use, in the order of its number.
// clang-format off
#define GAME_BUFF_TYPES(X) \
    X(ADD_ELITE_ENEMY_NEXT_WAVE, "add_elite_enemy_next_wave")         \
    X(ENEMY_AMOUNT_NEXT_WAVE, "enemy_amount_next_wave")               \
    X(ENEMY_EXP_RATE_NEXT_WAVE, "enemy_exp_rate_next_wave")           \
    X(ENEMY_ATK_NEXT_WAVE, "enemy_atk_next_wave")                     \
    X(ENEMY_AMOUNT, "enemy_amount")                                   \
    X(ENEMY_EXP_RATE, "enemy_exp_rate")                               \
    X(ENEMY_ATK, "enemy_atk")                                         \
    X(ATK_RATE, "atk_rate")                                           \
    X(ATK_VALUE, "atk_value")                                         \
    X(ATK_HP_RATE, "atk_hp_rate")                                     \
    X(ATK_SPEED, "atk_speed")                                         \
    X(ATK_DISTANCE, "atk_distance")                                   \
    X(RECOVER_HP_RATE, "recover_hp_rate")                             \
    X(RECOVER_HP_VALUE, "recover_hp_value")                           \
    X(MAX_HP_RATE, "max_hp_rate")                                     \
    X(MAX_HP_VALUE, "max_hp_value")                                   \
    X(HIT_FLY_DISTANCE, "hit_fly_distance")                           \
    X(RECOVER_WHEN_KILL_RATE, "recover_when_kill_rate")               \
    X(RECOVER_WHEN_KILL_VALUE, "recover_when_kill_value")             \
    X(ADD_WEAPON_COUNT, "add_weapon_count")                           \
    X(SPLIT_NEW_WEAPON, "split_new_weapon")                           \
    X(HOLD_STILL, "hold_still")                                       \
    X(MOVING_SPEED, "moving_speed")                                   \
    X(TRAMPLE_DAMAGE, "trample_damage")                               \
    X(NEW_WEAPON_WHEN_KILL, "new_weapon_when_kill")                   \
    X(NEW_WEAPON_WHEN_HIT, "new_weapon_when_hit")                     \
    X(CRIT_RATE, "crit_rate")                                         \
    X(CRIT_MULT, "crit_mult")                                         \
    X(REDUCE_DAMAGE_RATE, "reduce_damage_rate")                       \
    X(REDUCE_DAMAGE_VALUE, "reduce_damage_value")                     \
    X(HP_RECOVER_SPEED, "hp_recover_speed")                           \
    X(HP_RECOVER_SPEED_WHEN_HURT, "hp_recover_speed_when_hurt")       \
    X(BACK_FIRE_HP_RATE, "back_fire_hp_rate")                         \
    X(BACK_FIRE_DAMAGE_RATE, "back_fire_damage_rate")                 \
    X(ADD_SOLDIER_COUNT, "add_soldier_count")                         \
    X(REBORN_SPEED_UP, "reborn_speed_up")                             \
    X(NEW_WEAPON_INTERVAL, "new_weapon_interval")                     \
    X(POISON_RATE, "poison_rate")                                     \
    X(BURN_RATE, "burn_rate")                                         \
    X(RECOVER_RATE_WHEN_HIT, "recover_rate_when_hit")                 \
    X(RECOVER_VALUE_WHEN_HIT, "recover_value_when_hit")               \
    X(ATK_RADIUS_RATE, "atk_radius_rate")                             \
    X(EXPLOSION_RATE_WHEN_KILL, "explosion_rate_when_kill")           \
    X(POISON_EXPLOSION_WHEN_KILL, "poison_explosion_when_kill")       \
    X(BURN_EXPLOSION_WHEN_KILL, "burn_explosion_when_kill")           \
    X(NEW_WEAPON_RATE_WHEN_HIT, "new_weapon_rate_when_hit")           \
    X(POISON_EXPAND_WHEN_HIT, "poison_expand_when_hit")               \
    X(BURN_EXPLOSION_WHEN_HIT, "burn_explosion_when_hit")             \
    X(CRIT_BURN, "crit_burn")                                         \
    X(CRIT_POISON, "crit_poison")                                     \
    X(CRIT_RECOVER_HP_RATE, "crit_recover_hp_rate")                   \
    X(FULL_HP_ATK_RATE, "full_hp_atk_rate")                           \
    X(ATK_RATE_TO_FULL_HP_ENEMY, "atk_rate_to_full_hp_enemy")         \
    X(LOW_HP_HIGH_ATK_SPEED, "low_hp_high_atk_speed")                 \
    X(LOW_HP_HIGH_ATK, "low_hp_high_atk")                             \
    X(RANDOM_ATK_RATE, "random_atk_rate")                             \
    X(WEAPON_DISTANCE_RATE, "weapon_distance_rate")                   \
    X(ATK_BY_ENEMY_COUNT, "atk_rate_by_enemy_count")                  \
    X(ATK_SPEED_BY_UNIT_COUNT, "atk_speed_by_unit_count")             \
    X(ATK_BY_UNIT_COUNT, "atk_by_unit_count")                         \
    X(ATK_SPEED_BY_ALL_UNIT_COUNT, "atk_sp_by_all_unit_count")        \
    X(ATK_BY_ALL_UNIT_COUNT, "atk_by_all_unit_count")                 \
    X(CRIT_BY_SAME_TAG_COUNT, "crit_by_same_tag_count")               \
    X(ATK_BY_SAME_TAG_COUNT, "atk_by_same_tag_count")                 \
    X(HP_RECOVER_SP_BY_NEARBY_ENEMY, "hp_recover_sp_by_nearby_enemy") \
    X(ATK_BY_NEARBY_ENEMY_COUNT, "atk_by_nearby_enemy_count")         \
    X(NEW_WEAPON_EVERY_N_ATK, "new_weapon_every_n_atk")               \
    X(CRIT_EVERY_N_ATK, "crit_every_n_atk")                           \
    X(INK_RATE_EVERY_ATK, "ink_rate_every_atk")                       \
    X(EXP_RATE_EVERY_ATK, "exp_rate_every_atk")                       \
    X(HP_COST_EVERY_ATK, "hp_cost_every_atk")                         \
    X(ADD_EXTRA_TAG, "add_extra_tag")                                 \
    X(BUILDING_AUTO_REBORN, "building_auto_reborn")                   \
    X(REBORN_RATE, "reborn_rate")                                     \
    X(ATK_RATE_BY_DISTANCE, "atk_rate_by_distance")                   \
    X(ATK_RATE_BY_HIT_COUNT, "atk_rate_by_hit_count")                 \
    X(BOOM_WHEN_HIT, "boom_when_hit")                                 \
    X(ADD_BUFF_EVERY_WAVE, "add_buff_every_wave")                     \
    X(LEVEL_UP_EVERY_WAVE, "level_up_every_wave")                     \
    X(ATK_RATE_IF_TAG_LESS_EQUAL, "atk_rate_if_tag_less_equal")       \
    X(CRIT_RATE_IF_TAG_LESS_EQUAL, "crit_rate_if_tag_less_equal")     \
    X(ATK_RATE_TO_BURN_ENEMY, "atk_rate_to_burn_enemy")               \
    X(ATK_RATE_TO_POISON_ENEMY, "atk_rate_to_poison_enemy")           \
    X(WEATHER_PRODUCTION_RATE, "weather_production_rate")             \
    X(WEATHER_ENEMY_SPEED_RATE, "weather_enemy_speed_rate")           \
    X(BUILDING_DURATION_RATE, "building_duration_rate")               \
    X(EXPLORE_COST_RATE, "explore_cost_rate")                         \
    X(PRODUCTION_RATE, "production_rate")                             \
    X(PRODUCTION_VALUE, "production_value")                           \
    X(ADD_SOLDIER_SELECTION_COUNT, "add_soldier_selection_count")     \
    X(REMOVE_BUILDING_PRODUCTION_BUFF, "rm_building_production_buff") \
    X(BUILDING_PRODUCTION_BUFF_RATE, "building_production_buff_rate") \
    X(BUILDING_RESOURCE_COST_RATE, "building_res_cost_rate")          \
    X(BUILDING_RETURN_RESOURCE_RATE, "building_return_res_rate")      \
    X(EXPLORE_RETURN_RESOURCE_RATE, "explore_return_res_rate")        \
    X(LEVEL_UP_EXP_RATE, "level_up_exp_rate")                         \
    X(RES_CRIT_RATE, "res_crit_rate")                                 \
    X(AUTO_UNLOCK_TILE, "auto_unlock_tile")                           \
    X(RES_OVERDRAFT, "res_overdraft")                                 \
    X(RES_INTEREST, "res_interest")                                   \
    X(EXTRA_RES_RATE, "extra_res_rate")                               \
    X(RESOURCE_CONVERT, "res_convert")                                \
    X(ADD_FREE_BUILDING, "add_free_building")                         \
    X(ADD_FIGHT_UNIT, "add_fight_unit")
// clang-format on

enum class GameBuffType : uint8_t {
    // NONE stands outside the list, so it has no key of its own and GameBuffTypeByKey returns it
    // only when a search fails. Being first, it has the number 0, which a value-initialized
    // GameBuffType also has; such a variable therefore reads as "no buff". If NONE moved below the
    // generated names, 0 would mean ADD_ELITE_ENEMY_NEXT_WAVE and every number in the list would
    // shift by one.
    NONE,
// The list passes two arguments to the macro, so `key` must be accepted here although the
// enumerator drops it. The comma after `name` separates the entries, and an enum may end with one.
// The #undef below matters: the lookup defines a macro of the same name with another body, and a
// second definition that differs is an error while the first still exists.
#define GAME_BUFF_TYPE(name, key) name,
    // The numbers follow the order of the list: ADD_ELITE_ENEMY_NEXT_WAVE becomes 1,
    // ENEMY_AMOUNT_NEXT_WAVE 2 and ATK_RATE, the eighth entry, 8. An entry inserted in the middle
    // raises the number of each later one, whereas one appended at the end leaves the existing
    // numbers alone. With uint8_t the last possible number is 255, and one more enumerator would
    // not compile. A repeated name doesn't compile either, but a repeated key does: the lookup map
    // then holds just one of the two kinds, and the other can't be found by its key.
    GAME_BUFF_TYPES(GAME_BUFF_TYPE)
#undef GAME_BUFF_TYPE
};

// NONE for an unknown key.
GameBuffType GameBuffTypeByKey(std::string_view key);
