#include "packer/pack.h"

#include "engine/files/files.h"
#include "engine/model/models.h"
#include "engine/record/json.h"
#include "engine/template/templates.h"
#include "packer/cells.h"
#include "packer/checks.h"
#include "packer/icons.h"
#include "packer/models/pack_models.h"
#include "packer/pack_tables.h"
#include "sim/data/config_file.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"

namespace {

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
    const PackedTables tables = PackTables(content / "tables", problems);
    const ConfigFile texts = PackTexts(content / "texts", problems);
    if (!problems.Lines().empty()) return problems.Lines();

    // The rules between tables are checked on what the game will read.
    const std::filesystem::path draft = data / "draft";
    std::filesystem::create_directories(draft);
    tables.WriteTo(draft);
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
        for (const auto& packed : std::vector(std::filesystem::directory_iterator(draft), {})) {
            std::filesystem::remove_all(data / packed.path().filename());
            std::filesystem::rename(packed, data / packed.path().filename());
        }
    }
    std::filesystem::remove_all(draft);
    return problems.Lines();
}
