#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/resource_pair.h"
#include "sim/math/mathd.h"

class Random;

namespace GameConfigs {
constexpr int MAX_RANDOM_LAB_ITEM_COUNT = 3;
}

// The experience that a laboratory gives every 20 seconds.
struct LabConfig {
    std::string key;  // The building's key.
    int speed = 0;

    static constexpr std::string_view Table = "lab_config";
    std::string_view Key() const { return key; }
    RECORD(LabConfig, key, speed)
};

// A discovery. It unlocks the buildings and resources that it names.
struct LabItemConfig {
    int id = 0;
    std::string key;
    std::string prerequisites = "-1";  // Ids joined by & and |, with parentheses. "-1": no condition.
    std::string cata;                  // Unused.
    std::vector<std::string> unlock_buildings;
    std::vector<std::string> unlock_resources;
    int headquarter_level = 0;
    int weight = 1;

    bool IsHeadQuarterTech() const { return key.starts_with("headquarter"); }

    static constexpr std::string_view Table = "lab_item_config";
    std::string_view Key() const { return key; }
    RECORD(LabItemConfig, id, key, prerequisites, cata, unlock_buildings, unlock_resources, headquarter_level, weight)
};

// An offer when the town gains a level: the player may build `count` more buildings of a limited kind.
struct DuplicateItemConfig {
    int id = 0;
    std::string building_key;
    int count = 0;
    int weight = 1;
    int prerequisite_lab_item = -1;

    static constexpr std::string_view Table = "duplicate_item_config";
    std::string_view Key() const { return building_key; }
    RECORD(DuplicateItemConfig, id, building_key, count, weight, prerequisite_lab_item)
};

// The experience for the town's next level. The last row is for all further levels.
struct LevelConfig {
    int level = 0;
    int need_exp = 0;
    int gain_points = 0;
    std::vector<std::string> res_keys;
    std::vector<int> res_counts;

    // `levelUpExpRate` is a factor from the player's buffs.
    int NeedExp(Fix levelUpExpRate) const { return Mathd::CeilToInt(levelUpExpRate * need_exp); }

    // Not used yet. Multiplies each count by a random factor from 0.8 to 1.5.
    std::vector<ResourceKeyPair> RandomResources(Random& random) const;

    static constexpr std::string_view Table = "level_config";
    RECORD(LevelConfig, level, need_exp, gain_points, res_keys, res_counts)
};

// A small task with a reward. The player gets one task at a time.
struct TaskConfig {
    int id = 0;
    std::string key;
    int priority = 0;
    std::string prerequisite = "-1";  // Ids of tasks, joined by & and |. "-1": no condition.
    std::string lambda;               // The name of the counting function. Its arguments are the next two fields.
    int lambda_arg_0 = -1, lambda_arg_1 = -1;
    int complete_count = 1;
    std::string complete_lambda = "empty";
    int reward_exp = 0;
    std::vector<std::string> reward_resource_keys;
    std::vector<int> reward_resource_counts;

    static constexpr std::string_view Table = "task_config";
    std::string_view Key() const { return key; }
    RECORD(TaskConfig, id, key, priority, prerequisite, lambda, lambda_arg_0, lambda_arg_1, complete_count,
           complete_lambda, reward_exp, reward_resource_keys, reward_resource_counts)
};

// A name for a soldier group's leader. The game shows the group as "Alder's company", for example.
struct LeaderNameConfig {
    int id = 0;
    std::string chinese, english;

    static constexpr std::string_view Table = "leader_name_config";
    RECORD(LeaderNameConfig, id, chinese, english)
};

// A difficulty. The lists from enemy_hp to need_stars contain the values for its levels.
struct DifficultyConfig {
    int level = 0;
    Fix building_hp_mult = Fix::One;
    std::vector<int> elit_enemy_list;
    std::vector<int> boss_list;
    std::vector<std::string> map_list;
    bool endless = false;
    std::vector<Fix> enemy_hp, enemy_attack, enemy_moving;
    std::vector<float> score_mult;
    std::vector<float> card_level;
    std::vector<int> need_stars;
    std::string enemy_prefab;
    // Selects the waves in EnemyGenerateConfig by their `mode`. The very first level ignores it.
    std::string enemy_mode;
    int time = 0;

    static constexpr std::string_view Table = "difficulty_config";
    RECORD(DifficultyConfig, level, building_hp_mult, elit_enemy_list, boss_list, map_list, endless, enemy_hp,
           enemy_attack, enemy_moving, score_mult, card_level, need_stars, enemy_prefab, enemy_mode, time)
};

// A special rule. Difficulties below `lock_difficulty` don't have it.
struct DifficultySelectionConfig {
    int id = 0;
    std::string key;
    int lock_difficulty = 0;
    float score_mult = 1;
    bool show = true;

    static constexpr std::string_view Table = "difficulty_selection_config";
    std::string_view Key() const { return key; }
    RECORD(DifficultySelectionConfig, id, key, lock_difficulty, score_mult, show)
};
