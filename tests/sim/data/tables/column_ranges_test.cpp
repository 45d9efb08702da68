#include "sim/data/tables/column_ranges.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/math/color.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/tables/configurator.h"

namespace column_ranges_test {

void AddNumericColumns(const CellType& type, const std::string& path, std::vector<std::string>& columns) {
    if (type.kind == CellKind::List) return AddNumericColumns(*type.element, path, columns);
    if (*type.info == typeid(Color) || path == "id") return;
    for (const TableColumn& column : type.columns)
        AddNumericColumns(*column.type, path + (path.empty() ? "" : ".") + std::string(column.name), columns);
    for (const CellKind kind : {CellKind::Int, CellKind::Long, CellKind::Float, CellKind::Fix}) {
        if (type.kind == kind) columns.push_back(path);
    }
}

// Finds a new column without a range, and a misspelt name among the ranges.
TEST(ColumnRanges, ATableThatHasRangesHasOneForEveryNumber) {
    for (const TableType& table : AllTables()) {
        std::vector<std::string> columns;
        AddNumericColumns(table.name == Parameters::Table ? ParametersType() : *table.list, "", columns);
        const auto hasRange = [&](const std::string& column) { return FindColumnRange(table.name, column) != nullptr; };
        if (std::erase_if(columns, hasRange) == 0) continue;
        EXPECT_THAT(columns, testing::IsEmpty()) << table.name;
    }
}

TEST(ColumnRanges, TablesThatLeaveThemAreRefusedAndTheOldOnesKept) {
    const struct {
        std::string table, sound, spoiled, problem;
    } cases[] = {
        {"building_config", R"("width":4)", R"("width":0)",
         "building_config, headquarter_0, width: should be from 1 to 6"},
        {"building_config", R"("vision_radius":14)", R"("vision_radius":5000,"was":14)", "vision_radius: should be"},
        {"building_resource_config", R"("repair_resource_list":[])",
         R"("repair_resource_list":[{"key":"wood","count":4}])",
         "row 0, repair_resource_list.count: should be from -1000000 to 0, not 4"},
        {"level_config", R"("res_counts":[)", R"("res_counts":[1,)", "level 0, res_keys, res_counts: the lists differ"},
        {"param_config", R"(RANDOM_BUFF_COUNT","content":")", R"(RANDOM_BUFF_COUNT","content":"-)",
         "param_config, RANDOM_BUFF_COUNT: should be from 0"},
        {"map_config", R"("environment":0)", R"("environment":99)", "row 0, environment: there is no such row"},
        {"boss_event_config", R"("id":5)", R"("id":50)", "boss_events: there is no such row"},
        {"explore_event_config", R"("param2":")", R"("param2":"99)", "param2, param3: should be two amounts"},
        {"game_buff_config", R"("param":"unit,46,2,)", R"("param":"unit,46,200000,)", "param: adds more than 100"},
        {"map_generator_config", R"("extendWidth":10)", R"("extendWidth":-1)", "forest, extendWidth: should be from 2"},
        {"terrain_config", R"("labor_weight":1)", R"("labor_weight":0)", "LAND, labor_weight: should be -1 or from 1"},
    };
    const std::filesystem::path data = PackedDataFolder();
    const TemporaryFolder folder;
    Configurator tables;
    tables.Load(data / "Common.json");
    const Parameters* before = &tables.GetParameters();
    for (const auto& [table, sound, spoiled, problem] : cases) {
        ConfigFile file = ReadConfigFile(data / "Common.json");
        std::string text = file.Find(table) ? file.Find(table)->content : ReadFile(data / (table + ".json")).value();
        text.replace(text.find(sound), sound.size(), spoiled);
        file.config_list.push_back({.config_key = table, .content = text});  // Replaces the packed table.
        WriteConfigFile(folder / "Common.json", file);
        EXPECT_THAT([&] { tables.Load(folder / "Common.json", data); },
                    testing::ThrowsMessage<WrongCellsError>(testing::HasSubstr(problem)));
        EXPECT_EQ(&tables.GetParameters(), before);
    }
}

}  // namespace column_ranges_test
