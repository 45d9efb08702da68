#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/record/record.h"
#include "sim/core/resource_pair.h"
#include "sim/core/tile_type.h"
#include "sim/math/fix.h"

struct LessonRules;

// The tables of buildings, towers and resources.

enum class BuildingTypeType : int {
    NONE = -1,
    HEADQUARTER,
    LIVING,
    FARM,
    WOOD,
    ATTACK,
    WALL,
    WORK_SHOP,
    STONE,
    HUNTING_CABIN,
    LAB,
    WAREHOUSE,
    AURA,
    MILITARY_CAMP,
    OTHER,
};

// What a building costs and what it gives at once and for as long as it works.
struct BuildingResourceConfig {
    int id = 0;
    std::vector<ResourceKeyPair> resource_modification_list;  // Costs are totals: an upgrade costs the difference.
    std::vector<ResourceKeyPair> repair_resource_list;        // To rebuild a ruin.

    // The gains and the costs of resource_modification_list.
    std::vector<ResourceKeyPair> resource_add_list, resource_minus_list;
    void OnAfterDeserialize() { SplitBySign(resource_modification_list, resource_add_list, resource_minus_list); }

    // The costs at the player's rates. No rate takes off more than 60 %, and nothing is ever free.
    std::vector<ResourceKeyPair> RealResourceMinusList(const OrderedMap<std::string, Fix>& costRates) const;

    static constexpr std::string_view Table = "building_resource_config";
    RECORD(BuildingResourceConfig, id, resource_modification_list, repair_resource_list, Unsaved(resource_add_list),
           Unsaved(resource_minus_list))
};

// What it makes and uses up in a game day.
struct BuildingProductionConfig {
    int id = 0;
    Fix productivity_factor = Fix::One;  // Times the productivity or the natural resources that it covers.
    std::string nr_catch = "none";       // What it has to cover: "none", "productivity" or a natural resource's key.
    int cover_width = 0;                 // The side of the square that it covers.
    bool cover_can_build = true;         // Others may build in that square.
    std::vector<ResourceKeyPair> resource_production_list;

    // The production and the upkeep of resource_production_list.
    std::vector<ResourceKeyPair> production_add_list, production_mines_list;
    void OnAfterDeserialize() { SplitBySign(resource_production_list, production_add_list, production_mines_list); }

    // Who is seen at work on the natural resources that it covers: the name of his model and of his effect.
    std::string WorkerFigure() const { return "labor_worker_" + (nr_catch == "nr_aura" ? "nr_stone" : nr_catch); }

    static constexpr std::string_view Table = "building_production_config";
    RECORD(BuildingProductionConfig, id, productivity_factor, nr_catch, cover_width, cover_can_build,
           resource_production_list, Unsaved(production_add_list), Unsaved(production_mines_list))
};

struct BuildingPropertyConfig {
    int id = 0;
    int gain_exp = 0;
    std::vector<int> building_buffs;  // Rows of building_production_buff_config, for the buildings around it.
    std::vector<int> game_buffs;      // Rows of game_buff_config, for as long as it works.
    bool attackable = true;
    Fix buff_width;  // The side of the square that building_buffs reach.

    static constexpr std::string_view Table = "building_property_config";
    RECORD(BuildingPropertyConfig, id, gain_exp, building_buffs, game_buffs, attackable, buff_width)
};

// How much more the town can store.
struct BuildingCapacityConfig {
    int id = 0;
    std::vector<ResourceKeyPair> capacity_modification_list;

    static constexpr std::string_view Table = "building_cap_config";
    RECORD(BuildingCapacityConfig, id, capacity_modification_list)
};

// One level of a building. The four rows above with the same id are joined to it when the tables are read.
struct BuildingConfig {
    int id = 0;
    std::string key;  // Its name, "_" and the level from 0 on; towers, whose levels lie elsewhere, have no digit.
    int next = -1;    // The id of the next level.
    int build_duration = 0;  // Seconds.
    int building_max_count = 0;
    BuildingTypeType building_type = BuildingTypeType::OTHER;
    int width = 1;
    Fix vision_radius;         // How far it opens the land around it.
    bool walkable = false;     // Citizens visit it.
    std::string category_key;  // The tab of the building menu; "no_build" hides it there.
    int health_max = 1;
    bool need_entrance = false;  // Neighbours of its type must leave it one side free.
    bool show_in_ui = true;
    bool need_count = false;  // Only as many may stand as the player was granted.

    BuildingResourceConfig res_config;
    BuildingProductionConfig production_config;
    BuildingPropertyConfig property_config;
    BuildingCapacityConfig cap_config;

    // The width that it keeps free of others.
    int RealWidth() const { return production_config.cover_can_build ? width : production_config.cover_width; }

    // What it catches at the poorest place that it may stand on, and at the richest. Both 0 when the place does not
    // matter.
    std::pair<int, int> GetBuildingResourceMinMax() const;

    // What lies around it at the richest place: the levels of its soil, or the tiles with what it gathers.
    int MostAround() const;

