#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/record/record.h"
#include "sim/data/tables/table.h"
#include "sim/math/fix.h"

// A parameter as the packed table stores it. The items of a list are joined by "|".
struct ParamContent {
    std::string key;
    std::string content;

    static constexpr std::string_view Table = "param_config";
    std::string_view Key() const { return key; }
    RECORD(ParamContent, key, content)
};

// The game's parameters, parsed when the tables are loaded. Times are in seconds, distances in tiles.
struct Parameters {
    // The town
    Fix AUTO_UNLOCK_TILE_INTERVAL;
    Fix BUILDING_REPAIR_SPEED;  // The part of its health that a building regains per second.
    Fix BUILDING_REPAIR_NEARBY_ENEMY_RADIUS;
    Fix BUILDING_AUTO_REBORN_TIME;
    Fix RESOURCE_CRIT_MULT;
    Fix RES_OVERDRAFT_REDUCE_RATE;
    int ASK_FOR_RESOURCE_CD = 0;
    int MAX_EXPLORE_POINT_COUNT = 0;
    std::string LEVEL_UP_FINAL_RESOURCE_KEY;  // The last level of a unit costs 1 of this resource.
    std::vector<Fix> ECONOMY_SYS_LEVELS;      // Ascending. Each level has an entry in ECONOMY_SYS_BUFF.
    std::vector<int> ECONOMY_SYS_BUFF;

    // The land
    std::vector<std::string> MAP_GENERATOR_KEYS;
    std::string TREE_REPLACEMENT_CONFIG;  // Large trees, such as "2x2x3|3x2x1": tiles x tiles x number of models.
    std::vector<int> GAME_MAP_REROLL_COST;

    // Soldiers, towers and their weapons
    int MAX_FIGHT_UNIT_COUNT = 0;
    int ONLINE_MAX_FIGHT_UNIT_COUNT = 0;
    int SOLDIER_REBORN_TIME = 0;
    Fix WEAPON_ATTACK_SOLDIER_DISCOUNT;
    Fix CHECK_NEARBY_ENEMY_DISTANCE;
    int BURN_DAMAGE = 0;
    Fix BURT_INTERVAL, BURT_TIME;  // For burning.
    int BURN_EXPLOSION_WEAPON_ID = -1;
    int HIT_BURN_EXPLOSION_WEAPON_ID = -1;
    int POISON_DAMAGE = 0;
    Fix POISON_INTERVAL, POISON_TIME, POISON_EXPAND_RADIUS;
    int POISON_EXPLOSION_WEAPON_ID = -1;
    int BOOM_WEAPON_ID = -1;

    // Enemies
    Fix ENEMY_HITFLY_DECAY;
    int INVINCIBLE_ENEMY_ID = -1;
    std::string MONO_ENEMY_GENERAL_WEAPON_KEY;
    float BOSS_SHOW_CAMERA_HEIGHT = 0;
    float GAME_ENEMY_ATK_MULT_PARAM = 0, GAME_ENEMY_HP_MULT_PARAM = 0, GAME_SCORE_MULT_PARAM = 0;
    Fix SKIP_TIME_BUTTON_SHOW_TIME;
    int TIMELINE_SHOW_LENGTH = 0;

    // Endless runs. The lists have an entry for each level, and the last one is for all further levels.
    std::vector<Fix> ENDLESS_ENEMY_ATTACK_MUL, ENDLESS_ENEMY_HEALTH_MUL, ENDLESS_ENEMY_MOVING_MUL;
    int ENDLESS_BASE_COIN = 0, ENDLESS_COIN_EVERY_MIN = 0, ENDLESS_COIN_EVERY_WAVE = 0;

    // Versus and cooperative matches
    int BATTLE_FINAL_ENEMY_ID = -1;
    int BATTLE_FINAL_ENEMY_WAVE_COUNT = 0;
    int BATTLE_MODE_START_TIME_DAILY = 0, BATTLE_MODE_END_TIME_DAILY = 0;
    int COO_ROOM_UNLOCK_LEVEL = 0;
    int MATCH_ROOM_INIT_CARD_COUNT = 0;
    int MATCH_ROOM_INIT_RAND_POOL = 0;
    int MATCH_ROOM_RAND_POOL_GROW_SPEED = 0;
    int MATCH_ROOM_LOSE_TIME = 0;
    int MATCh_ROOM_CARD_EACH = 0;
    std::vector<int> MATCh_ROOM_CARD_RATIO;

