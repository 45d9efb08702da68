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

// What a building costs, and what it gives when it is finished.
struct BuildingResourceConfig {
    int id = 0;
    // Positive: gains. Negative: costs. An upgrade costs the difference between the two levels.
    std::vector<ResourceKeyPair> resource_modification_list;
    std::vector<ResourceKeyPair> repair_resource_list;  // The price of an order to repair the building.

    // resource_modification_list, split into gains and costs.
    std::vector<ResourceKeyPair> resource_add_list, resource_minus_list;
    void OnAfterDeserialize() { SplitBySign(resource_modification_list, resource_add_list, resource_minus_list); }

    // The costs times the player's rates, as negative numbers. A rate below 0.4 counts as 0.4.
    std::vector<ResourceKeyPair> RealResourceMinusList(const OrderedMap<std::string, Fix>& costRates) const;

    static constexpr std::string_view Table = "building_resource_config";
    RECORD(BuildingResourceConfig, id, resource_modification_list, repair_resource_list, Unsaved(resource_add_list),
           Unsaved(resource_minus_list))
};

// What a building produces and consumes in a game day.
struct BuildingProductionConfig {
    int id = 0;
    // A factor for the yield of a building that gathers something.
    Fix productivity_factor = Fix::One;
    // What the building gathers around it: "none", "productivity" (the soil) or the key of a natural resource.
    std::string nr_catch = "none";
    int cover_width = 0;
    bool cover_can_build = true;  // Whether new buildings may be placed in the square of cover_width.
    std::vector<ResourceKeyPair> resource_production_list;

    // resource_production_list, split into production and consumption.
    std::vector<ResourceKeyPair> production_add_list, production_mines_list;
    void OnAfterDeserialize() { SplitBySign(resource_production_list, production_add_list, production_mines_list); }

    // The key for the model and the effect of the workers who gather the natural resource.
    std::string WorkerFigure() const { return "labor_worker_" + (nr_catch == "nr_aura" ? "nr_stone" : nr_catch); }

    static constexpr std::string_view Table = "building_production_config";
    RECORD(BuildingProductionConfig, id, productivity_factor, nr_catch, cover_width, cover_can_build,
           resource_production_list, Unsaved(production_add_list), Unsaved(production_mines_list))
};

struct BuildingPropertyConfig {
    int id = 0;
    int gain_exp = 0;
    std::vector<int> building_buffs;  // Ids in building_production_buff_config. These buffs apply to nearby buildings.
    std::vector<int> game_buffs;      // Ids in game_buff_config. These buffs apply while the building works.
    bool attackable = true;
    Fix buff_width;  // building_buffs work in a square of this width.

    static constexpr std::string_view Table = "building_property_config";
    RECORD(BuildingPropertyConfig, id, gain_exp, building_buffs, game_buffs, attackable, buff_width)
};

struct BuildingCapacityConfig {
    int id = 0;
    std::vector<ResourceKeyPair> capacity_modification_list;

    static constexpr std::string_view Table = "building_cap_config";
    RECORD(BuildingCapacityConfig, id, capacity_modification_list)
};

// One level of a building, or all levels of a tower. Contains the rows of the four tables above with the same id.
struct BuildingConfig {
    int id = 0;
    // Such as "house_0", the lowest level of a house.
    // A tower has one row for all its levels, such as "arrow_tower".
    std::string key;
    int next = -1;
    int build_duration = 0;  // In seconds.
    int building_max_count = 0;
    BuildingTypeType building_type = BuildingTypeType::OTHER;
    int width = 1;
    Fix vision_radius;         // Unlocks the land within this radius.
    bool walkable = false;     // Citizens enter it.
    std::string category_key;  // The tab in the building menu. "no_build": not in the menu.
    int health_max = 1;
    bool need_entrance = false;  // At least one side must stay free of buildings of the same type.
    bool show_in_ui = true;
    bool need_count = false;  // The player can only build as many as he was given.

    BuildingResourceConfig res_config;
    BuildingProductionConfig production_config;
    BuildingPropertyConfig property_config;
    BuildingCapacityConfig cap_config;

    // The width of the ground that other buildings can't use.
    int RealWidth() const { return production_config.cover_can_build ? width : production_config.cover_width; }

    // Not used yet. Roughly the least and the most that the building can gather.
    std::pair<int, int> GetBuildingResourceMinMax() const;

