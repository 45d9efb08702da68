#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/text/numbers.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/land_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/column_ranges.h"
#include "sim/data/tables/configurator.h"

namespace {

struct RowRelations {
    void Expect(bool holds, const char* column, std::string problem) const {
        if (!holds) wrong.push_back({std::string(table), row, column, std::move(problem)});
    }

    std::string_view table;
    std::string row;
    std::vector<WrongCell>& wrong;
};

void CheckGeneratorRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    for (const MapGeneratorConfig& land : tables.Get<MapGeneratorConfig>()) {
        const RowRelations row{land.Table, land.key, wrong};
        row.Expect(2 * land.extendWidth <= land.mapWidth, "extendWidth", "is more than half of mapWidth");
        row.Expect(4 * land.BigXWidth <= land.mapWidth, "BigXWidth", "is more than a quarter of mapWidth");
        row.Expect(land.TreeDiffMin <= land.TreeDiffMax, "TreeDiffMin", "is more than TreeDiffMax");
    }
}

void CheckLookRelations(const EnvironmentArgConfig& look, std::vector<WrongCell>& wrong) {
    constexpr size_t ProductivityLevels = 5;
    const RowRelations row{look.Table, look.season_key, wrong};
    row.Expect(!look.GrassColorList.empty(), "GrassColorList", "the grass has no colour");
    row.Expect(look.productivity_color_list.size() >= ProductivityLevels, "productivity_color_list",
               fmt::format("needs a colour for each of {} levels", ProductivityLevels));
}

// Checks that the environment of each map exists, and that each environment is complete.
void CheckEnvironmentRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    for (const MapConfig& map : tables.Get<MapConfig>()) {
        const RowRelations row{map.Table, fmt::format("row {}", map.id), wrong};
        row.Expect(tables.Get<EnvironmentConfig>().At(map.environment), "environment", "there is no such row");
    }
    for (const EnvironmentConfig& place : tables.Get<EnvironmentConfig>()) {
        const RowRelations row{place.Table, place.key, wrong};
        for (const std::string& key :
             std::set{place.env_0_day, place.env_0_night, place.env_1_day, place.env_1_night}) {
            const EnvironmentArgConfig* look = tables.Get<EnvironmentArgConfig>().Find(key);
            row.Expect(look, "env_...", "env_config.json has no row " + key);
            if (look) CheckLookRelations(*look, wrong);
        }
        row.Expect(!place.day_length_by_index.empty(), "day_length_by_index", "the day has no length");
        row.Expect(std::ranges::is_sorted(place.season_delimiter), "season_delimiter", "should rise");
    }
}

bool IsWholeNumberWithin(const std::string& text, int least, int most, int& number) {
    return TypeParse::TryParse(text, number) && least <= number && number <= most;
}

// Checks that each level of a unit has a row, and that this row names an existing weapon.
void CheckUnitRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    const auto& weapons = tables.Get<WeaponConfig>();
    const auto checkLevels = [&]<typename Unit, typename Level>(const Unit& unit, size_t count,
                                                                const Table<Level>& rows, auto weaponOf) {
        const RowRelations row{unit.Table, std::string(unit.Key()), wrong};
        for (size_t number = 1; number <= count; ++number) {
            const std::string key = fmt::format("{}_lv{}", unit.Key(), number);
            const Level* level = rows.Find(key);
            row.Expect(level, "", fmt::format("{}.json has no row {}", Level::Table, key));
            row.Expect(!level || weaponOf(*level), "", key + " has no weapon");
        }
    };
    for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>()) {
        const RowRelations row{tower.Table, tower.building_key, wrong};
        row.Expect(tables.Get<BuildingConfig>().Find(tower.building_key), "building_key", "there is no such building");
        checkLevels(tower, tower.count_list.size(), tables.Get<BuildingWeaponConfig>(),
                    [&](const BuildingWeaponConfig& level) { return weapons.Find(level.weapon_key); });
    }
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>())
        checkLevels(group, group.soldier_count_list.size(), tables.Get<SoldierConfig>(),
                    [&](const SoldierConfig& level) { return weapons.At(level.weapon_id); });
}

// Checks the amounts of enemies and resources, which the table stores as texts.
void CheckExploreEventRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    for (const ExploreEventConfig& event : tables.Get<ExploreEventConfig>()) {
        const RowRelations row{event.Table, fmt::format("row {}", event.id), wrong};
        int least = 0, most = 0;
        if (event.type == ExploreEventType::Enemy)
            row.Expect(IsWholeNumberWithin(event.param2, 0, 1000, most), "param2", "should be from 0 to 1000 enemies");
        if (event.type == ExploreEventType::ResReward)
            row.Expect(IsWholeNumberWithin(event.param2, 0, 1'000'000, least) &&
                           IsWholeNumberWithin(event.param3, least, 1'000'000, most),
                       "param2, param3", "should be two amounts from 0 to 1000000, the lower one first");
    }
}

// Checks the numbers of soldiers, shots, enemies and tiles that buffs add. The table stores them as texts.
void CheckBuffRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    using enum GameBuffType;
    constexpr std::pair<GameBuffType, int> Counts[] = {
        {ADD_SOLDIER_COUNT, 1},         {ADD_WEAPON_COUNT, 1},       {SPLIT_NEW_WEAPON, 2}, {NEW_WEAPON_WHEN_HIT, 2},
        {ADD_ELITE_ENEMY_NEXT_WAVE, 0}, {ENEMY_AMOUNT_NEXT_WAVE, 0}, {ENEMY_AMOUNT, 0},     {AUTO_UNLOCK_TILE, 0}};
    for (const GameBuffConfig& buff : tables.Get<GameBuffConfig>()) {
        const RowRelations row{buff.Table, fmt::format("row {}", buff.id), wrong};
        for (const auto& [type, field] : Counts)
            row.Expect(buff.type != type || buff.Number(field) <= 100, "param", "adds more than 100");
    }
}

// Checks that the offers of the bosses exist.
void CheckWaveRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    for (const EnemyGenerateConfig& wave : tables.Get<EnemyGenerateConfig>()) {
        const RowRelations row{wave.Table, fmt::format("row {}", wave.id), wrong};
        for (const int offer : wave.boss_events)
            row.Expect(tables.Get<BossEventConfig>().At(offer), "boss_events", "there is no such row");
    }
}

}  // namespace

void CheckColumnRelations(const Configurator& tables, std::vector<WrongCell>& wrong) {
    CheckGeneratorRelations(tables, wrong);
    CheckEnvironmentRelations(tables, wrong);
    CheckUnitRelations(tables, wrong);
    CheckExploreEventRelations(tables, wrong);
    CheckBuffRelations(tables, wrong);
    CheckWaveRelations(tables, wrong);
}