    // Outside matches
    int RANDOM_BUFF_COUNT = 0;
    std::vector<int> WEAK_GUIDE_GAMES;  // Ids of the maps that a new player gets, indexed by his number of wins.
    int LOADING_TIPS_COUNT = 0;
    int FIRST_GAME_TREASURE_BOX_ID = 0;  // The item id of the box for a player's first win.
    int TREASURE_BOX_SLOT_COUNT = 0;
    int SECONDS_TREASURE_BOX_COST_ONE_DIAMOND = 0;
    std::vector<int> EXPLORE_EVENT_QUALITY_BOX_LIST;  // The item id of the box for each quality.
    // The chance that a roll improves the box by one step.
    float BOX_UPGRADE_RATE = 0;
    int MISSED_BOX_COIN = 0;  // Coins instead of a box that the player can't get.
    int OPEN_BOX_NOTIFICATION_COUNT = 0, DIVISION_CHANGED_NOTIFICATION_COUNT = 0;
    int MAX_TICKET_COUNT = 0, TICKET_UPDATE_INTERVAL = 0;
    int TASK_UPDATE_TIME_OFFSET = 0;
    int64_t BATTLE_PASS_START_TIME = 0;
    int BATTLE_PASS_LENGTH = 0;
    std::string QUESTIONNAIRE_URL_0;

    // Empty for an unknown id.
    std::string_view GetMapGeneratorKey(int generatorId) const;

    static constexpr std::string_view Table = ParamContent::Table;
    RECORD(Parameters, AUTO_UNLOCK_TILE_INTERVAL, BUILDING_REPAIR_SPEED, BUILDING_REPAIR_NEARBY_ENEMY_RADIUS,
           BUILDING_AUTO_REBORN_TIME, RESOURCE_CRIT_MULT, RES_OVERDRAFT_REDUCE_RATE, ASK_FOR_RESOURCE_CD,
           MAX_EXPLORE_POINT_COUNT, LEVEL_UP_FINAL_RESOURCE_KEY, ECONOMY_SYS_LEVELS, ECONOMY_SYS_BUFF,
           MAP_GENERATOR_KEYS, TREE_REPLACEMENT_CONFIG, GAME_MAP_REROLL_COST, MAX_FIGHT_UNIT_COUNT,
           ONLINE_MAX_FIGHT_UNIT_COUNT, SOLDIER_REBORN_TIME, WEAPON_ATTACK_SOLDIER_DISCOUNT,
           CHECK_NEARBY_ENEMY_DISTANCE, BURN_DAMAGE, BURT_INTERVAL, BURT_TIME, BURN_EXPLOSION_WEAPON_ID,
           HIT_BURN_EXPLOSION_WEAPON_ID, POISON_DAMAGE, POISON_INTERVAL, POISON_TIME, POISON_EXPAND_RADIUS,
           POISON_EXPLOSION_WEAPON_ID, BOOM_WEAPON_ID, ENEMY_HITFLY_DECAY, INVINCIBLE_ENEMY_ID,
           MONO_ENEMY_GENERAL_WEAPON_KEY, BOSS_SHOW_CAMERA_HEIGHT, GAME_ENEMY_ATK_MULT_PARAM, GAME_ENEMY_HP_MULT_PARAM,
           GAME_SCORE_MULT_PARAM, SKIP_TIME_BUTTON_SHOW_TIME, TIMELINE_SHOW_LENGTH, ENDLESS_ENEMY_ATTACK_MUL,
           ENDLESS_ENEMY_HEALTH_MUL, ENDLESS_ENEMY_MOVING_MUL, ENDLESS_BASE_COIN, ENDLESS_COIN_EVERY_MIN,
           ENDLESS_COIN_EVERY_WAVE, BATTLE_FINAL_ENEMY_ID, BATTLE_FINAL_ENEMY_WAVE_COUNT, BATTLE_MODE_START_TIME_DAILY,
           BATTLE_MODE_END_TIME_DAILY, COO_ROOM_UNLOCK_LEVEL, MATCH_ROOM_INIT_CARD_COUNT, MATCH_ROOM_INIT_RAND_POOL,
           MATCH_ROOM_RAND_POOL_GROW_SPEED, MATCH_ROOM_LOSE_TIME, MATCh_ROOM_CARD_EACH, MATCh_ROOM_CARD_RATIO,
           RANDOM_BUFF_COUNT, WEAK_GUIDE_GAMES, LOADING_TIPS_COUNT, FIRST_GAME_TREASURE_BOX_ID, TREASURE_BOX_SLOT_COUNT,
           SECONDS_TREASURE_BOX_COST_ONE_DIAMOND, EXPLORE_EVENT_QUALITY_BOX_LIST, BOX_UPGRADE_RATE, MISSED_BOX_COIN,
           OPEN_BOX_NOTIFICATION_COUNT, DIVISION_CHANGED_NOTIFICATION_COUNT, MAX_TICKET_COUNT, TICKET_UPDATE_INTERVAL,
           TASK_UPDATE_TIME_OFFSET, BATTLE_PASS_START_TIME, BATTLE_PASS_LENGTH, QUESTIONNAIRE_URL_0)
};

// Never throws: logs missing and malformed parameters, and leaves them 0 or empty. A list ends before its first
// malformed item, but the ECONOMY_SYS_ lists only skip such items.
Parameters ParseParameters(const Table<ParamContent>& rows);

std::vector<ParamContent> ToParamRows(Parameters parameters);

struct EconomyLevel {
    int level = 0;
    int buff = -1;  // Below 0: no buff.
};

// Returns the economy level for a deficit of `measure`.
EconomyLevel GetGameEconomySystemBuff(const Parameters& parameters, Fix measure);
