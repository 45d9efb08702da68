#include "packer/cells.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

#include "sim/data/enemy_rows.h"

namespace {

// The columns that name rows of another table. Where the game wants a number, the name becomes the row's id.
const std::unordered_map<std::string_view, const char*> Targets = {
    {"next", "building_config"},
    {"from_building", "building_config"},
    {"to_building", "building_config"},
    {"building_key", "building_config"},
    {"building_key_list", "building_config"},
    {"unlock_buildings", "building_config"},
    {"lambda_arg_0", "building_config"},
    {"building_buffs", "building_production_buff_config"},
    {"game_buffs", "game_buff_config"},
    {"buffs", "game_buff_config"},
    {"buff_list", "game_buff_config"},
    {"ECONOMY_SYS_BUFF", "game_buff_config"},
    {"limit_resource_list", "resource_config"},
    {"remove_cost_res", "resource_config"},
    {"remove_obtain_res", "resource_config"},
    {"res_keys", "resource_config"},
    {"pro_keys", "resource_config"},
    {"res_key_list", "resource_config"},
    {"reward_resource_keys", "resource_config"},
    {"unlock_resources", "resource_config"},
    {"LEVEL_UP_FINAL_RESOURCE_KEY", "resource_config"},
    {"nr_catch", "nr_resource_config"},
    {"weapon_key", "weapons_config"},
    {"weapon_id", "weapons_config"},
    {"weapon_id_1", "weapons_config"},
    {"explosion_weapon", "weapons_config"},
    {"MONO_ENEMY_GENERAL_WEAPON_KEY", "weapons_config"},
    {"BURN_EXPLOSION_WEAPON_ID", "weapons_config"},
    {"HIT_BURN_EXPLOSION_WEAPON_ID", "weapons_config"},
    {"POISON_EXPLOSION_WEAPON_ID", "weapons_config"},
    {"BOOM_WEAPON_ID", "weapons_config"},
    {"enemy_id", "enemy_config"},
    {"enemy_id_list", "enemy_config"},
    {"carrying_enemies", "enemy_config"},
    {"dead_convert", "enemy_config"},
    {"INVINCIBLE_ENEMY_ID", "enemy_config"},
    {"BATTLE_FINAL_ENEMY_ID", "enemy_config"},
    {"boss", "mono_enemy_config"},
    {"boss_list", "mono_enemy_config"},
    {"boss_events", "boss_event_config"},
    {"environment", "environment_config"},
    {"MAP_GENERATOR_KEYS", "map_generator_config"},
    {"prerequisites", "lab_item_config"},
    {"prerequisite_lab_item", "lab_item_config"},
    {"prerequisite", "task_config"},
    {"card_list", "item_config"},
    {"item_list", "item_config"},
    {"fixed_card_pool", "item_config"},
};

// Texts that a column may hold in place of a name.
constexpr std::array<std::string_view, 5> NoName = {"", "empty", "none", "productivity", "-1"};

}  // namespace

CellReader::CellReader(const SourceTables& tables, std::string_view column) : _tables(tables), _column(column) {
    const auto target = Targets.find(column);
    if (target != Targets.end()) _targetTable = target->second;
}

void CellReader::Expect(bool fits, const char* expected, const rapidjson::Value& json) {
    if (!fits) throw CellError(fmt::format("should be {}, not {}", expected, ToText(json)));
}

const SourceRow& CellReader::Target(std::string_view name) const {
    const SourceRow* row = _tables.Find(_targetTable, name);
    if (!row) throw CellError(fmt::format("{} has no row called {}", _targetTable, name));
    return *row;
}

// "farming & (masonry | mining)" with the rows' ids.
std::string CellReader::IdsInExpression(std::string_view expression) const {
    constexpr std::string_view Signs = "&|() ";
    std::string ids;
    while (!expression.empty()) {
        const size_t name = std::min(expression.find_first_of(Signs), expression.size());
        if (name > 0) ids += std::to_string(Target(expression.substr(0, name)).id);
        if (name < expression.size() && expression[name] != ' ') ids += expression[name];
        expression.remove_prefix(std::min(name + 1, expression.size()));
    }
    return ids;
}

void CellReader::Read(const rapidjson::Value& json, int& cell) const {
    if (json.IsString() && _column == "enemy_id_list" && json.GetString() == std::string_view("elite")) {
        cell = EnemyGenerateConfig::Elite;
    } else if (json.IsString() && !_targetTable.empty()) {
        cell = Target(json.GetString()).id;
    } else {
        Expect(json.IsInt(), _targetTable.empty() ? "a whole number" : "the name of a row", json);
        cell = json.GetInt();
    }
}

void CellReader::Read(const rapidjson::Value& json, Fix& cell) const {
    Expect(json.IsNumber(), "a number", json);
    cell = Fix(json.GetDouble());
    Expect(std::abs(double(cell) - json.GetDouble()) < 0.00001, "a number with at most four decimals", json);
}

void CellReader::Read(const rapidjson::Value& json, std::string& cell) const {
    Expect(json.IsString(), "a text", json);
    cell = json.GetString();
    if (_targetTable.empty() || std::ranges::find(NoName, cell) != NoName.end()) return;
    cell = _column.starts_with("prerequisite") ? IdsInExpression(cell) : Target(cell).key;
}

void CellReader::Read(const rapidjson::Value& json, std::vector<ResourceKeyPair>& cell) const {
    Expect(json.IsObject(), "amounts like { \"wood\": 5 }", json);
    cell.clear();
    for (const auto& amount : json.GetObject()) {
        ResourceKeyPair& pair = cell.emplace_back();
        CellReader(_tables, "res_keys").Read(amount.name, pair.key);
        Read(amount.value, pair.count);
    }
}
