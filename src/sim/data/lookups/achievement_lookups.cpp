/*
 * Lists the possible targets of an achievement and finds the row that applies to one target.
 * TargetLists pairs achievement keys with functions that scan the tables anew on each call.
 * Targets are strings, even where they are numeric ids, because GetAchievementConfig compares them
 * as text with the target column.
 */
#include "sim/data/lookups/achievement_lookups.h"

#include <algorithm>

#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"

namespace {

std::vector<std::string> BuildingIds(const Configurator& tables) {
    std::vector<std::string> ids;
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        // Headquarters are left out, so they are no target for "build_building".
        if (building.building_type != BuildingTypeType::HEADQUARTER) ids.push_back(std::to_string(building.id));
    }
    return ids;
}

std::vector<std::string> GameBuffIds(const Configurator& tables) {
    std::vector<std::string> ids;
    for (const InGameBuffConfig& buff : tables.Get<InGameBuffConfig>()) {
        // Buffs without a positive weight are left out.
        if (buff.weight > 0) ids.push_back(std::to_string(buff.id));
    }
    return ids;
}

// Works for any row type whose `id` std::to_string accepts.
template <typename Row>
std::vector<std::string> AllIds(const Configurator& tables) {
    std::vector<std::string> ids;
    for (const Row& row : tables.Get<Row>()) ids.push_back(std::to_string(row.id));
    return ids;
}

// The linear search keeps the order of first appearance, which a set would lose. Empty names are
// skipped.
void AddOnce(std::vector<std::string>& targets, const std::string& target) {
    if (!target.empty() && std::ranges::find(targets, target) == targets.end()) targets.push_back(target);
}

std::vector<std::string> FightCardKeys(const Configurator& tables) {
    std::vector<std::string> keys;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (item.IsFightCard()) keys.push_back(item.detailed_key);
    }
    return keys;
}

std::vector<std::string> EnemyGroups(const Configurator& tables) {
    std::vector<std::string> groups;
    // Several enemies can share a group: groups a, b, a give the targets a, b.
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) AddOnce(groups, enemy.enemy_group);
    return groups;
}

std::vector<std::string> MapKeys(const Configurator& tables) {
    std::vector<std::string> keys;
    for (const EnvironmentConfig& environment : tables.Get<EnvironmentConfig>()) AddOnce(keys, environment.key);
    // Generators follow the environments, and a key found in both is listed once.
    for (const std::string& generator : tables.GetParameters().MAP_GENERATOR_KEYS) AddOnce(keys, generator);
    return keys;
}

struct TargetList {
    std::string_view achievementKey;
    // A plain function pointer, which lets the table below be constexpr.
    std::vector<std::string> (*make)(const Configurator& tables);
};

constexpr TargetList TargetLists[] = {
    {"build_building", BuildingIds}, {"soldier_use", FightCardKeys},        {"map_buff_use", AllIds<LeaderBuffConfig>},
    {"game_buff_use", GameBuffIds},  {"hero_win_game", AllIds<HeroConfig>}, {"enemy_kill", EnemyGroups},
    {"map_clear", MapKeys},
};

}  // namespace

std::vector<std::string> GetAchievementTargetListByKey(const Configurator& tables, std::string_view achievementKey) {
    const auto list = std::ranges::find(TargetLists, achievementKey, &TargetList::achievementKey);
    // An achievement key without an entry gives an empty list.
    return list == std::end(TargetLists) ? std::vector<std::string>() : list->make(tables);
}

const AchievementConfig* GetAchievementConfig(const Configurator& tables, std::string_view key,
                                              std::string_view target) {
    const AchievementConfig* ofAll = nullptr;
    for (const AchievementConfig& row : tables.Get<AchievementConfig>()) {
        if (row.key != key) continue;
        if (row.target == target) return &row;
        // Only remembers the first "all" row and goes on, because a row for the exact target may
        // still follow and takes precedence. Without either, the result is null.
        if (row.target == "all" && !ofAll) ofAll = &row;
    }
    return ofAll;
}
