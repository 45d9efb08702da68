#pragma once

#include <numeric>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/resource_pair.h"
#include "sim/math/fix.h"

struct EnemyConfig {
    int id = 0;
    std::string key;
    std::string prefab_key;
    std::string enemy_group;
    int atk = 0;
    int health = 1;
    Fix atk_duration = Fix::One;
    Fix atk_hit;  // Unused.
    Fix atk_distance;
    Fix moving_speed;       // Tiles per second.
    int dead_convert = -1;  // Only an enemy with -1 gives experience when it is killed.
    Fix exp;
    std::string dead_effect = "empty";
    Fix hit_fly_rate = Fix::One;
    int explosion_weapon = -1;
    bool elite_enemy = false;
    Fix radius = Fix(0.25);  // Other enemies try to stay outside this radius.
    Fix weight = Fix::Half;  // When two enemies meet, the one with the higher weight gives way more.

    static constexpr std::string_view Table = "enemy_config";
    static constexpr bool ByPosition = true;
    std::string_view Key() const { return key; }
    RECORD(EnemyConfig, id, key, prefab_key, enemy_group, atk, health, atk_duration, atk_hit, atk_distance,
           moving_speed, dead_convert, exp, dead_effect, hit_fly_rate, explosion_weapon, elite_enemy, radius, weight)
};

// The special behaviour of a large enemy. "Fields" are the parts of its `custom_args`, separated by "|".
enum class MonoEnemyVariant : int {
    Plain,
    // Converts nearby enemies into others. `custom_args`: "radius|new enemy ids|chance per mille|inner attack radius",
    // for example "5|1-2|500|1.5".
    BossHorse,
    BossSnowMaiden,       // Heals itself or its partner. `custom_args`: "partner's key|attack effect's key".
    GenerateWeapon,       // Fires a weapon. Field: the weapon's id.
    WithRepeatingWeapon,  // Fires a weapon and shows its ammunition. Field: the weapon's id.
    WithAttackEndVfx,     // Shows an effect when it attacks. `custom_args`: the effect's key.
    DeadAfterAttack,
    // Keeps walking while it attacks. Dies when only invincible enemies are left, except in GameMode::Battle.
    DeadWhenOthersAllKilled,
};

// A large enemy, which has its own behaviour.
struct MonoEnemyConfig {
    int id = 0;
    int enemy_id = 0;  // The EnemyConfig with its health and speed.
    std::string key;
    std::string prefab_key;
    std::vector<int> carrying_enemies;  // The ids of the elites on a boss's map. Empty for other enemies.
    int repeat_count = 0;               // Additional strikes of each attack.
    int atk = 0;                        // Negative: no damage. Unused if its `variant` fires a weapon.
    Fix atk_before, atk_after, atk_radius, damage_radius;
    Fix skill_before, skill_after, skill_cd;  // All 0: no skill.
    Fix dying_time;
    Fix height;
    bool need_search = false;
    bool show_alert = false;
    std::string custom_args;
    MonoEnemyVariant variant = MonoEnemyVariant::Plain;
    Fix attack_pivot_x, attack_pivot_y = 1, attack_pivot_z;  // The start of its shots. z points forwards.

    bool IsBoss() const { return !carrying_enemies.empty(); }

    static constexpr std::string_view Table = "mono_enemy_config";
    std::string_view Key() const { return key; }
    RECORD(MonoEnemyConfig, id, enemy_id, key, prefab_key, carrying_enemies, repeat_count, atk, atk_before, atk_after,
           atk_radius, damage_radius, skill_before, skill_after, skill_cd, dying_time, height, need_search, show_alert,
           custom_args, variant, attack_pivot_x, attack_pivot_y, attack_pivot_z)
};

// One wave for a mode and a map generator. The waves come in the order of the table.
struct EnemyGenerateConfig {
    // This id in enemy_id_list means a random enemy from the `carrying_enemies` of the map's boss.
    static constexpr int Elite = 999;

    int id = 0;
    std::string mode;
    int generator = 0;
    std::vector<int> enemy_id_list, enemy_count_list;
    int time = 0;               // The start, in seconds of match time.
    int force_finish_time = 0;  // In the last wave: seconds until the match is won even if enemies are left. 0: never.
    int end_enemy_time = 0;     // In the last wave: seconds until invincible enemies come. 0: never.
    Fix generate_interval = Fix::One;  // Seconds between two troops of `generate_count` enemies.
    int generate_count = 1;
    std::vector<int> boss_events;
    std::vector<int> day_list;  // The directions that the wave comes from.
    int boss_count = 0;         // The number of directions that have the map's boss.

    // The number of enemies that come from each direction, before buffs and without the boss.
    int EnemyCount() const { return std::reduce(enemy_count_list.begin(), enemy_count_list.end()); }

    static constexpr std::string_view Table = "enemy_generate_config";
    RECORD(EnemyGenerateConfig, id, mode, generator, enemy_id_list, enemy_count_list, time, force_finish_time,
           end_enemy_time, generate_interval, generate_count, boss_events, day_list, boss_count)
};

// An offer before a wave. It can give or cost resources, and change the enemies.
struct BossEventConfig {
    int id = 0;
    std::vector<std::string> res_keys;
    std::vector<int> res_counts;
    std::vector<int> buffs;

    std::vector<ResourceKeyPair> Resources() const { return PairResources(res_keys, res_counts); }

    static constexpr std::string_view Table = "boss_event_config";
    RECORD(BossEventConfig, id, res_keys, res_counts, buffs)
};

enum class ExploreEventType : int { OuterReward, Enemy, ResReward };

struct ExploreEventConfig {
    int id = 0;
    ExploreEventType type = ExploreEventType::OuterReward;
    std::string param1, param2, param3;
    int weight = 1;

    static constexpr std::string_view Table = "explore_event_config";
    RECORD(ExploreEventConfig, id, type, param1, param2, param3, weight)
};

enum class CardType : int { Attack, Defense, Puncture, Survive };

struct BattleCardConfig {
    int id = 0;
    CardType type = CardType::Attack;
    std::vector<std::string> res_key_list;
    std::vector<int> res_count_list;
    std::vector<int> buff_list;
    bool required = false;
    int level = 0;
    int quality = 0;

    // The resources that the card takes from its victim.
    std::vector<ResourceKeyPair> RobbingResourceList() const { return PairResources(res_key_list, res_count_list); }

    static constexpr std::string_view Table = "battle_card_config";
    RECORD(BattleCardConfig, id, type, res_key_list, res_count_list, buff_list, required, level, quality)
};
