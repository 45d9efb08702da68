#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/data/rows/item_quality.h"
#include "sim/math/fix.h"

// The tables of items, cards and the progress of accounts.

enum class ItemType : int { Currency, SoldierCard, Advice, TowerCard, BuildingCard, TreasureBox, Common };

// The ids of the items that are currencies.
enum class MoneyType : int { Diamond, Coin, Exp, BattlePassExp };

struct ItemConfig {
    int id = 0;
    std::string detailed_key;  // For cards: the key in FightCardConfig or BuildingCardConfig.
    bool default_item = false;
    ItemType type = ItemType::Currency;
    ItemQuality quality = ItemQuality::Green;
    float camera_distance = 0;
    std::string icon;

    bool IsFightCard() const { return type == ItemType::SoldierCard || type == ItemType::TowerCard; }
    bool IsCard() const { return IsFightCard() || type == ItemType::BuildingCard; }

    static constexpr std::string_view Table = "item_config";
    RECORD(ItemConfig, id, detailed_key, default_item, type, quality, camera_distance, icon)
};

// The card of a soldier group or a tower at one of its levels.
struct FightCardConfig {
    int id = 0;
    std::string key;
    int level = 0;
    int upgrade_need_exp = -1;  // -1 at the highest level.
    int upgrade_need_coin = 0;
    Fix health_mul = Fix::One, atk_mul = Fix::One;
    int b_c_add = 0;  // Additional shots in each attack.
    Fix slight_mul = Fix::One, atk_radiu_mul = Fix::One, atk_speed_mul = Fix::One, move_mul = Fix::One;
    Fix weapon_dis_mul = Fix::One, hit_dis_mul = Fix::One;
    int group_add = 0;  // Additional soldiers in a group, or towers in stock.
    std::vector<int> buffs;

    bool IsMaxLevel() const { return upgrade_need_exp == -1; }

    static constexpr std::string_view Table = "fight_card_config";
    RECORD(FightCardConfig, id, key, level, upgrade_need_exp, upgrade_need_coin, health_mul, atk_mul, b_c_add,
           slight_mul, atk_radiu_mul, atk_speed_mul, move_mul, weapon_dis_mul, hit_dis_mul, group_add, buffs)
};

// How a card improves some buildings. The lists of numbers have an entry for each level. An empty list changes nothing.
struct BuildingCardConfig {
    int id = 0;
    std::string key;
    std::vector<std::string> building_list;
    std::vector<int> level_exp_list, level_coin_list;
    std::vector<Fix> pro_buff_list, cap_buff_list, res_mines_buff_list, res_add_buff_list, exp_buff_list,
        buff_ratio_list;

    static constexpr std::string_view Table = "building_card_config";
    std::string_view Key() const { return key; }
    RECORD(BuildingCardConfig, id, key, building_list, level_exp_list, level_coin_list, pro_buff_list, cap_buff_list,
           res_mines_buff_list, res_add_buff_list, exp_buff_list, buff_ratio_list)
};

struct HeroConfig {
    int id = 0;
    std::string key;
    std::vector<int> card_list;
    int unlock_min_count = 0;
    int unlock_coin = 0;
    bool default_hero = false;

    static constexpr std::string_view Table = "hero_config";
    static constexpr bool ByPosition = true;
    std::string_view Key() const { return key; }
    RECORD(HeroConfig, id, key, card_list, unlock_min_count, unlock_coin, default_hero)
};

enum class TreasureBoxType : int { FightCard, BuildingCard, AllCard, FixedCardPool, FixedCardAndCount };

struct TreasureBoxConfig {
    int id = 0;  // Also the id of this box in ItemConfig.
    int coin_min = 0, coin_max = 0;
    int diamond_min = 0, diamond_max = 0;
    TreasureBoxType box_type = TreasureBoxType::FightCard;
    int card_count = 0;
    int different_card_count = 0;
    std::vector<int> guarantee_count_list;
    std::vector<int> weight_list;
    std::vector<int> different_card_weight_list;
    int need_time = 0;
    int key_to_open = -1;  // The id of an item.
    std::vector<int> fixed_card_pool, fixed_card_count_list;

    static constexpr std::string_view Table = "treasure_box_config";
    RECORD(TreasureBoxConfig, id, coin_min, coin_max, diamond_min, diamond_max, box_type, card_count,
           different_card_count, guarantee_count_list, weight_list, different_card_weight_list, need_time, key_to_open,
           fixed_card_pool, fixed_card_count_list)
};

