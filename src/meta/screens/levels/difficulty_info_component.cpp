#include "meta/screens/levels/difficulty_info_component.h"

#include <algorithm>

#include "online/player/assets/difficulty_manager.h"
#include "online/player/match_player.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/enemy_rows.h"

namespace {

// True if a new town of this difficulty can have this land or boss.
bool IsMetAt(const Configurator& tables, int difficulty, std::string_view key) {
    const auto isIts = [key](int generator) { return GetMapGeneratorKeyById(generator) == key; };
    return std::ranges::any_of(GetFreeMaps(tables, difficulty), [&](const MapConfig* map) {
        return map->boss == key || GetEnvironmentKeyById(tables, map->environment) == key ||
               std::ranges::any_of(map->generators, isIts);
    });
}

}  // namespace

void DifficultyInfoComponent::Init(int difficulty) {
    if (difficulty == _difficulty) return;
    _difficulty = difficulty;
    _icons.clear();
    const auto* progress = PlayerScope(GetScope()).Find<DifficultyManager>();
    const int highest = progress ? progress->GetCurrentMaxDifficulty() : 0;
    ShowBuildingHealth(highest);
    ShowMaps();
    ShowEnemies();
    ShowLeaderBuffs(highest);
}

void DifficultyInfoComponent::Updated() {
    if (_icons.empty()) return;
    const auto add = std::move(_icons.front());
    _icons.pop_front();
    add();
}

// Shows the building health bonus of the player's highest difficulty. It applies at every difficulty.
void DifficultyInfoComponent::ShowBuildingHealth(int highestDifficulty) {
    const std::string bonus =
        BuildingHealthBonus(GetScope(), GetBuildingHealthMult(GetScope().Need<Configurator>(), highestDifficulty));
    BuildingHealthTitle->SetActive(!bonus.empty());
    BuildingHealthText->GetObject().SetActive(!bonus.empty());
    BuildingHealthText->SetText(bonus);
}

void DifficultyInfoComponent::ShowMaps() {
    const auto& tables = GetScope().Need<Configurator>();
    std::vector<std::string> maps;
    for (const DifficultyConfig& row : tables.Get<DifficultyConfig>()) {
        for (const std::string& map : row.map_list) {
            const bool isKnown = std::ranges::count(maps, map) > 0;
            if (row.level <= _difficulty && !isKnown && IsMetAt(tables, _difficulty, map)) maps.push_back(map);
        }
    }
    MapTitle->SetActive(!maps.empty());
    MapHolder->SetActive(!maps.empty());
    MapHolder->DestroyChildren();
    for (const std::string& map : maps) AddIconNode(*MapHolder, MapIconNode(GetScope(), map));
}

// Shows the bosses of this difficulty, then the elite enemies of all difficulties up to it.
void DifficultyInfoComponent::ShowEnemies() {
    const auto& tables = GetScope().Need<Configurator>();
    std::vector<int> enemies;
    const auto add = [&](const std::vector<int> DifficultyConfig::*list) {
        for (const DifficultyConfig& row : tables.Get<DifficultyConfig>()) {
            if (row.level <= _difficulty) enemies.insert(enemies.end(), (row.*list).begin(), (row.*list).end());
        }
    };
    add(&DifficultyConfig::boss_list);
    std::erase_if(enemies, [&](int boss) {
        const EnemyConfig* row = tables.Get<EnemyConfig>().At(boss);
        return row && !IsMetAt(tables, _difficulty, row->key);
    });
    add(&DifficultyConfig::elit_enemy_list);
    const std::vector<std::string> groups = EnemyGroupsOf(GetScope(), enemies);
    EnemyTitle->SetActive(!groups.empty());
    EnemyHolder->SetActive(!groups.empty());
    EnemyHolder->DestroyChildren();
    for (const std::string& group : groups)
        _icons.emplace_back([this, group] { AddIconNode(*EnemyHolder, EnemyIconNode(GetScope(), group)); });
}

void DifficultyInfoComponent::ShowLeaderBuffs(int highestDifficulty) {
    const auto buffs = GetAvailableLeaderBuffList(GetScope().Need<Configurator>(), highestDifficulty);
    LeaderBuffTitle->SetActive(!buffs.empty());
    LeaderBuffHolder->SetActive(!buffs.empty());
    LeaderBuffHolder->DestroyChildren();
    for (const LeaderBuffConfig* buff : buffs)
        _icons.emplace_back(
            [this, id = buff->id] { AddIconNode(*LeaderBuffHolder, LeaderBuffIconNode(GetScope(), id)); });
}
