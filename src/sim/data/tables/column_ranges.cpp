#include "sim/data/tables/column_ranges.h"

#include <fmt/format.h>

#include <algorithm>
#include <climits>
#include <cmath>

#include "sim/math/fix.h"

namespace {

// The limits are wide. They prevent crashes, endless loops and overflows, not unbalanced values.
namespace Within {
constexpr ColumnRange AnyInt = {INT_MIN, INT_MAX};
constexpr ColumnRange RowId = {-1, INT_MAX};  // -1: no row.
constexpr ColumnRange Level = {0, 1000};
constexpr ColumnRange Count = {0, 1000};
constexpr ColumnRange Weight = {0, 100'000};
constexpr ColumnRange Gain = {0, 1'000'000};
constexpr ColumnRange Cost = {-1'000'000, 0};
constexpr ColumnRange GainOrCost = {-1'000'000, 1'000'000};
constexpr ColumnRange Health = {1, 10'000'000};
constexpr ColumnRange Damage = {0, 1'000'000};
constexpr ColumnRange Seconds = {0, 86'400};
constexpr ColumnRange Tiles = {0, 200};  // Also tiles per second.
constexpr ColumnRange Part = {0, 1};
constexpr ColumnRange Ratio = {0, 100};
constexpr ColumnRange Divisor = {0.01, 100};  // Never 0: used for divisors, and for enemy_hp.
}  // namespace Within

struct RangedColumns {
    std::string_view names;  // Separated by blanks. "height" also covers nested columns, such as "regions.height".
    ColumnRange range;
};

struct TableRanges {
    std::string_view table;
    std::vector<RangedColumns> columns;
};

const std::vector<TableRanges>& RangesOfTables() {
    using namespace Within;
    // clang-format off: a line for each range.
    static const std::vector<TableRanges> Ranges = {
        // The town
        {"building_config",
         {{"next", RowId},
          {"build_duration", Seconds},
          {"building_max_count", {-1, 100'000}},
          {"width", {1, 6}},  // Wider buildings have no graphics for rails and ruins.
          {"vision_radius", {0, 100}},
          {"health_max", Health}}},
        {"building_resource_config",
         {{"resource_modification_list.count", GainOrCost}, {"repair_resource_list.count", Cost}}},
        {"building_production_config",
         {{"productivity_factor", {0, 10}},
          {"cover_width", {0, 32}},
          {"resource_production_list.count", {-10'000, 10'000}}}},
        {"building_property_config",
         {{"gain_exp", {0, 10'000}}, {"building_buffs game_buffs", RowId}, {"buff_width", Tiles}}},
        {"building_cap_config", {{"capacity_modification_list.count", Gain}}},
        {"building_production_buff_config", {{"buff_ratio", Ratio}}},
        {"buff_config", {{"gain_exp power", {-10'000, 10'000}}, {"from_building to_building combine", RowId}}},
        {"resource_config", {{"score", Count}}},
        {"nr_resource_config",
         {{"variant_count", {1, 100}},
          {"remove_cost_num", Cost},
          {"remove_obtain_num", Gain},
          {"remove_time", Seconds}}},

        // Defenders
        {"soldier_config",
         {{"width", {1, 6}},
          {"health", Health},
          {"atk_before atk_after", Seconds},
          {"atk_speed", Divisor},
          {"slight_distance chasing_distance atk_distance moving_speed atk_move_speed", Tiles},
          {"attack_pivot_x attack_pivot_y attack_pivot_z", {-10, 10}},
          {"attack_pivot_euler_x attack_pivot_euler_y", {-180, 180}},
          {"weapon_id weapon_id_1 buffs", RowId},
          {"weapon_count", {0, 100}},
          {"shoot_param", {0, 360}}}},
        {"soldier_group_config", {{"soldier_count_list", {1, 100}}, {"weight", Weight}}},
        {"soldier_upgrade_level_config", {{"res_counts pro_counts", Cost}, {"exp", Gain}}},
        {"weapons_config",
         {{"atk_0 atk_1", Damage},
          {"atk_radius_0 atk_radius_1 motion_speed parabola_height targeting_radius weapon_distance", Tiles},
          {"hit_fly_distance hit_fly_height", Tiles},
          {"height_offset", {-200, 200}},
          {"crit_rate", Part},
          {"crit_mult shake_value", Ratio},
          {"exist_time damage_interval destroy_delay", Seconds}}},
        {"building_weapon_config",
         {{"atk_speed", Divisor},
          {"atk_duration atk_hit targeting_time", Seconds},
          {"atk_radius", Tiles},
          {"attack_pivot_x attack_pivot_y attack_pivot_z", {-10, 10}},
          {"weapons_count", {0, 100}},
          {"buffs", RowId}}},
        {"defence_tower_config", {{"count_list", Count}, {"charge_duration", Seconds}, {"weight", Weight}}},
        {"bond_tag_buff_config", {{"count", Count}, {"buffs", RowId}}},

        // Enemies
        {"enemy_config",
         {{"atk", Damage},
          {"health", Health},
          {"atk_duration", Seconds},
          {"atk_hit", Part},
          {"atk_distance moving_speed", Tiles},
          {"dead_convert explosion_weapon", RowId},
          {"exp", {0, 10'000}},
          {"hit_fly_rate", Ratio},
          {"radius", {0, 0.5}},  // Enemies only avoid others within 1 tile, so larger ones would overlap.
          {"weight", Part}}},
        {"mono_enemy_config",
         {{"enemy_id carrying_enemies", RowId},
          {"repeat_count", {0, 100}},
          {"atk", GainOrCost},
          {"atk_before atk_after skill_before skill_after skill_cd dying_time", Seconds},
          {"atk_radius damage_radius height", Tiles},
          {"attack_pivot_x attack_pivot_y attack_pivot_z", {-10, 10}}}},
        {"enemy_generate_config",
         {{"generator enemy_id_list boss_events", RowId},
          {"enemy_count_list", {0, 10'000}},
          {"time force_finish_time end_enemy_time generate_interval", Seconds},
          {"generate_count", {1, 1000}},
          {"day_list boss_count", {0, 100}}}},
        {"boss_event_config", {{"res_counts", GainOrCost}, {"buffs", RowId}}},
        {"explore_event_config", {{"weight", Weight}}},

        // Progress in a match, and cards
        {"game_buff_config", {{"life_time", {0, Seconds.most, true}}}},
        {"in_game_buff_config",
         {{"buff_list", RowId},
          {"weight", Weight},
          {"constraint", {0, INT_MAX}},
          {"target_max_count global_max_count", {-1, 1000}}}},
        {"leader_buff_config", {{"buffs", RowId}, {"weight", Weight}, {"difficulty", Level}}},
        {"endless_buff_config",
         {{"buffs", RowId}, {"weight", Weight}, {"price", Gain}, {"level", Level}, {"max_count", {-1, 1000}}}},
        {"lab_config", {{"speed", {0, 10'000}}}},
        {"lab_item_config", {{"headquarter_level", Level}, {"weight", Weight}}},
        {"duplicate_item_config", {{"count", Count}, {"weight", Weight}, {"prerequisite_lab_item", RowId}}},
        {"level_config",
         {{"level", Level},
          {"need_exp", {1, Gain.most}},  // With 0, the town could gain a level without experience.
          {"gain_points", Count},
          {"res_counts", Gain}}},
        {"task_config",
         {{"priority lambda_arg_0 lambda_arg_1", AnyInt}, {"complete_count reward_exp reward_resource_counts", Gain}}},
        {"battle_card_config", {{"res_count_list", Gain}, {"buff_list", RowId}, {"level quality", Level}}},
        {"fight_card_config",
         {{"level", Level},
          {"upgrade_need_exp upgrade_need_coin", {-1, Gain.most}},
          {"health_mul atk_speed_mul", {0.01, 10}},
          {"atk_mul slight_mul atk_radiu_mul move_mul weapon_dis_mul hit_dis_mul", {0, 10}},
          {"b_c_add group_add", {0, 100}},
          {"buffs", RowId}}},
        {"building_card_config",
         {{"level_exp_list level_coin_list", {-1, Gain.most}},
          {"pro_buff_list cap_buff_list res_mines_buff_list res_add_buff_list exp_buff_list buff_ratio_list",
           {0, 10}}}},

        // Maps and difficulties
        {"map_generator_config",
         {{"seed", {0, 1'000'000'000}},
          {"mapWidth", {20, 240}},   // Larger maps take too long to generate.
          {"extendWidth", {2, 30}},  // The margin around the map, where enemies gather.
          {"BigXWidth", {1, 60}},
          {"noiseScale", {1, 1000}},
          {"octaves", {1, 8}},
          {"persistence", {0, 2}},
          {"lacunarity", {1, 4}},
          {"offset.x offset.y", {-100'000, 100'000}},
          {"centrality regions.height productivity_regions TreeDiffMin TreeDiffMax", {-100, 100}},
          {"NonNoiseLayers.height", Part}}},
        {"terrain_config",
         {{"labor_weight soldier_weight", {1, 1000, true}},  // Pathfinding can't trace a path of cost 0.
          {"enemy_weight pri", {-1, 1000}}}},
        {"map_config", {{"generators environment levels", {0, INT_MAX}}}},
        {"multi_player_map_config", {{"map_list", RowId}, {"max_player_count", {0, 100}}}},
        {"endless_config", {{"level", Level}, {"wave_count", Count}, {"map_list", RowId}}},
        {"environment_config", {{"day_length_by_index", {1, Seconds.most}}, {"season_delimiter", Seconds}}},
        {"env_config", {{"parallel_light_intensity waterFoamSpeed waterWaveSpeed", Ratio}, {"x y z", {-360, 360}}}},
        {"weather_config", {{"duration start_time", Seconds}}},
        {"difficulty_config",
         {{"level card_level need_stars", Level},
          {"building_hp_mult", {0.01, 10}},
          {"elit_enemy_list boss_list", RowId},
          {"enemy_hp", Divisor},
          {"enemy_attack enemy_moving score_mult", Ratio},
          {"time", {0, 1000}}}},  // In minutes.
        {"difficulty_selection_config", {{"lock_difficulty", Level}, {"score_mult", Ratio}}},

        // Accounts. `level` is at most 63, because a 64-bit integer stores which level rewards are claimed.
        {"item_config", {{"camera_distance", Tiles}}},
        {"hero_config", {{"card_list", RowId}, {"unlock_min_count", Count}, {"unlock_coin", Gain}}},
        {"treasure_box_config",
         {{"coin_min coin_max diamond_min diamond_max need_time", Gain},
          {"card_count different_card_count guarantee_count_list fixed_card_count_list", Count},
          {"weight_list different_card_weight_list", Weight},
          {"key_to_open fixed_card_pool", RowId}}},
        {"iap_config", {{"diamond_value", Gain}}},
        {"user_level_config",
         {{"level", {0, 63}}, {"level_score count_list", Gain}, {"item_list unlock_difficulty", RowId}}},
        {"attendance_rewards", {{"day_count", {0, 6}}, {"item_list", RowId}, {"count_list", Gain}}},
        {"endless_rewards", {{"score count_list", Gain}, {"item_list treasure_box_id", RowId}}},
        // `convert_time` is the number of chances to improve a box.
        {"explore_box_config", {{"count", Count}, {"convert_time", {0, 10}}}},
        {"battle_pass_config",
         {{"pass_id", {-1, Count.most}}, {"level", {0, 63}}, {"exp count_list", Gain}, {"item_list", RowId}}},
        {"battle_exp_rules", {{"ratio", {1, Gain.most}}, {"max", Count}}},
        {"achievement_config", {{"progress_list", {1, Gain.most}}, {"exp_list", Gain}}},
        {"beginner_task_config", {{"target_progress", {1, Gain.most}}, {"coin", Gain}}},
        // `task_count` is at most 3, because the game shows no more tasks.
        {"beginner_task_day_config", {{"day", Count}, {"reward_item", RowId}, {"task_count", {1, 3}}}},
        {"battle_division_config", {{"division", Count}, {"sub_division division_star", {1, Count.most}}}},
        {"division_config", {{"level", {0, 5}}, {"count sub_divisions", Gain}}},
        {"division_rank", {{"level_0 level_1 level_2 level_3 level_4 level_5", GainOrCost}}},
        {"story_map_config",
         {{"map_id next_list item_list", RowId}, {"node_offset", {-10, 100}}, {"item_count_list", Gain}}},

        // Prices and rewards
        {"commodity_config",
         {{"coin_price diamond_price coin diamond count_list", Gain},
          {"item_list", RowId},
          {"weight_list", Weight},
          {"buy_max", {-1, Count.most}}}},
        {"daily_store_config", {{"item_count", {1, Count.most}}, {"price", Gain}}},
        {"score_rule_config", {{"score multiplier", {0, 10'000}}, {"most", Gain}}},
        {"match_reward_config", {{"item", RowId}, {"base most", Gain}, {"score", {1, Gain.most}}}},
        {"rank_reward_config", {{"place", Count}, {"item_list", RowId}, {"count_list", Gain}}},

        // All parameters may be 0, because a missing parameter is 0.
        {"param_config",
         {{"AUTO_UNLOCK_TILE_INTERVAL BUILDING_AUTO_REBORN_TIME ASK_FOR_RESOURCE_CD SOLDIER_REBORN_TIME", Seconds},
          {"BURT_INTERVAL BURT_TIME POISON_INTERVAL POISON_TIME SKIP_TIME_BUTTON_SHOW_TIME", Seconds},
          {"TIMELINE_SHOW_LENGTH MATCH_ROOM_LOSE_TIME", Seconds},
          {"BUILDING_REPAIR_SPEED RES_OVERDRAFT_REDUCE_RATE WEAPON_ATTACK_SOLDIER_DISCOUNT ENEMY_HITFLY_DECAY", Part},
          {"BOX_UPGRADE_RATE", Part},
          {"BUILDING_REPAIR_NEARBY_ENEMY_RADIUS CHECK_NEARBY_ENEMY_DISTANCE POISON_EXPAND_RADIUS", Tiles},
          {"BOSS_SHOW_CAMERA_HEIGHT", Tiles},
          {"RESOURCE_CRIT_MULT GAME_ENEMY_ATK_MULT_PARAM GAME_ENEMY_HP_MULT_PARAM GAME_SCORE_MULT_PARAM", Ratio},
          {"ENDLESS_ENEMY_ATTACK_MUL ENDLESS_ENEMY_HEALTH_MUL ENDLESS_ENEMY_MOVING_MUL", Ratio},
          {"BURN_DAMAGE POISON_DAMAGE", Damage},
          {"ECONOMY_SYS_LEVELS GAME_MAP_REROLL_COST ENDLESS_BASE_COIN ENDLESS_COIN_EVERY_MIN", Gain},
          {"ENDLESS_COIN_EVERY_WAVE MISSED_BOX_COIN", Gain},
          {"MAX_EXPLORE_POINT_COUNT MAX_FIGHT_UNIT_COUNT ONLINE_MAX_FIGHT_UNIT_COUNT RANDOM_BUFF_COUNT", Count},
          {"BATTLE_FINAL_ENEMY_WAVE_COUNT MATCH_ROOM_INIT_CARD_COUNT MATCH_ROOM_INIT_RAND_POOL", Count},
          {"MATCH_ROOM_RAND_POOL_GROW_SPEED MATCh_ROOM_CARD_EACH MATCh_ROOM_CARD_RATIO LOADING_TIPS_COUNT", Count},
          {"TREASURE_BOX_SLOT_COUNT OPEN_BOX_NOTIFICATION_COUNT DIVISION_CHANGED_NOTIFICATION_COUNT", Count},
          {"MAX_TICKET_COUNT", Count},
          {"COO_ROOM_UNLOCK_LEVEL", Level},
          {"ECONOMY_SYS_BUFF BURN_EXPLOSION_WEAPON_ID HIT_BURN_EXPLOSION_WEAPON_ID POISON_EXPLOSION_WEAPON_ID", RowId},
          {"BOOM_WEAPON_ID INVINCIBLE_ENEMY_ID BATTLE_FINAL_ENEMY_ID WEAK_GUIDE_GAMES", RowId},
          {"FIRST_GAME_TREASURE_BOX_ID EXPLORE_EVENT_QUALITY_BOX_LIST", RowId},
          {"BATTLE_MODE_START_TIME_DAILY BATTLE_MODE_END_TIME_DAILY SECONDS_TREASURE_BOX_COST_ONE_DIAMOND",
           {0, INT_MAX}},
          {"TICKET_UPDATE_INTERVAL BATTLE_PASS_LENGTH", {0, INT_MAX}},
          {"TASK_UPDATE_TIME_OFFSET", AnyInt},
          {"BATTLE_PASS_START_TIME", {0, 1e15}}}},
    };
    // clang-format on
    return Ranges;
}

// Pairs of lists that must have the same length, in every table that has both.
constexpr std::pair<std::string_view, std::string_view> PairedLists[] = {
    {"enemy_id_list", "enemy_count_list"},
    {"res_keys", "res_counts"},
    {"pro_keys", "pro_counts"},
    {"res_key_list", "res_count_list"},
    {"reward_resource_keys", "reward_resource_counts"},
    {"limit_building_type_list", "limit_resource_list"},
    {"item_list", "count_list"},
    {"item_list", "item_count_list"},
    {"progress_list", "exp_list"},
    {"level_exp_list", "level_coin_list"},
};

bool NamesColumn(std::string_view names, std::string_view path) {
    while (!names.empty()) {
        const std::string_view name = names.substr(0, names.find(' '));
        if (path == name || (path.ends_with(name) && path[path.size() - name.size() - 1] == '.')) return true;
        names.remove_prefix(std::min(name.size() + 1, names.size()));
    }
    return false;
}

std::optional<double> NumberInCell(Cell cell) {
    if (cell.Is<int>()) return cell.As<int>();
    if (cell.Is<int64_t>()) return double(cell.As<int64_t>());
    if (cell.Is<float>()) return cell.As<float>();
    if (cell.Is<Fix>()) return std::round(double(cell.As<Fix>()) * 10000) / 10000;  // Removes Fix's rounding error.
    return std::nullopt;
}

std::string NameOfRow(Cell row) {
    for (const char* column : {"key", "building_key", "soldier_key_prefix", "season_key"}) {
        if (const std::optional<Cell> key = row.Find(column)) return key->As<std::string>();
    }
    if (const std::optional<Cell> id = row.Find("id")) return fmt::format("row {}", id->As<int>());
    if (const std::optional<Cell> level = row.Find("level")) return fmt::format("level {}", level->As<int>());
    const std::optional<Cell> terrain = row.Find("terrain");
    return terrain ? std::string(terrain->Type().enumerators[size_t(terrain->Enumerator() + 1)]) : "";
}

struct RangeCheck {
    void Check(Cell cell, const std::string& path) {
        if (cell.Kind() == CellKind::List) {
            for (size_t place = 0; place < cell.Count(); ++place) Check(cell[place], path);
        } else if (cell.Kind() == CellKind::Record) {
            for (const TableColumn& column : cell.Type().columns)
                Check(cell[column], path + (path.empty() ? "" : ".") + std::string(column.name));
        } else if (const std::optional<double> number = NumberInCell(cell)) {
            const ColumnRange* range = FindColumnRange(table, path);
            if (!range || range->Contains(*number)) return;
            Add(path, fmt::format("should be {}from {} to {}, not {}", range->orMinusOne ? "-1 or " : "", range->least,
                                  range->most, *number));
        }
    }

    void Add(std::string column, std::string problem) {
        wrong.push_back({std::string(table), NameOfRow(row), std::move(column), std::move(problem)});
    }

    std::string_view table;
    Cell row;
    std::vector<WrongCell>& wrong;
};

std::string DescribeWrongCells(const std::vector<WrongCell>& cells) {
    std::string text;
    for (const auto& [table, row, column, problem] : cells)
        text += fmt::format("{}{}, {}{}{}: {}", text.empty() ? "" : "\n", table, row, row.empty() ? "" : ", ", column,
                            problem);
    return text;
}

}  // namespace

const ColumnRange* FindColumnRange(std::string_view table, std::string_view column) {
    const auto ranges = std::ranges::find(RangesOfTables(), table, &TableRanges::table);
    if (ranges == RangesOfTables().end()) return nullptr;
    for (const RangedColumns& ranged : ranges->columns) {
        if (NamesColumn(ranged.names, column)) return &ranged.range;
    }
    return nullptr;
}

void CheckColumnRanges(std::string_view table, Cell row, std::vector<WrongCell>& wrong) {
    RangeCheck check{table, row, wrong};
    check.Check(row, "");
    for (const auto& [firstName, secondName] : PairedLists) {
        const std::optional<Cell> first = row.Find(firstName), second = row.Find(secondName);
        if (first && second && first->Count() != second->Count())
            check.Add(fmt::format("{}, {}", firstName, secondName), "the lists differ in length");
    }
}

WrongCellsError::WrongCellsError(std::vector<WrongCell> wrong)
    : std::runtime_error(DescribeWrongCells(wrong)), cells(std::move(wrong)) {}