    // In seconds, at the owner's rate for building. Towers stand at once.
    Fix GetBuildDuration(const LessonRules& lesson, Fix durationRate) const;
    Fix GetRepairDuration(const LessonRules& lesson, Fix durationRate) const;

    static constexpr std::string_view Table = "building_config";
    std::string_view Key() const { return key; }
    RECORD(BuildingConfig, id, key, next, build_duration, building_max_count, building_type, width, vision_radius,
           walkable, category_key, health_max, need_entrance, show_in_ui, need_count, Unsaved(res_config),
           Unsaved(production_config), Unsaved(property_config), Unsaved(cap_config))
};

// A change of what the buildings nearby produce.
struct BuildingProductionBuffConfig {
    int id = 0;
    std::vector<BuildingTypeType> limit_building_type_list;  // Entry by entry beside the resources.
    std::vector<std::string> limit_resource_list;
    Fix buff_ratio = Fix::One;
    std::string building_tag;  // Building cards that name it raise the ratio.

    // Whether it changes what a building makes or holds, and whether it changes what it makes day by day.
    bool HaveImpactOn(const BuildingConfig& building) const;
    bool HaveImpactOnDynamicOnly(const BuildingConfig& building) const;

    static constexpr std::string_view Table = "building_production_buff_config";
    static constexpr bool ByPosition = true;
    RECORD(BuildingProductionBuffConfig, id, limit_building_type_list, limit_resource_list, buff_ratio, building_tag)

private:
    bool Reaches(const BuildingConfig& building) const;
};

enum class RecommendPolicyType : int { SEARCH, OFFSET, COMBINE };

// Where the next building of the kind is offered after one was placed. Its id is the building's.
struct BuildingPosRecommendConfig {
    int id = 0;
    RecommendPolicyType recommend_policy = RecommendPolicyType::SEARCH;

    static constexpr std::string_view Table = "building_pos_recommend_config";
    RECORD(BuildingPosRecommendConfig, id, recommend_policy)
};

enum class BuildingLaunchWeaponType : int { Repeat, Surround };

// How a tower fires at one of its levels.
struct BuildingWeaponConfig {
    std::string key;         // The tower's key, "_lv" and the level from 1 on.
    std::string weapon_key;  // What it fires.
    BuildingLaunchWeaponType launch_weapon_type = BuildingLaunchWeaponType::Repeat;
    Fix atk_speed = Fix::One;
    Fix atk_duration = Fix::One;  // Seconds an attack at speed 1.
    Fix atk_hit;
    Fix targeting_time;
    Fix atk_radius;
    int weapons_count = 1;
    std::string attack_effect = "empty";
    std::string atk_sound = "empty";
    std::vector<int> buffs;                                  // Rows of game_buff_config.
    Fix attack_pivot_x, attack_pivot_y = 2, attack_pivot_z;  // Where shots leave it, from the middle of its ground.
    bool destroy_self_when_attack = false;                   // A trap: it goes off where it lies, and is gone.

    Fix AttackInterval() const { return atk_duration / atk_speed + targeting_time; }

    static constexpr std::string_view Table = "building_weapon_config";
    std::string_view Key() const { return key; }
    RECORD(BuildingWeaponConfig, key, weapon_key, launch_weapon_type, atk_speed, atk_duration, atk_hit, targeting_time,
           atk_radius, weapons_count, attack_effect, atk_sound, buffs, attack_pivot_x, attack_pivot_y, attack_pivot_z,
           destroy_self_when_attack)
};

struct DefenceTowerConfig {
    std::string building_key;
    std::vector<int> count_list;  // For each level, how many of them the player may have in stock.
    int charge_duration = 0;      // Seconds until the next one is in stock.
    int weight = 1;               // How often it is offered.
    std::string tag_1, tag_2;

    int MaxLevel() const { return int(count_list.size()); }

    static constexpr std::string_view Table = "defence_tower_config";
    std::string_view Key() const { return building_key; }
    RECORD(DefenceTowerConfig, building_key, count_list, charge_duration, weight, tag_1, tag_2)
};

struct ProductionLinkConfig {
    int id = 0;
    std::vector<std::string> building_key_list;

    static constexpr std::string_view Table = "production_link_config";
    RECORD(ProductionLinkConfig, id, building_key_list)
};

struct ResourceConfig {
    int id = 0;
    std::string key;
    bool is_static = false;  // Held by what gives it, like population; the others are made day by day.
    int score = 0;

    static constexpr std::string_view Table = "resource_config";
    std::string_view Key() const { return key; }
    RECORD(ResourceConfig, id, key, is_static, score)
};

// What lies on the land and can be cleared away.
struct NrResourceConfig {
    int id = 0;
    std::string key;
    int variant_count = 1;
    std::string remove_cost_res = "empty";
    int remove_cost_num = 0;
    std::string remove_obtain_res = "empty";
    int remove_obtain_num = 0;
    Fix remove_time;
    TileType terrain = TileType::LAND;

    static constexpr std::string_view Table = "nr_resource_config";
    RECORD(NrResourceConfig, id, key, variant_count, remove_cost_res, remove_cost_num, remove_obtain_res,
           remove_obtain_num, remove_time, terrain)
};
