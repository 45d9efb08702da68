/*
 * Brings the tables and texts that the server lists into the running game, and stores them for the
 * next start. Update passes a vector of File records through the steps: a record with `text` is
 * ready to use, and one with an `archive` was downloaded in this run, which tells Unpack and Keep
 * what to work on. Marks in the Preferences link one run to the next, as they say which version of
 * a file lies on the disk. The parsing is done on a worker into a separate GameData, and the
 * shared Configurator and Localization change only after it has succeeded. Errors thrown by a step
 * end up in Update, which drops the marks and starts over if stored files were involved.
 */
#include "online/updates/game_data_update.h"

#include <algorithm>
#include <exception>
#include <map>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/cipher/encrypt_helper.h"
#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/paths.h"
#include "engine/files/preferences.h"
#include "engine/files/zip_archive.h"
#include "engine/record/json.h"
#include "engine/task/workers.h"
#include "online/backend/match_rules.h"
#include "online/backend/pandrel_service.h"
#include "online/updates/listed_files.h"
#include "sim/core/consts.h"
#include "sim/core/data_paths.h"
#include "sim/data/localization.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/config_file.h"
#include "sim/match/match_version.h"

namespace {

// 64 << 20 is 67,108,864 bytes. Download and Unpack each count down from it separately.
constexpr size_t MostBytes = 64 << 20;  // Limits the total size of the archives, and also that of the unpacked files.

// The result of parsing, before the game uses it. `tables` stays empty if the list has no common
// config, and Use then leaves the Configurator alone.
struct GameData {
    std::optional<Configurator> tables;
    std::vector<LocalizationSentence> texts;
};

// The key under which the Preferences hold the digest for a file name. Keep, IsKept and ForgetKept
// must all build it here, or they would miss each other's marks.
std::string MarkOf(std::string_view name) { return "CONFIG_FILE_" + EncryptHelper::CustomHash(name); }

// The name of the stored file: "Common.zip" becomes "Common.json".
std::string NameOfKept(const CdnFileConfig& file) {
    constexpr size_t Extension = 4;
    // The name comes from the server and becomes part of a path, so it must be a plain file name.
    // The last four characters are cut off whatever they are, and at least one must remain:
    // "a.zip" gives "a.json", while ".zip" is refused.
    if (!IsFileName(file.originName) || file.originName.size() <= Extension)
        throw std::invalid_argument("a file has no plain name");
    return file.originName.substr(0, file.originName.size() - Extension) + ".json";
}

// Throws if a table or parameter is missing, because it would be left empty or at zero.
void CheckThatNothingIsMissing(const ConfigFile& tables) {
    for (const TableType& table : AllTables()) {
        if (!table.local && !tables.Find(table.name)) throw JsonError(fmt::format("there is no {}", table.name));
    }
    // The parameters are rows of a single table, so the loop above can't notice that one is
    // missing. Each column of ParametersType needs a row whose key is the column's name.
    ConfigJsonType<ParamContent> parameters;
    ReadJson(tables.Find(ParamContent::Table)->content, parameters, ParamContent::Table);
    for (const TableColumn& column : ParametersType().columns) {
        if (std::ranges::find(parameters.content, column.name, &ParamContent::Key) == parameters.content.end())
            throw JsonError(fmt::format("there is no {}", column.name));
    }
}

// Runs on a worker, so it builds a new result and leaves the game's shared tables to Use. Files
// with other names are ignored.
GameData ReadGameData(const std::map<std::string, std::string>& texts, const std::filesystem::path& packedData) {
    GameData data;
    for (const auto& [name, text] : texts) {
        if (name == Consts::CommonConfigName) {
            const ConfigFile tables = ParseConfigFile(text, name);
            CheckThatNothingIsMissing(tables);
            data.tables.emplace().Load(tables, packedData);
        } else if (name == Localization::DynamicFile) {
            data.texts = Localization::SentencesOf(ParseConfigFile(text, name));
        }
    }
    return data;
}

// False for a connection failure or a server error, because a later request may succeed.
bool IsAnsweredForGood(const HttpOutcome& outcome) {
    using Kind = HttpFailure::Kind;
    // A 404 counts as final and so does a 200 with the wrong content, but a 503 does not.
    if (outcome.IsOk()) return outcome.Data().status < 500;
    return outcome.Error().kind == Kind::BadAddress || outcome.Error().kind == Kind::TooLarge;
}

}  // namespace