struct IapConfig {
    bool consumable = false;
    int diamond_value = 0;
    std::string iap_id;
    std::string icon_key;
    bool open = false;
    std::string price;  // The key of a text. Only set in IapManager's copies.

    static constexpr std::string_view Table = "iap_config";
    std::string_view Key() const { return iap_id; }
    RECORD(IapConfig, consumable, diamond_value, iap_id, icon_key, open, Unsaved(price))
};

struct UserLevelConfig {
    int level = 0;
    int level_score = 0;
    std::vector<int> item_list, count_list;
    int unlock_difficulty = -1;

    static constexpr std::string_view Table = "user_level_config";
    RECORD(UserLevelConfig, level, level_score, item_list, count_list, unlock_difficulty)
};

struct AttendanceRewardConfig {
    int day_count = 0;
    std::vector<int> item_list, count_list;
    std::string icon;

    static constexpr std::string_view Table = "attendance_rewards";
    RECORD(AttendanceRewardConfig, day_count, item_list, count_list, icon)
};

// The reward for an endless run with at least `score` kills. Rows are in ascending order.
struct EndlessRewardConfig {
    int score = 0;
    std::vector<int> item_list, count_list;
    int treasure_box_id = -1;

    static constexpr std::string_view Table = "endless_rewards";
    RECORD(EndlessRewardConfig, score, item_list, count_list, treasure_box_id)
};

// `convert_time` is the number of chances to improve a match's treasure box. The row at index n is for n explore
// points.
struct ExploreBoxConfig {
    int count = 0;
    int convert_time = 0;

    static constexpr std::string_view Table = "explore_box_config";
    RECORD(ExploreBoxConfig, count, convert_time)
};

struct BattlePassConfig {
    int pass_id = 0;  // Negative for the player's first pass.
    int level = 0;
    int exp = 0;
    std::vector<int> item_list, count_list;

    static constexpr std::string_view Table = "battle_pass_config";
    RECORD(BattlePassConfig, pass_id, level, exp, item_list, count_list)
};

struct BattleExpRulesConfig {
    std::string key;
    float ratio = 0;
    int max = 0;

    static constexpr std::string_view Table = "battle_exp_rules";
    std::string_view Key() const { return key; }
    RECORD(BattleExpRulesConfig, key, ratio, max)
};

enum class AchievementType : int { MAP, BUFF, CARD, HERO, ENEMY, BUILDING };

struct AchievementConfig {
    int id = 0;
    std::string key;
    std::string target;
    AchievementType type = AchievementType::MAP;
    std::vector<int> progress_list, exp_list;

    static constexpr std::string_view Table = "achievement_config";
    RECORD(AchievementConfig, id, key, target, type, progress_list, exp_list)
};

struct BeginnerTaskConfig {
    int id = 0;
    std::string key;
    int target_progress = 0;
    int coin = 0;

    static constexpr std::string_view Table = "beginner_task_config";
    RECORD(BeginnerTaskConfig, id, key, target_progress, coin)
};

// Day 0 has the tasks with the ids 0 to `task_count` - 1 in BeginnerTaskConfig. Each later day has the next
// `task_count` ids.
struct BeginnerTaskDayConfig {
    int day = 0;
    int reward_item = 0;
    int task_count = 0;

    static constexpr std::string_view Table = "beginner_task_day_config";
    RECORD(BeginnerTaskDayConfig, day, reward_item, task_count)
};

// A division of the versus ladder. It has `sub_division` steps of `division_star` stars each.
struct BattleDivisionConfig {
    int division = 0;  // The row's index in the table.
    int sub_division = 0;
    int division_star = 0;

    static constexpr std::string_view Table = "battle_division_config";
    RECORD(BattleDivisionConfig, division, sub_division, division_star)
};

// The game and its messages count divisions from 1, but `level` counts them from 0.
struct DivisionConfig {
    int level = 0;                   // The row's index in the table.
    int count = 0;                   // The minimum score of the division.
    std::vector<int> sub_divisions;  // The minimum scores of its parts.

    static constexpr std::string_view Table = "division_config";
    RECORD(DivisionConfig, level, count, sub_divisions)
};

// The scores that a settlement adds in each division. The first row is for the last place of a group.
struct DivisionRankLine {
    int level_0 = 0, level_1 = 0, level_2 = 0, level_3 = 0, level_4 = 0, level_5 = 0;

    static constexpr std::string_view Table = "division_rank";
    RECORD(DivisionRankLine, level_0, level_1, level_2, level_3, level_4, level_5)
};
