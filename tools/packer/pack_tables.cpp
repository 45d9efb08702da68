/*
 * Turns a folder of source tables into packed texts, one table type after the other. For each type
 * a draft supplies the row list, the source cells are read into it by column name, and the list
 * becomes JSON in either the delivered or the local set. Mistakes in cells are collected in one
 * Problems list and reading goes on, so a single run can report many. The source tables are shared
 * by all steps, because opening one also records which of its columns are read, and the column
 * check at the end needs the records of all tables.
 */
#include "packer/pack_tables.h"

#include <algorithm>

#include "engine/files/files.h"
#include "packer/cells.h"
#include "sim/core/consts.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/column_ranges.h"
#include "sim/data/tables/parameters.h"
#include "sim/data/tables/table_json.h"

namespace {

// Returns the name of the source table for a packed table. The `Companions` are packed from building_config.
std::string SourceOf(std::string_view table) {
    constexpr std::string_view Companions[] = {BuildingResourceConfig::Table, BuildingProductionConfig::Table,
                                               BuildingPropertyConfig::Table, BuildingCapacityConfig::Table,
                                               BuildingPosRecommendConfig::Table};
    return std::string(std::ranges::find(Companions, table) != std::end(Companions) ? BuildingConfig::Table : table);
}

// Walks the columns of the row type, so a column without a source cell leaves its field as it was.
// A cell that throws CellError becomes a problem, and the next column is still read.
void ReadCells(const SourceTables& tables, const SourceTable& source, const SourceRow& cells, Cell row,
               Problems& problems) {
    for (const TableColumn& column : row.Type().columns) {
        const auto cell = cells.cells.find(std::string(column.name));
        if (cell == cells.cells.end()) continue;
        try {
            CellReader(tables, column.name).Read(*cell->second, row[column]);
        } catch (const CellError& error) {
            problems.Add(source.file, cells.name, column.name, "{}", error.what());
        }
    }
}

// Checks the whole row, including fields that no cell has set. `table` is the packed table's name,
// which differs from the source's name for a companion.
void CheckSourceRanges(std::string_view table, const SourceTable& source, std::string_view name, Cell row,
                       Problems& problems) {
    std::vector<WrongCell> wrong;
    CheckColumnRanges(table, row, wrong);
    for (const WrongCell& cell : wrong) problems.Add(source.file, name, cell.column, "{}", cell.problem);
}

// The source of a table. Registers the columns of `row` as known.
const SourceTable& OpenSource(SourceTables& tables, std::string_view table, const CellType& row) {
    // This must be a reference. Several packed tables can share one source, and each adds its own
    // columns to the same set.
    SourceTable& source = tables.Get(SourceOf(table));
    for (const TableColumn& column : row.columns) source.readColumns.emplace(column.name);
    return source;
}

void ReadTableRows(SourceTables& tables, const TableType& table, Cell rows, Problems& problems) {
    const SourceTable& source = OpenSource(tables, table.name, *table.list->element);
    if (table.byPosition) source.CheckIdsAreWithoutGap(problems);
    // The list gets its full size first, so row n of the source fills row n of the list.
    rows.Reset(source.rows.size());
    for (size_t place = 0; place < source.rows.size(); ++place) {
        // The id belongs to the source row itself. Row types without an `id` are left alone.
        if (const std::optional<Cell> id = rows[place].Find("id")) id->As<int>() = source.rows[place].id;
        ReadCells(tables, source, source.rows[place], rows[place], problems);
        CheckSourceRanges(table.name, source, source.rows[place].name, rows[place], problems);
    }
}

// Reads the parameters. All must be there, because a missing one would keep its default.
Parameters ReadParameters(SourceTables& tables, Problems& problems) {
    const SourceTable& source = OpenSource(tables, Parameters::Table, ParametersType());
    Parameters parameters;
    // Row 0 is used below, so any other number of rows ends here, with the defaults.
    if (source.rows.size() != 1) {
        problems.Add(fmt::format("{}.json", Parameters::Table), "", "", "should be one {{ NAME: value, ... }}");
        return parameters;
    }
    // ReadCells passes over absent columns silently, so they are reported here.
    for (const TableColumn& column : ParametersType().columns) {
        if (!source.rows[0].cells.contains(std::string(column.name)))
            problems.Add(source.file, "", column.name, "is missing");
    }
    ReadCells(tables, source, source.rows[0], {ParametersType(), &parameters}, problems);
    CheckSourceRanges(Parameters::Table, source, "", {ParametersType(), &parameters}, problems);
    return parameters;
}

// Links each building to its next level, whose key ends in the next digit.
// Removes the higher levels from the building menu.
void LinkLevels(std::vector<BuildingConfig>& buildings) {
    for (BuildingConfig& building : buildings) {
        std::string key = building.key;
        if (key.empty() || !std::isdigit(key.back())) continue;
        // Only the last character changes: "wall1" looks for "wall2". When the loop reaches
        // "wall2", it looks for "wall3" in the same way, which builds the chain.
        ++key.back();
        const auto next = std::ranges::find(buildings, key, &BuildingConfig::key);
        if (next == buildings.end()) continue;
        building.next = next->id;
        next->category_key = "no_build";
    }
}

}  // namespace

void PackedTables::WriteTo(const std::filesystem::path& folder) const {
    WriteConfigFile(folder / Consts::CommonConfigName, delivered);
    for (const ConfigUnit& table : local) WriteFile(folder / (table.config_key + ".json"), table.content);
}

PackedTables PackTables(const std::filesystem::path& folder, Problems& problems) {
    SourceTables sources(folder, problems);
    PackedTables packed;
    for (const TableType& table : AllTables()) {
        const TableDraft draft(table);
        const Cell rows = draft.Rows();
        // Parameters come from a single object, so they are read into a struct and range-checked
        // there before they become rows.
        if (table.name == ParamContent::Table)
            rows.As<std::vector<ParamContent>>() = ToParamRows(ReadParameters(sources, problems));
        else
            ReadTableRows(sources, table, rows, problems);
        // Needs all rows, since a next level can stand anywhere in the list, and must come before
        // the list is written as JSON below.
        if (table.name == BuildingConfig::Table) LinkLevels(rows.As<std::vector<BuildingConfig>>());
        (table.local ? packed.local : packed.delivered.config_list)
            .push_back({.config_key = std::string(table.name), .content = WriteTableJson(rows)});
    }
    // Has to wait for the loop: until the last companion is read, its columns in the shared source
    // are not yet known.
    sources.CheckColumns(problems);
    return packed;
}