// Copies the Configurator into `_ownTables`, so this must be constructed before anything replaces
// the tables that are to be kept.
GameDataUpdate::GameDataUpdate(Scope& app)
    : _app(app),
      _workers(app.Need<Workers>()),
      _marks(app.Need<Preferences>()),
      _folder(DataPaths(app.Need<Folders>().persistent).GetGameConfigPath()),
      _ownTables(app.Need<Configurator>()) {}

Task<RequestOutcome> GameDataUpdate::Update(ShowUpdate show) {
    const auto listed = ListOfServer(_app).configFileList;
    if (!listed) co_return WrongList();
    if (listed->empty()) co_return RequestOutcome{RequestResult::Succeed};
    try {
        Files files = co_await Download(co_await ReadKept(*listed), show);
        const auto hasArrived = [](const File& file) { return file.text || !file.archive.empty(); };
        // A file that has neither text nor archive failed in a way that may pass. The marks are
        // left alone, so files already stored need not be downloaded again on a retry.
        if (!std::ranges::all_of(files, hasArrived))
            co_return RequestOutcome{RequestResult::NeedRetry, "配置更新失败, 请检查网络并重试！"};
        files = co_await Unpack(std::move(files), show);
        // Passes a copy, because Use moves the texts out of its records and Keep still has to
        // write them.
        co_await Use(files);
        // Comes after Use, so that files which can't be parsed get no mark.
        co_await Keep(std::move(files));
        co_return RequestOutcome{RequestResult::Succeed};
    } catch (const std::exception& error) {
        LogWarning("The server's tables can't be used: {}", error.what());
    }
    // A stored file may be the damaged one. Tries again without stored files.
    if (ForgetKept(*listed)) co_return co_await Update(std::move(show));
    // Reached only if no listed file counted as stored, so a stored copy can't be blamed and
    // another round without stored files would be the same.
    co_return RequestOutcome{RequestResult::Pass, "无法使用服务器的游戏数据，将使用本机自带的数据。"};
}

Task<GameDataUpdate::Files> GameDataUpdate::ReadKept(std::vector<CdnFileConfig> listed) {
    Files files;
    for (const CdnFileConfig& entry : listed) {
        // Worked out for each entry, stored or not, so a bad name throws before anything is
        // downloaded.
        const std::string name = NameOfKept(entry);
        File file{.listed = entry};
        // The marks decide here, and the content is not hashed again. Damage that breaks the
        // parsing shows up in ReadGameData, and Update then starts over.
        if (IsKept(entry)) file.text = co_await _workers.Run(ReadFile, _folder / name);
        files.push_back(std::move(file));
    }
    co_return files;
}

// Downloads the files that are not stored. Files that have not arrived stay empty.
Task<GameDataUpdate::Files> GameDataUpdate::Download(Files files, ShowUpdate show) {
    constexpr int Attempts = 5;
    UpdateProgress progress;
    // The listed sizes serve the progress display only, and a negative one counts as 0. The limit
    // below uses the real sizes.
    for (const File& file : files) progress.total += file.text ? 0 : std::max(file.listed.size, 0);
    size_t room = MostBytes;
    // Each attempt goes through the whole list and skips what has arrived, so one failing file
    // doesn't hold up the others.
    for (int attempt = 1; attempt <= Attempts; ++attempt) {
        for (File& file : files) {
            if (file.text || !file.archive.empty()) continue;
            show(progress);
            const HttpRequest request{.url = file.listed.cdn, .maxResponseBytes = room};
            HttpOutcome outcome = co_await FetchListedFile(_app, request);
            if (outcome.IsOk() && outcome.Data().IsSuccess() && !outcome.Data().body.empty() &&
                GetHashFromString(HashKind::MD5, outcome.Data().body) == file.listed.md5) {
                file.archive = std::move(outcome.Data().body);
                // After an archive of 10 MiB, the next response may have at most 54 MiB.
                room -= file.archive.size();
                // Adds the listed size and not the received one, so that `done` ends exactly at
                // `total`.
                progress.done += std::max(file.listed.size, 0);
                show(progress);
            } else if (attempt == Attempts && IsAnsweredForGood(outcome)) {
                // Thrown only in the last round. After a connection failure or server error the
                // file stays empty instead, and Update asks for a retry.
                throw std::runtime_error(file.listed.originName + " is not what the server says");
            }
        }
    }
    co_return files;
}

