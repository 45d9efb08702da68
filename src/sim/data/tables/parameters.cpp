/*
 * Turns the parameter rows, each a key and a text, into the typed fields of Parameters and back.
 * ParseParameters and ToParamRows both walk the columns of ParametersType: the name of a column is
 * the key of its row, and its type selects how the text is parsed or written. Parsing logs errors
 * and goes on, so one bad row does not stop the others. GetGameEconomySystemBuff reads two of the
 * parsed lists side by side.
 */
#include "sim/data/tables/parameters.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/text/numbers.h"
#include "sim/data/tables/all_tables.h"

namespace {

// Accepts a sign, and blanks around the number. Ignores commas in decimal numbers: 1,250.5 is 1250.5.
template <typename Number>
bool ParseParameterNumber(std::string text, Number& number) {
    constexpr const char* Blanks = " \t\r\n";
    // If the text has only blanks, the first erase empties it; the second then starts at npos + 1,
    // which is 0.
    text.erase(0, text.find_first_not_of(Blanks)).erase(text.find_last_not_of(Blanks) + 1);
    // The plus stays in "+-5", which would otherwise turn into -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.erase(0, 1);
    if constexpr (std::is_floating_point_v<Number>) std::erase(text, ',');
    Number parsed;
    // Infinity and NaN count as malformed. `number` is set only after both checks.
    if (!TypeParse::TryParse(text, parsed) || !std::isfinite(parsed)) return false;
    number = parsed;
    return true;
}

// Returns false and leaves the cell unchanged if the text does not fit its type.
bool ParseParameterItem(const std::string& text, Cell cell) {
    if (cell.Is<int>()) return ParseParameterNumber(text, cell.As<int>());
    if (cell.Is<int64_t>()) return ParseParameterNumber(text, cell.As<int64_t>());
    if (cell.Is<float>()) return ParseParameterNumber(text, cell.As<float>());
    if (cell.Is<Fix>()) {
        double number = 0;
        if (!ParseParameterNumber(text, number)) return false;
        cell.As<Fix>() = Fix(number);
    } else {
        // The remaining type is text, which is taken as it is, with its blanks, and cannot fail.
        cell.As<std::string>() = text;
    }
    return true;
}

// Adds the items of `text` to the list. False if it stopped at a malformed item.
template <typename Item>
bool ParseParameterList(const std::string& text, Cell list, bool skipMalformed) {
    // The `<=` keeps an empty last item: in "a|b|", start becomes 0, 2 and 4, which gives a, b and
    // an empty item. An empty text gives an empty list.
    for (size_t start = 0; !text.empty() && start <= text.size();) {
        const size_t end = std::min(text.find('|', start), text.size());
        Item item{};
        if (ParseParameterItem(text.substr(start, end - start), {*list.Type().element, &item}))
            list.As<std::vector<Item>>().push_back(item);
        else if (!skipMalformed)
            return false;
        start = end + 1;
    }
    return true;
}

bool ParseParameter(std::string_view key, const std::string& text, Cell cell) {
    // Skipped items leave no gap: "5|x|7" becomes 5, 7 in a list of integers, while other lists
    // would stop after 5.
    const bool economy = key.starts_with("ECONOMY_SYS_");  // These lists skip malformed items.
    if (cell.Is<std::vector<int>>()) return ParseParameterList<int>(text, cell, economy);
    if (cell.Is<std::vector<Fix>>()) return ParseParameterList<Fix>(text, cell, economy);
    if (cell.Is<std::vector<std::string>>()) return ParseParameterList<std::string>(text, cell, economy);
    return ParseParameterItem(text, cell);
}

std::string_view ExpectedParameterType(Cell cell) {
    if (cell.Is<float>()) return "A [Float]";
    if (cell.Is<Fix>()) return "A [Double]";
    if (cell.Is<std::vector<Fix>>()) return "A [FixArray]";
    // Also stands for 64-bit integers and lists of integers. Texts don't get here, since they
    // always parse.
    return "An [Integer]";
}

std::string ParameterText(Cell cell) {
    if (cell.Is<int>()) return std::to_string(cell.As<int>());
    if (cell.Is<int64_t>()) return std::to_string(cell.As<int64_t>());
    if (cell.Is<float>()) return fmt::format("{}", cell.As<float>());
    if (cell.Is<Fix>()) return cell.As<Fix>().ToString();
    if (cell.Is<std::string>()) return cell.As<std::string>();
    std::string items;
    for (size_t place = 0; place < cell.Count(); ++place) items += (place > 0 ? "|" : "") + ParameterText(cell[place]);
    return items;
}

}  // namespace

std::string_view Parameters::GetMapGeneratorKey(int generatorId) const {
    // A negative id becomes a huge size_t, so this one comparison rejects it too.
    return size_t(generatorId) < MAP_GENERATOR_KEYS.size() ? MAP_GENERATOR_KEYS[size_t(generatorId)]
                                                           : std::string_view();
}

Parameters ParseParameters(const Table<ParamContent>& rows) {
    Parameters parameters;
    const Cell record(ParametersType(), &parameters);
    // Removes initial values such as the -1 of BOOM_WEAPON_ID, so that a parameter that can't be
    // parsed is 0.
    record.Clear();
    for (const TableColumn& column : ParametersType().columns) {
        const ParamContent* row = rows.Find(column.name);
        if (!row) LogError("no parameter found for key:[<b>{}</b>]", column.name);
        // A missing row is parsed as an empty text, which is valid for strings and lists.
        if (!ParseParameter(column.name, row ? row->content : "", record[column]))
            LogError("bad format for key:[<b>{}</b>], Not {} Type", column.name, ExpectedParameterType(record[column]));
    }
    return parameters;
}

std::vector<ParamContent> ToParamRows(Parameters parameters) {
    const Cell record(ParametersType(), &parameters);
    std::vector<ParamContent> rows;
    for (const TableColumn& column : ParametersType().columns)
        rows.push_back({std::string(column.name), ParameterText(record[column])});
    return rows;
}

EconomyLevel GetGameEconomySystemBuff(const Parameters& parameters, Fix measure) {
    EconomyLevel reached;
    if (parameters.ECONOMY_SYS_LEVELS.size() != parameters.ECONOMY_SYS_BUFF.size()) {
        LogError("Parameter config wrong! Check ECONOMY_SYS_LEVELS and ECONOMY_SYS_BUFF");
        return reached;
    }
    for (size_t level = 0; level < parameters.ECONOMY_SYS_LEVELS.size(); ++level) {
        // Relies on ascending levels. With the levels 0, 10, 20, the measure 15 reaches place 1
        // and stops at 20; the measure 10 also gives 1. Below the first level, the result stays
        // level 0 with buff -1.
        if (parameters.ECONOMY_SYS_LEVELS[level] > measure) break;
        reached = {int(level), parameters.ECONOMY_SYS_BUFF[level]};
    }
    return reached;
}
