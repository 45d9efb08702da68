/*
 * Looks up rows of the configuration tables by id, by link or by a condition. The functions that
 * filter whole tables pass their condition to RowsWhere, which collects pointers to the rows that
 * fit. Nothing is cached, so each call reads the tables again. The pointers and most of the string
 * views refer to memory of the tables, so the Configurator must outlive them.
 */
#include "sim/data/lookups/row_lookups.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/absent_error.h"
#include "sim/data/rows/enemy_rows.h"

namespace {

// The loop must bind each row by reference: the address of a copy would dangle after its pass.
template <typename Row, typename Test>
std::vector<const Row*> RowsWhere(const Configurator& tables, Test fits) {
    std::vector<const Row*> rows;
    for (const Row& row : tables.Get<Row>()) {
        if (fits(row)) rows.push_back(&row);
    }
    return rows;
}

}  // namespace

std::string_view GetMapGeneratorKeyById(int generatorId) {
    // Only 1 and 4 give "crossroad"; any other id, even a negative one, counts as "forest".
    return generatorId == 1 || generatorId == 4 ? "crossroad" : "forest";
}

std::string_view GetEnvironmentKeyById(const Configurator& tables, int environmentId) {
    const EnvironmentConfig* environment = tables.Get<EnvironmentConfig>().At(environmentId);
    return environment ? environment->key : std::string_view();
}

std::vector<const MapConfig*> GetFreeMaps(const Configurator& tables, int difficulty) {
    return RowsWhere<MapConfig>(tables, [difficulty](const MapConfig& map) {
        return map.free_map && std::ranges::count(map.levels, difficulty) > 0;
    });
}

// Rows only link forwards through `next`, so this searches for the row that points at this level.
// If a row with id 7 has `next` 8, it is the result for level 8. If several rows point at the
// level, the first in the table wins.
const BuildingConfig* GetLevelBefore(const Configurator& tables, const BuildingConfig& level) {
    const std::vector<BuildingConfig>& all = tables.Get<BuildingConfig>().Rows();
    const auto before = std::ranges::find(all, level.id, &BuildingConfig::next);
    return before == all.end() ? nullptr : &*before;
}

std::string_view GetEnemyGroupKey(const Configurator& tables, int enemyId) {
    const EnemyConfig* enemy = tables.Get<EnemyConfig>().At(enemyId);
    if (!enemy) throw AbsentError(fmt::format("enemy {}", enemyId));
    return enemy->enemy_group;
}

std::vector<const LeaderBuffConfig*> GetLeaderBuffListByDiffculty(const Configurator& tables, int difficulty) {
    return RowsWhere<LeaderBuffConfig>(tables, [&](const auto& buff) { return buff.difficulty == difficulty; });
}

std::vector<const LeaderBuffConfig*> GetAvailableLeaderBuffList(const Configurator& tables, int highestDifficulty) {
    return RowsWhere<LeaderBuffConfig>(tables, [&](const auto& buff) { return buff.difficulty <= highestDifficulty; });
}

std::vector<const BattlePassConfig*> GetFirstPassConfig(const Configurator& tables) {
    return RowsWhere<BattlePassConfig>(tables, [](const auto& level) { return level.pass_id < 0; });
}

std::vector<const BattlePassConfig*> GetBattlePassConfig(const Configurator& tables, int passId) {
    // Without the test of `passId`, a negative id would return rows of the first pass, which
    // GetFirstPassConfig serves.
    return RowsWhere<BattlePassConfig>(tables,
                                       [&](const auto& level) { return passId >= 0 && level.pass_id == passId; });
}

std::vector<CardItemData> GetDefaultCards(const Configurator& tables, int level) {
    std::vector<CardItemData> cards;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (item.default_item) cards.push_back({.ItemId = item.id, .Level = level});
    }
    return cards;
}