Task<GameDataUpdate::Files> GameDataUpdate::Unpack(Files files, ShowUpdate show) {
    UpdateProgress progress{.isUnpacking = true};
    for (const File& file : files) progress.total += int64_t(file.archive.size());
    // Limits the unpacked bytes, whereas the progress counts the packed ones.
    size_t room = MostBytes;
    for (File& file : files) {
        if (file.archive.empty()) continue;
        // The archive must stay in the record, because Keep recognizes new files by it.
        file.text = co_await _workers.Run(UnzipToString, file.archive, room);
        if (!file.text) throw std::invalid_argument(file.listed.originName + " is empty");
        room -= file.text->size();
        progress.done += int64_t(file.archive.size());
        show(progress);
    }
    co_return files;
}

Task<> GameDataUpdate::Use(Files files) {
    std::map<std::string, std::string> texts;
    // Each record has a text by now: Update has checked that all arrived, and Unpack throws if one
    // is empty. If two files share a stored name, the later one in the list wins.
    for (File& file : files) texts[NameOfKept(file.listed)] = std::move(*file.text);
    GameData data = co_await _workers.Run(ReadGameData, std::move(texts), _app.Need<Folders>().readOnly);
    if (data.tables) {
        _app.Need<Configurator>() = std::move(*data.tables);
        // Must follow the assignment, because the rules are made from the new tables.
        PandrelService::GetSdk(_app).AddContext(MatchRulesHeader, MatchRules(_app.Need<Configurator>()));
    }
    _app.Need<Localization>().Add(data.texts);
}

// Stores the downloaded files. A file that is not stored is downloaded again at the next start.
Task<> GameDataUpdate::Keep(Files files) {
    // Files without an archive came from the disk and are already stored.
    std::erase_if(files, [](const File& file) { return file.archive.empty(); });
    if (files.empty()) co_return;
    try {
        // Erasing the mark of the stored name is enough, since IsKept needs both marks.
        for (const File& file : files) _marks.Erase(MarkOf(NameOfKept(file.listed)));
        _marks.Flush();  // Otherwise, after a crash, an old mark could count for a new file.
        for (File& file : files) {
            const std::string name = NameOfKept(file.listed), digest = EncryptHelper::CustomHash(file.listed.md5);
            co_await _workers.Run(WriteFile, _folder / name, std::move(*file.text), FileAccess::Usual);
            // Set only after the file is written. "Common.zip" marks both "Common.zip" and
            // "Common.json"; if a "Common.dat" with other content is stored later, the mark of
            // "Common.json" changes and "Common.zip" no longer counts as stored.
            for (const std::string& marked : {file.listed.originName, name}) _marks.SetString(MarkOf(marked), digest);
        }
    } catch (const std::filesystem::filesystem_error& error) {
        // The data is already in use, so a failure here costs only another download and Update
        // still succeeds.
        LogWarning("The server's tables are not kept: {}", error.what());
    }
}

// Also checks the mark of the stored file, because "Common.zip" and "Common.dat" are both stored as "Common.json".
bool GameDataUpdate::IsKept(const CdnFileConfig& file) const {
    const std::string digest = EncryptHelper::CustomHash(file.md5);
    return _marks.GetString(MarkOf(file.originName)) == digest && _marks.GetString(MarkOf(NameOfKept(file))) == digest;
}

bool GameDataUpdate::ForgetKept(const std::vector<CdnFileConfig>& listed) {
    bool wasKept = false;
    for (const CdnFileConfig& file : listed) {
        // Has to come before the erasing, which makes IsKept fail. The call stands to the right of
        // `|=`, so it runs for each file even after one was found.
        wasKept |= IsKept(file);
        _marks.Erase(MarkOf(file.originName));
    }
    return wasKept;
}
