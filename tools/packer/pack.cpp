#include "packer/pack.h"

#include "engine/files/files.h"
#include "engine/model/models.h"
#include "engine/record/math_json.h"
#include "engine/template/templates.h"
#include "packer/cells.h"
#include "packer/checks.h"
#include "packer/icons.h"
#include "packer/models/pack_models.h"
#include "sim/data/all_rows.h"
#include "sim/data/config_file.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"

namespace {

// A building's level stands in one place, with its columns of all the tables that share its id.
std::string SourceOf(std::string_view table) {
    constexpr std::string_view Companions[] = {BuildingResourceConfig::Table, BuildingProductionConfig::Table,
                                               BuildingPropertyConfig::Table, BuildingCapacityConfig::Table,
                                               BuildingPosRecommendConfig::Table};
    return std::string(std::ranges::find(Companions, table) != std::end(Companions) ? BuildingConfig::Table : table);
}

void ReadCells(const SourceTables& tables, const SourceTable& source, const SourceRow& cells,
               const std::vector<RowColumn>& columns, void* row, Problems& problems) {
    for (const RowColumn& column : columns) {
        const auto cell = cells.cells.find(std::string(column.name));
        if (cell == cells.cells.end()) continue;
        try {
            column.read(CellReader(tables, column.name), *cell->second, row);
        } catch (const CellError& error) {
            problems.Add(source.file, cells.name, column.name, "{}", error.what());
        }
    }
}

template <typename Row>
std::vector<Row> ReadRows(SourceTables& tables, Problems& problems) {
    SourceTable& source = tables.Get(SourceOf(Row::Table));
    const std::vector<RowColumn> columns = ColumnsOf<Row>();
    for (const RowColumn& column : columns) source.readColumns.emplace(column.name);
    std::vector<Row> rows(source.rows.size());
    for (size_t place = 0; place < rows.size(); ++place) {
        if constexpr (requires(Row row) { row.id; }) rows[place].id = int(place);
        ReadCells(tables, source, source.rows[place], columns, &rows[place], problems);
    }
    return rows;
}

// A parameter that nobody sets would be zero.
void CheckParametersAreSet(SourceTables& tables, Problems& problems) {
    const SourceTable& source = tables.Get(std::string(Parameters::Table));
    for (const SourceRow& row : source.rows) {
        for (const RowColumn& column : ColumnsOf<Parameters>()) {
            if (!row.cells.contains(std::string(column.name))) problems.Add(source.file, "", column.name, "is missing");
        }
    }
}

// A level leads to the one with the next digit, which has no place in the building menu.
void LinkLevels(std::vector<BuildingConfig>& buildings) {
    for (BuildingConfig& building : buildings) {
        std::string key = building.key;
        if (key.empty() || !std::isdigit(key.back())) continue;
        ++key.back();
        const auto next = std::ranges::find(buildings, key, &BuildingConfig::key);
        if (next == buildings.end()) continue;
        building.next = next->id;
        next->category_key = "no_build";
    }
}

ConfigFile PackTables(const std::filesystem::path& folder, Problems& problems) {
    SourceTables sources(folder, problems);
    ConfigFile file;
    AllRows::ForEach([&]<typename Row>() {
        ConfigJsonType<Row> table{ReadRows<Row>(sources, problems)};
        if constexpr (std::is_same_v<Row, BuildingConfig>) LinkLevels(table.content);
        file.config_list.push_back({std::string(Row::Table), "", WriteJson(table)});
    });
    sources.CheckColumns(problems);
    CheckParametersAreSet(sources, problems);
    return file;
}

int CountPlaceholders(std::string_view text) {
    int count = 0;
    for (size_t place = 0; (place = text.find("{PH}", place)) != text.npos; ++place) ++count;
    return count;
}

// { "resource_name_wood": ["Wood", "木材"] }
LocalizationSentence ReadSentence(const std::string& key, const rapidjson::Value& json) {
    const bool both = json.IsArray() && json.Size() == 2 && json[0].IsString() && json[1].IsString();
    if (!both) throw CellError("write it as [\"English\", \"中文\"]");
    LocalizationSentence sentence{key, json[0].GetString(), json[1].GetString()};
    if (sentence.english.empty() != sentence.chinese.empty()) throw CellError("a language is missing");
    if (CountPlaceholders(sentence.english) != CountPlaceholders(sentence.chinese))
        throw CellError("both languages need the same number of {PH}");
    return sentence;
}

ConfigFile PackTexts(const std::filesystem::path& folder, Problems& problems) {
    ConfigJsonType<LocalizationSentence> texts;
    std::set<std::string> keys;
    for (const std::filesystem::path& path : JsonFilesIn(folder)) {
        const rapidjson::Document json = ReadSource(path, problems);
        if (!json.IsObject()) continue;
        for (const auto& text : json.GetObject()) {
            const std::string key = text.name.GetString();
            try {
                if (!keys.insert(key).second) throw CellError("the key stands twice");
                texts.content.push_back(ReadSentence(key, text.value));
            } catch (const CellError& error) {
                problems.Add(path.filename().string(), key, "", "{}", error.what());
            }
        }
    }
    return {{{"localization", "", WriteJson(texts)}}};
}

// Copies the templates of objects and lists them in their manifest, each folder's by the alphabet.
void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& target, Problems& problems) {
    std::map<std::string, std::vector<std::string>> names;
    std::map<std::string, std::string> folderOf;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string name = path.stem().string();
        const std::filesystem::path file = path.lexically_relative(source);
        const std::string folder = file.parent_path().generic_string();
        const auto [first, isNew] = folderOf.emplace(name, folder);
        if (!isNew) problems.Add(file.generic_string(), "", "", "{} has a template of this name, too", first->second);
        names[folder].push_back(name);
        WriteFile(target / file, ToText(ReadSource(path, problems)));
    }
    TemplateManifest manifest;
    for (auto& [folder, templates] : names) manifest.folders.push_back({folder, std::move(templates)});
    WriteFile(target / "templates.json", WriteJson(manifest));
}

}  // namespace

std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data) {
    Problems problems;
    const ConfigFile tables = PackTables(content / "tables", problems);
    const ConfigFile texts = PackTexts(content / "texts", problems);
    if (!problems.Lines().empty()) return problems.Lines();

    // The rules between tables are checked on what the game will read.
    const std::filesystem::path draft = data / "draft";
    std::filesystem::create_directories(draft);
    WriteConfigFile(draft / "Common.json", tables);
    WriteConfigFile(draft / "Localization.json", texts);
    Configurator configurator;
    configurator.Load(draft / "Common.json");
    Localization localization;
    localization.Load(draft / "Localization.json");
    CheckTables(configurator, problems);
    CheckTexts(configurator, localization, problems);
    PackTemplates(content / "templates", draft / "templates", problems);
    PackModels(content / "models", draft / "Models.bin", problems);
    PackIcons(content / "icons", content / "models/palette.json", draft / "Icons", problems);

    if (problems.Lines().empty()) {
        Models models(draft / "Models.bin");
        PackPortraits(configurator, models, draft / "Icons");
        for (const char* name : {"Common.json", "Localization.json", "Models.bin", "Icons", "templates"}) {
            std::filesystem::remove_all(data / name);
            std::filesystem::rename(draft / name, data / name);
        }
    }
    std::filesystem::remove_all(draft);
    return problems.Lines();
}
