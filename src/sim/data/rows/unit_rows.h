#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/math/fix.h"

// The tables of soldiers and weapons. Distances are in tiles, times in seconds.

enum class ShootType : int { Continuous, InstantAlongside, InstantFanShaped };

// The values of a group's soldiers at one level.
struct SoldierConfig {
    int id = 0;
    std::string key;  // The group's key, "_lv" and the level from 1.
    std::string prefab;
    int width = 1;
    int health = 1;
    Fix atk_before, atk_after;  // The time before and after the shot or blow of an attack, at speed 1.
    Fix atk_speed = Fix::One;
    Fix slight_distance, chasing_distance, atk_distance;  // The ranges of sight, pursuit (unused) and attack.
    Fix moving_speed, atk_move_speed;                     // atk_move_speed is unused.
    int weapon_id = -1;
    int weapon_id_1 = -1;  // Unused.
    int weapon_count = 1;
    ShootType shoot_type = ShootType::Continuous;
    Fix shoot_param;
    bool is_close_weapon = false;
    Fix attack_pivot_x, attack_pivot_y = Fix::Half, attack_pivot_z;  // Where shots start, relative to the soldier.
    Fix attack_pivot_euler_x, attack_pivot_euler_y;  // Rotates attack_effect down and to the right, in degrees.
    std::string atk_sound = "empty";
    std::string dead_sound = "empty";  // Unused.
    std::string attack_effect = "empty";
    std::vector<int> buffs;  // The ids of rows in game_buff_config.

    Fix AttackDuration() const { return (atk_before + atk_after) / atk_speed; }
    std::string_view GroupKey() const { return std::string_view(key).substr(0, key.find("_lv")); }

    static constexpr std::string_view Table = "soldier_config";
    std::string_view Key() const { return key; }
    RECORD(SoldierConfig, id, key, prefab, width, health, atk_before, atk_after, atk_speed, slight_distance,
           chasing_distance, atk_distance, moving_speed, atk_move_speed, weapon_id, weapon_id_1, weapon_count,
           shoot_type, shoot_param, is_close_weapon, attack_pivot_x, attack_pivot_y, attack_pivot_z,
           attack_pivot_euler_x, attack_pivot_euler_y, atk_sound, dead_sound, attack_effect, buffs)
};

struct SoldierGroupConfig {
    int id = 0;
    std::string soldier_key_prefix;
    std::vector<int> soldier_count_list;  // For each level.
    int weight = 1;
    std::string tag_1, tag_2;

    static constexpr std::string_view Table = "soldier_group_config";
    std::string_view Key() const { return soldier_key_prefix; }
    RECORD(SoldierGroupConfig, id, soldier_key_prefix, soldier_count_list, weight, tag_1, tag_2)
};

// The army's next level: its price, its daily upkeep and the experience that it gives.
struct SoldierUpgradeLevelConfig {
    int id = 0;
    std::vector<std::string> res_keys;
    std::vector<int> res_counts;
    std::vector<std::string> pro_keys;
    std::vector<int> pro_counts;
    int exp = 0;

    static constexpr std::string_view Table = "soldier_upgrade_level_config";
    RECORD(SoldierUpgradeLevelConfig, id, res_keys, res_counts, pro_keys, pro_counts, exp)
};

enum class MotionType : int { LINE, PARABOLA, BYRNNDI_WORLD, UP_DOWN, CIRCLE, ARRIVE_IMME };
enum class TargetType : int { Soldier, Enemy };  // `Soldier` also hits buildings.
enum class DamageType : int { DropPoint, PATH };

// A projectile or a strike: an arrow, a stone, the edge of a sword.
struct WeaponConfig {
    int id = 0;
    std::string key;
    std::string prefab = "close";  // "close": a strike without a projectile.
    int atk_0 = 0, atk_1 = 0;      // The damage of two simultaneous hits. Their radii are below.
    Fix atk_radius_0, atk_radius_1;
    Fix crit_rate, crit_mult;
    MotionType motion_type = MotionType::LINE;
    TargetType target = TargetType::Enemy;
    Fix motion_speed;
    Fix parabola_height;
    std::string born_effect = "empty";
    std::string destroy_effect = "empty";
    std::string end_effect = "empty";
    std::string end_sound = "empty";
    Fix targeting_radius;  // Unused.
    Fix height_offset;
    DamageType damage_type = DamageType::DropPoint;
    Fix weapon_distance;  // How far PATH weapons fly, how high UP_DOWN ones start, or the radius of CIRCLE ones.
    Fix exist_time;
    Fix damage_interval;
    float shake_value = 0;
    bool haptic = false;
    Fix hit_fly_distance, hit_fly_height;
    Fix destroy_delay;  // Seconds until a weapon disappears after its arrival.

    bool IsCloseWeapon() const { return prefab == std::string_view("close"); }

    static constexpr std::string_view Table = "weapons_config";
    static constexpr bool ByPosition = true;
    std::string_view Key() const { return key; }
    RECORD(WeaponConfig, id, key, prefab, atk_0, atk_1, atk_radius_0, atk_radius_1, crit_rate, crit_mult, motion_type,
           target, motion_speed, parabola_height, born_effect, destroy_effect, end_effect, end_sound, targeting_radius,
           height_offset, damage_type, weapon_distance, exist_time, damage_interval, shake_value, haptic,
           hit_fly_distance, hit_fly_height, destroy_delay)
};
