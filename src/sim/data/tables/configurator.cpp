/*
 * Builds the game's tables from the packed file and from local files. Load reads one table after
 * another into a new Configurator, then joins the rows that belong to one building, parses the
 * parameters, and replaces the old tables only after the checks have passed. Values out of range
 * are collected and thrown together, while a missing local file or companion row throws at once.
 * Loaded tables are shared and constant, so a change puts a new table in place of the old one.
 */
#include "sim/data/tables/configurator.h"

#include <set>

#include "engine/base/absent_error.h"
#include "engine/base/log.h"
#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/record/json_reader.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/column_ranges.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/tables/table_json.h"

namespace {

// Returns the table's JSON, from the delivered file or from its own local file.
std::optional<std::string> TextOfTable(const TableType& table, const ConfigFile& delivered,
                                       const std::filesystem::path& localFolder) {
    // The delivered file has priority even for local tables. Without a text, a table that isn't
    // local gets no rows, while a local one needs its file.
    if (const ConfigUnit* unit = delivered.Find(table.name)) return unit->content;
    if (!table.local) return std::nullopt;
    const std::filesystem::path file = localFolder / fmt::format("{}.json", table.name);
    std::optional<std::string> text = ReadFile(file);
    if (!text) throw AbsentError(file.string());
    return text;
}

void CheckRowIds(const TableType& table, Cell rows) {
    const TableColumn* column = table.list->element->FindColumn("id");
    std::set<int> ids;
    // Without an id column, the loop ends before its first step.
    for (size_t place = 0; column && place < rows.Count(); ++place) {
        const int id = rows[place][*column].As<int>();
        // Such tables are searched by place, so row 3 must have the id 3.
        if (table.byPosition && id != int(place))
            throw JsonError(fmt::format("{}: row {} has the id {}", table.name, place, id));
        if (!ids.insert(id).second) LogError("{}: the id {} stands twice; the first row counts", table.name, id);
    }
}

// Throws if the row is missing: without costs and production, a building would be free and useless.
template <typename Row>
const Row& NeededCompanion(const Configurator& tables, const BuildingConfig& building) {
    const Row* row = tables.Get<Row>().At(building.id);
    if (!row) throw JsonError(fmt::format("{}.json 与 building_config.json不匹配！ ({})", Row::Table, building.key));
    return *row;
}

void JoinCompanions(const Configurator& tables, BuildingConfig& building) {
    building.res_config = NeededCompanion<BuildingResourceConfig>(tables, building);
    building.production_config = NeededCompanion<BuildingProductionConfig>(tables, building);
    // Properties and capacities are optional: without a row, the building keeps what it has.
    if (const auto* properties = tables.Get<BuildingPropertyConfig>().At(building.id))
        building.property_config = *properties;
    if (const auto* capacities = tables.Get<BuildingCapacityConfig>().At(building.id))
        building.cap_config = *capacities;
}

}  // namespace

void Configurator::Load(const std::filesystem::path& file, const std::filesystem::path& localFolder) {
    Load(ReadConfigFile(file), localFolder);
}

void Configurator::Load(const ConfigFile& file, const std::filesystem::path& localFolder) {
    Configurator fresh;
    std::vector<WrongCell> wrong;
    for (const TableType& table : AllTables()) {
        TableDraft draft(table);
        if (const auto text = TextOfTable(table, file, localFolder)) {
            ReadTableJson(*text, draft.Rows(), table.name);
            // Each step hashes the last digest together with the new text, so the digest depends
            // on the order of AllTables too.
            if (table.name != EnvironmentArgConfig::Table)
                fresh._digest = GetHashFromString(HashKind::MD5, fresh._digest + *text);
        }
        CheckRowIds(table, draft.Rows());
        for (size_t place = 0; place < draft.Rows().Count(); ++place)
            CheckColumnRanges(table.name, draft.Rows()[place], wrong);
        draft.MoveInto(fresh);
    }
    // Needs the companion tables in `fresh`, so it follows the loop. Change works on copies and
    // replaces the table at the end, so the lookups meanwhile see complete tables.
    fresh.Change<BuildingConfig>([&](BuildingConfig& building) { JoinCompanions(fresh, building); });
    Parameters parameters = ParseParameters(fresh.Get<ParamContent>());
    CheckColumnRanges(Parameters::Table, {ParametersType(), &parameters}, wrong);
    fresh.Set<Parameters>({std::move(parameters)});
    // Relations between columns are checked only when no value by itself is out of range.
    if (wrong.empty()) CheckColumnRelations(fresh, wrong);
    if (!wrong.empty()) throw WrongCellsError(std::move(wrong));
    *this = std::move(fresh);
}

const Parameters& Configurator::GetParameters() const {
    static const Parameters none;
    // Parameters has no id, so At(0) takes the row at place 0, the only one that Load sets.
    const Parameters* parameters = Get<Parameters>().At(0);
    return parameters ? *parameters : none;
}

const TableIndex* Configurator::FindTable(uint32_t type) const {
    if (_tables.empty()) LogError("Json File Not Loaded yet !");
    return type < _tables.size() ? _tables[type].get() : nullptr;
}

void Configurator::Adopt(uint32_t type, const TableIndex* table) {
    // Takes ownership first, so that the table is freed if resize throws.
    std::shared_ptr<const TableIndex> owned(table);
    // Type 5 in a list of 3 makes it 6 long; the places 3 and 4 stay null until their tables come.
    if (type >= _tables.size()) _tables.resize(type + 1);
    _tables[type] = std::move(owned);
}
