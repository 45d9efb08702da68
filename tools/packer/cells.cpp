/*
 * Turns JSON cells into typed values and resolves the names of rows that they contain. A
 * CellReader serves one column: the column's name decides which table its names belong to, and the
 * type of the target cell decides how the JSON is read. Read is the entry point and calls itself
 * through ReadList and ReadRecord for nested values, which keep the outer column. Anything that
 * does not fit throws a CellError, so a cell may be partly filled when reading fails. The source
 * tables must already hold the rows that the cells name.
 */
#include "packer/cells.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "packer/recipe_values.h"
#include "sim/data/rows/enemy_rows.h"

namespace {

// Columns that contain names of rows, and the table of these rows. In a column of numbers, the packer replaces each
// name by the row's id.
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
    {"elit_enemy_list", "enemy_config"},
    {"boss_list", "enemy_config"},
    {"carrying_enemies", "enemy_config"},
    {"dead_convert", "enemy_config"},
    {"INVINCIBLE_ENEMY_ID", "enemy_config"},
    {"BATTLE_FINAL_ENEMY_ID", "enemy_config"},
    {"boss", "mono_enemy_config"},
    {"boss_events", "boss_event_config"},
    {"environment", "environment_config"},
    {"map_id", "map_config"},
    {"WEAK_GUIDE_GAMES", "map_config"},
    {"MAP_GENERATOR_KEYS", "map_generator_config"},
    {"prerequisites", "lab_item_config"},
    {"prerequisite_lab_item", "lab_item_config"},
    {"prerequisite", "task_config"},
    {"item", "item_config"},
    {"card_list", "item_config"},
    {"item_list", "item_config"},
    {"fixed_card_pool", "item_config"},
    {"key_to_open", "item_config"},
    {"reward_item", "item_config"},
    {"treasure_box_id", "item_config"},
    {"FIRST_GAME_TREASURE_BOX_ID", "item_config"},
    {"EXPLORE_EVENT_QUALITY_BOX_LIST", "item_config"},
};

// Whether this column allows the text although no row has that name.
bool StandsForNoRow(std::string_view column, std::string_view text) {
    // Each group of columns has its own words for no row, and they do not mix. An empty text is
    // fine in most columns, but in nr_catch it is looked up as a name, and in a prerequisite
    // column it fails as an expression; those columns need "none" or "-1" instead.
    if (column == "nr_catch") return text == "none" || text == "productivity";
    if (column.starts_with("prerequisite")) return text == "-1";
    return text.empty() || text == "empty";
}

void ExpectCell(bool fits, const char* expected, const rapidjson::Value& json) {
    if (!fits) throw CellError(fmt::format("should be {}, not {}", expected, ToText(json)));
}

Fix ReadDecimal(const rapidjson::Value& json) {
    ExpectCell(json.IsNumber(), "a number", json);
    // Must come before the conversion to Fix, so that no number beyond the range of a 32-bit
    // integer is converted.
    ExpectCell(std::abs(json.GetDouble()) < INT32_MAX, "a smaller number", json);
    const Fix number(json.GetDouble());
    // Converts back and compares, to find digits that Fix cannot keep. A small tolerance is needed
    // because most decimals, such as 0.1, are not exact as a double. If 0.12345 became 0.1234, the
    // gap of 0.00005 would be above 0.00001 and the cell would be refused.
    ExpectCell(std::abs(double(number) - json.GetDouble()) < 0.00001, "a number with at most four decimals", json);
    return number;
}

// Reads the cell if it has one of these types. Otherwise returns false.
template <typename... Types>
bool ReadAsInTemplates(const rapidjson::Value& json, Cell cell) {
    // Tries the types from left to right and stops at the first that matches, so ReadRecipeValue
    // runs at most once. The comma and true make a match count as success whatever that call
    // returns.
    return ((cell.Is<Types>() && (ReadRecipeValue(json, cell.As<Types>()), true)) || ...);
}

}  // namespace

CellReader::CellReader(const SourceTables& tables, std::string_view column) : _tables(tables), _column(column) {
    const auto target = Targets.find(column);
    // A column that is not listed keeps an empty target table, which the other methods take to
    // mean that its cells name no rows.
    if (target != Targets.end()) _targetTable = target->second;
}

// The order of the branches matters. Exact types come before the general kinds, so a list of
// ResourceKeyPair is read from an object of amounts and not from an array. What is left at the end
// is treated as an enum, which must be given by the name of an enumerator.
void CellReader::Read(const rapidjson::Value& json, Cell cell) const {
    if (cell.Is<int>()) {
        cell.As<int>() = ReadInt(json);
    } else if (cell.Is<Fix>()) {
        cell.As<Fix>() = ReadDecimal(json);
    } else if (cell.Is<std::string>()) {
        cell.As<std::string>() = ReadText(json);
    } else if (cell.Is<std::vector<ResourceKeyPair>>()) {
        cell.As<std::vector<ResourceKeyPair>>() = ReadAmounts(json);
    } else if (ReadAsInTemplates<bool, int64_t, float, Color, Vector3>(json, cell)) {
        return;
    } else if (cell.Kind() == CellKind::List) {
        ReadList(json, cell);
    } else if (cell.Kind() == CellKind::Record) {
        ReadRecord(json, cell);
    } else if (!json.IsString() || !cell.SetEnumerator(json.GetString())) {
        throw CellError(fmt::format("no such kind: {}", ToText(json)));
    }
}