    // The highest number of resource tiles that the building can have around it. For a farm, the highest sum of soil
    // levels.
    int MostAround() const;

    // In seconds. Building a tower takes no time.
    Fix GetBuildDuration(const LessonRules& lesson, Fix durationRate) const;
    Fix GetRepairDuration(const LessonRules& lesson, Fix durationRate) const;

    static constexpr std::string_view Table = "building_config";
    std::string_view Key() const { return key; }
    RECORD(BuildingConfig, id, key, next, build_duration, building_max_count, building_type, width, vision_radius,
           walkable, category_key, health_max, need_entrance, show_in_ui, need_count, Unsaved(res_config),
           Unsaved(production_config), Unsaved(property_config), Unsaved(cap_config))
};

// Changes the production of nearby buildings.
struct BuildingProductionBuffConfig {
    int id = 0;
    std::vector<BuildingTypeType> limit_building_type_list;  // Types of buildings that the buff changes. Empty: all.
    // Changes all production of buildings that produce one of these resources. Empty: any resource. A static resource,
    // such as population, only changes for the building type at the same index in limit_building_type_list.
    std::vector<std::string> limit_resource_list;
    Fix buff_ratio = Fix::One;
    std::string building_tag;  // Building cards that list this key increase buff_ratio.

    // Whether the buff is for the building's type and for a resource that the building produces or gives.
    bool HaveImpactOn(const BuildingConfig& building) const;
    // Whether it changes the building's daily production.
    bool HaveImpactOnDynamicOnly(const BuildingConfig& building) const;

    static constexpr std::string_view Table = "building_production_buff_config";
    static constexpr bool ByPosition = true;
    RECORD(BuildingProductionBuffConfig, id, limit_building_type_list, limit_resource_list, buff_ratio, building_tag)

private:
    bool Reaches(const BuildingConfig& building) const;
};

enum class RecommendPolicyType : int { SEARCH, OFFSET, COMBINE };

// How the game suggests a place for the next building of the same kind.
struct BuildingPosRecommendConfig {
    int id = 0;
    RecommendPolicyType recommend_policy = RecommendPolicyType::SEARCH;

    static constexpr std::string_view Table = "building_pos_recommend_config";
    RECORD(BuildingPosRecommendConfig, id, recommend_policy)
};

enum class BuildingLaunchWeaponType : int { Repeat, Surround };

// The attack of a tower at one of its levels.
struct BuildingWeaponConfig {
    std::string key;  // The tower's key, "_lv" and the level from 1.
    std::string weapon_key;
    BuildingLaunchWeaponType launch_weapon_type = BuildingLaunchWeaponType::Repeat;
    Fix atk_speed = Fix::One;
    Fix atk_duration = Fix::One;  // Seconds for each attack at speed 1, without the aiming.
    Fix atk_hit;
    Fix targeting_time;
    Fix atk_radius;
    int weapons_count = 1;
    std::string attack_effect = "empty";
    std::string atk_sound = "empty";
    std::vector<int> buffs;                                  // Ids in game_buff_config.
    Fix attack_pivot_x, attack_pivot_y = 2, attack_pivot_z;  // Where shots start, from the centre of the tower's base.
    bool destroy_self_when_attack = false;                   // A trap: it explodes where it is and disappears.

    Fix AttackInterval() const { return atk_duration / atk_speed + targeting_time; }

    static constexpr std::string_view Table = "building_weapon_config";
    std::string_view Key() const { return key; }
    RECORD(BuildingWeaponConfig, key, weapon_key, launch_weapon_type, atk_speed, atk_duration, atk_hit, targeting_time,
           atk_radius, weapons_count, attack_effect, atk_sound, buffs, attack_pivot_x, attack_pivot_y, attack_pivot_z,
           destroy_self_when_attack)
};

struct DefenceTowerConfig {
    std::string building_key;
    std::vector<int> count_list;  // For each level, how many of these towers the player can have in stock.
    int charge_duration = 0;      // Seconds until the stock grows by one.
    int weight = 1;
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
    bool is_static = false;  // True: working buildings provide it, like population. False: it is produced daily.
    int score = 0;

    static constexpr std::string_view Table = "resource_config";
    std::string_view Key() const { return key; }
    RECORD(ResourceConfig, id, key, is_static, score)
};

// A natural resource on the land.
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
