/*
 * Packs a content folder into a data folder so that a failed run leaves the published files alone.
 * PackContent lets a Draft write everything into a subfolder of the target, and only a draft
 * without problems is published. The steps of the Draft pass results on in two ways: through its
 * fields and through the packed files, which later steps load again. Problems gather in one list,
 * which is also the result.
 */
#include "packer/pack.h"

#include "engine/files/files.h"
#include "engine/model/models.h"
#include "engine/record/json.h"
#include "packer/account_checks.h"
#include "packer/cells.h"
#include "packer/checks.h"
#include "packer/effects.h"
#include "packer/icons.h"
#include "packer/models/pack_figures.h"
#include "packer/models/pack_models.h"
#include "packer/pack_tables.h"
#include "packer/plain_files.h"
#include "packer/prepared_towns.h"
#include "packer/row_looks.h"
#include "packer/server_files.h"
#include "packer/texts.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/tables/column_ranges.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/tables/configurator.h"

namespace {

// Packs step by step into a folder of its own. Stops after the first step with a problem.
class Draft {
public:
    Draft(std::filesystem::path content, std::filesystem::path folder)
        : _content(std::move(content)), _folder(std::move(folder)) {}

    // The order matters: CheckRules loads the files that WriteTables wrote and fills `_tables`,
    // WriteLooks fills `_recipes` and `_sprites`, and JoinRowsAndLooks needs all three as well as
    // the packed models and effects.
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
        for (const char* kind : {"tables", "texts", "models", "effects", "templates", "towns"}) {
            // The parsed content is dropped, because this step only gathers the problems of all
            // sources at once, before others use them.
            for (const std::filesystem::path& path : JsonFilesIn(_content / kind)) ReadSource(path, _problems);
        }
    }

    void WriteTables() {
        PackTables(_content / "tables", _problems).WriteTo(_folder);
        PackTexts(_content / "texts", _folder, _problems);
    }

    // Checks the tables and texts as the game will read them, from the packed files.
    void CheckRules() {
        try {
            _tables.Load(_folder / Consts::CommonConfigName);
        } catch (const WrongCellsError& error) {
            for (const auto& [table, row, column, problem] : error.cells)
                _problems.Add(table + ".json", row, column, "{}", problem);
            // Without loaded tables, the checks below would have nothing sound to work on.
            return;
        }
        Localization localization;
        localization.LoadPacked(_folder);
        CheckTables(_tables, _problems);
        CheckTexts(_tables, localization, _problems);
    }

    void WriteLooks() {
        _recipes = ReadRecipeBook(_content / "models", _problems);
        // Effects are packed with the finished recipes, and the spots are checked against the
        // packed effects, so each stage needs the one before to be free of problems.
        if (HasProblems()) return;
        PackEffects(_content / "effects", _recipes.finished, _folder / "Effects.json", _problems);
        if (HasProblems()) return;
        CheckSpots(_recipes, ParticleEffects(_folder / "Effects.json"), _problems);
        PackModels(_recipes, _folder / "Models.bin", _problems);
        _sprites = PackIcons(_content, _folder, _problems);
    }

    void JoinRowsAndLooks() {
        Models models(_folder / "Models.bin");
        const ParticleEffects effects(_folder / "Effects.json");
        CheckRowLooks(_tables, models, effects, _problems);
        CheckBattleCues(_tables, effects, _content / "sounds", _problems);
        PackFigures(_tables, _recipes, models, _folder / "Figures.bin");
        PackPortraits(_tables, models, _recipes.palette[TeamCloth], _folder, _sprites);
        CheckAccountIcons(_tables, _sprites, _problems);
        // Written only after PackPortraits, which also works with the list of sprites.
        WriteFile(_folder / "Sprites.json", WriteJson(_sprites));
    }

    void WritePlainFiles() {
        PackTemplates(_content / "templates", _folder, _problems);
        const std::filesystem::path theme = _content / "theme.json";
        // The theme is optional. One that cannot be used adds its problems in ReadSource, and
        // nothing is written for a null value.
        if (exists(theme) && !ReadSource(theme, _problems).IsNull())
            WriteFile(_folder / "Theme.json", StrictJson(ReadSourceText(theme)));
        CopyTexts(_content / "shaders", ".glsl", _folder / "shaders");
        CopyTexts(_content / "scripts", ".txt", _folder / "scripts");
        PackPreparedTowns(_content / "towns", _folder / "Guide", _tables, _problems);
        PackServerFiles(_content / "server", _folder / "server", _tables, _problems);
        // Reads the scripts from the draft, so it must follow the copying above.
        CheckScripts(_folder / "scripts", _tables, _problems);
    }

    const std::filesystem::path _content, _folder;
    Configurator _tables;
    RecipeBook _recipes;
    std::vector<SpriteEntry> _sprites;
    Problems _problems;
};

// Replaces each file and folder as a whole, so that deleted content does not stay.
void Publish(const std::filesystem::path& draft, const std::filesystem::path& data) {
    // Lists the entries before moving any, because renaming them changes the folder that the
    // iterator walks through.
    const std::vector<std::filesystem::path> packed(std::filesystem::directory_iterator(draft), {});
    for (const std::filesystem::path& path : packed) {
        // A rename cannot replace a folder that has content, so the old one goes first. Entries of
        // `data` without a counterpart in the draft stay.
        std::filesystem::remove_all(data / path.filename());
        std::filesystem::rename(path, data / path.filename());
    }
}

}  // namespace

std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data) {
    if (!std::filesystem::is_directory(content)) return {content.string() + " is no folder"};
    // `equivalent` fails for a path that does not exist, so a new data folder must be ruled out
    // first.
    if (std::filesystem::exists(data) && std::filesystem::equivalent(content, data))
        return {data.string() + ": what is packed would replace its sources; name another folder"};
    // Lies inside `data`, so that publishing can rename entries instead of copying them between
    // drives.
    const std::filesystem::path draft = data / "draft";
    // Removes the draft of a packer that was interrupted.
    std::filesystem::remove_all(draft);
    const std::vector<std::string> problems = Draft(content, draft).Pack();
    if (problems.empty()) Publish(draft, data);
    // Runs with and without problems. After an exception the draft stays until the next run
    // removes it.
    std::filesystem::remove_all(draft);
    return problems;
}