int CellReader::ReadInt(const rapidjson::Value& json) const {
    // The word "elite" is no row of the enemy table, so it has to be handled before the lookup
    // below, which would throw.
    if (json.IsString() && _column == "enemy_id_list" && json.GetString() == std::string_view("elite"))
        return EnemyGenerateConfig::Elite;
    // In a column without a target table a text falls through to the next check and is refused as
    // not being a whole number.
    if (json.IsString() && !_targetTable.empty()) return Target(json.GetString()).id;
    ExpectCell(json.IsInt(), _targetTable.empty() ? "a whole number" : "the name of a row", json);
    // The column lambda_arg_0 may also hold a plain number.
    const bool namesRow = !_targetTable.empty() && json.GetInt() != -1 && _column != "lambda_arg_0";
    // An id written as a number must exist as well, so a mistyped one fails here. The value -1
    // passes as no row.
    if (namesRow && !_tables.HasId(_targetTable, json.GetInt()))
        throw CellError(fmt::format("{} has no row with the id {}", _targetTable, json.GetInt()));
    return json.GetInt();
}

// Cells of text keep names as names, where ReadInt turns them into ids. The exception is a
// prerequisite column, whose expression is rewritten with ids.
std::string CellReader::ReadText(const rapidjson::Value& json) const {
    ExpectCell(json.IsString(), "a text", json);
    const std::string text = json.GetString();
    if (_targetTable.empty() || StandsForNoRow(_column, text)) return text;
    return _column.starts_with("prerequisite") ? IdsInExpression(text) : Target(text).key;
}

std::vector<ResourceKeyPair> CellReader::ReadAmounts(const rapidjson::Value& json) const {
    ExpectCell(json.IsObject(), "amounts like { \"wood\": 5 }", json);
    std::vector<ResourceKeyPair> amounts;
    // The names on the left are always resources, whatever column the amounts stand in, so they
    // need a reader whose column points to the resource table. The numbers go through this
    // reader's own ReadInt and follow the rules of the outer column. For { "wood": 5 } the result
    // is one pair, with the key of the wood row and 5.
    const CellReader resources(_tables, "res_keys");
    for (const auto& amount : json.GetObject())
        amounts.push_back({resources.Target(amount.name.GetString()).key, ReadInt(amount.value)});
    return amounts;
}

void CellReader::ReadList(const rapidjson::Value& json, Cell list) const {
    ExpectCell(json.IsArray(), "a list", json);
    // Gives the list its final size first, because the loop writes into elements that must already
    // exist.
    list.Reset(json.Size());
    for (rapidjson::SizeType place = 0; place < json.Size(); ++place) {
        // Avoid json[place] == -1: in C++20 that comparison of RapidJSON calls itself for ever.
        const bool namesNoRow = json[place].IsInt() && json[place].GetInt() == -1;
        // ReadInt accepts -1 as no row, which makes sense for a single cell. In a list the same is
        // said by having no element, so it is refused before Read would let it pass.
        if (!_targetTable.empty() && namesNoRow) throw CellError("-1 is no row; leave it out of the list");
        Read(json[place], list[place]);
    }
}

// The JSON may leave out fields, and those are not touched. A field that the record does not have
// is an error, which catches misspelled names.
void CellReader::ReadRecord(const rapidjson::Value& json, Cell record) const {
    ExpectCell(json.IsObject(), "{ ... }", json);
    for (const auto& member : json.GetObject()) {
        const std::optional<Cell> cell = record.Find(member.name.GetString());
        if (!cell) throw CellError(fmt::format("there is no {} in here", member.name.GetString()));
        Read(member.value, *cell);
    }
}

// Needs a column with a target table; ReadInt and ReadText test for that before they call it. It
// never returns without a row, so callers can use the result at once.
const SourceRow& CellReader::Target(std::string_view name) const {
    const SourceRow* row = _tables.Find(_targetTable, name);
    if (!row) throw CellError(fmt::format("{} has no row called {}", _targetTable, name));
    return *row;
}

// Replaces names by ids in an expression such as "farming & (masonry | mining)".
std::string CellReader::IdsInExpression(std::string_view expression) const {
    const auto expect = [expression](bool holds) {
        if (!holds) throw CellError(fmt::format("should be like \"a & (b | c)\", not \"{}\"", expression));
    };
    // Going through the words from left to right, two values are enough to check the grammar: how
    // many parentheses are open, and whether the last word ended an operand.
    std::string ids;
    int openParentheses = 0;
    bool isAfterOperand = false;
    for (size_t place = 0; (place = expression.find_first_not_of(' ', place)) != expression.npos;) {
        // A name reaches to the next operator, parenthesis or space, or to the end of the text.
        // For an operator or parenthesis the search stops at the word itself, so the max makes it
        // one character long and the loop always moves on.
        const size_t end = std::max(place + 1, std::min(expression.find_first_of("&|() ", place), expression.size()));
        const std::string_view word = expression.substr(place, end - place);
        const bool isOperator = word == "&" || word == "|", isName = !isOperator && word != "(" && word != ")";
        openParentheses += (word == "(") - (word == ")");
        // Operators and ")" must follow an operand, while names and "(" must not. This refuses "a
        // b", "& a" and "()", and a ")" that closes nothing brings the count to -1.
        expect(isAfterOperand == (isOperator || word == ")") && openParentheses >= 0);
        isAfterOperand = isName || word == ")";
        // Spaces are dropped. If farming, masonry and mining have the ids 3, 4 and 5, "farming &
        // (masonry | mining)" becomes "3&(4|5)".
        ids += isName ? std::to_string(Target(word).id) : std::string(word);
        place = end;
    }
    // Refuses what only the end can show: a trailing operator as in "a &", an open parenthesis as
    // in "(a", and an expression with no words at all.
    expect(isAfterOperand && openParentheses == 0);
    return ids;
}
