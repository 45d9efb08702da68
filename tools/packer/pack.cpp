#include "packer/pack.h"

#include "engine/files/files.h"
#include "engine/model/models.h"
#include "engine/record/json.h"
#include "packer/cells.h"
#include "packer/checks.h"
#include "packer/effects.h"
#include "packer/icons.h"
#include "packer/models/pack_models.h"
#include "packer/pack_tables.h"
#include "packer/plain_files.h"
#include "packer/row_looks.h"
#include "sim/core/consts.h"
#include "sim/data/column_ranges.h"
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

// Packs step by step into a folder of its own. A step that finds a problem is the last one, since most of what the
// next would find only follows from it.
class Draft {
public:
    Draft(std::filesystem::path content, std::filesystem::path folder)
        : _content(std::move(content)), _folder(std::move(folder)) {}

    std::vector<std::string> Pack() {
        for (const auto step : {&Draft::CheckSyntax, &Draft::WriteTables, &Draft::CheckRules, &Draft::WriteLooks,
                                &Draft::JoinRowsAndLooks, &Draft::WritePlainFiles}) {
            (this->*step)();
            if (HasProblems()) break;
        }
        return _problems.Lines();
    }

private:
    bool HasProblems() const { return !_problems.Lines().empty(); }

    void CheckSyntax() {
        for (const char* kind : {"tables", "texts", "models", "effects", "templates"}) {
            for (const std::filesystem::path& path : JsonFilesIn(_content / kind)) ReadSource(path, _problems);
        }
    }

    void WriteTables() {
        PackTables(_content / "tables", _problems).WriteTo(_folder);
        WriteConfigFile(_folder / "Localization.json", PackTexts(_content / "texts", _problems));
    }

    // On what the game will read.
    void CheckRules() {
        try {
            _tables.Load(_folder / Consts::CommonConfigName);
        } catch (const WrongCellsError& error) {
            for (const auto& [table, row, column, problem] : error.cells)
                _problems.Add(table + ".json", row, column, "{}", problem);
            return;
        }
        Localization localization;
        localization.Load(_folder / "Localization.json");
        CheckTables(_tables, _problems);
        CheckTexts(_tables, localization, _problems);
    }

    void WriteLooks() {
        const RecipeBook book = ReadRecipeBook(_content / "models", _problems);
        if (HasProblems()) return;
        PackEffects(_content / "effects", book.finished, _folder / "Effects.json", _problems);
        if (HasProblems()) return;
        CheckSpots(book, ParticleEffects(_folder / "Effects.json"), _problems);
        PackModels(book, _folder / "Models.bin", _problems);
        PackIcons(_content / "icons", _content / "models/palette.json", _folder / "Icons", _problems);
    }

    void JoinRowsAndLooks() {
        Models models(_folder / "Models.bin");
        CheckRowLooks(_tables, models, ParticleEffects(_folder / "Effects.json"), _problems);
        PackPortraits(_tables, models, _folder / "Icons");
    }

    void WritePlainFiles() {
        PackTemplates(_content / "templates", _folder, _problems);
        CopyTexts(_content / "shaders", ".glsl", _folder / "shaders");
        CopyTexts(_content / "scripts", ".txt", _folder / "scripts");
        CheckScripts(_folder / "scripts", _tables, _problems);
    }

    const std::filesystem::path _content, _folder;
    Configurator _tables;
    Problems _problems;
};

// Each file and folder takes the place of the old one whole, so that nothing stays of what was deleted.
void Publish(const std::filesystem::path& draft, const std::filesystem::path& data) {
    const std::vector<std::filesystem::path> packed(std::filesystem::directory_iterator(draft), {});
    for (const std::filesystem::path& path : packed) {
        std::filesystem::remove_all(data / path.filename());
        std::filesystem::rename(path, data / path.filename());
    }
}

}  // namespace

std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data) {
    const std::filesystem::path draft = data / "draft";
    std::filesystem::remove_all(draft);  // Of a packer that was interrupted.
    const std::vector<std::string> problems = Draft(content, draft).Pack();
    if (problems.empty()) Publish(draft, data);
    std::filesystem::remove_all(draft);
    return problems;
}
