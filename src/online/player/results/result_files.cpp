#include "online/player/results/result_files.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/record/json.h"
#include "engine/task/workers.h"
#include "online/backend/server_utils.h"
#include "online/player/players/player_profile.h"
#include "online/services/service_settings.h"

namespace {

constexpr std::string_view Extension = ".json", Unfinished = ".unfinished", Refused = ".refused", Damaged = ".damaged";

int64_t StartTimeOf(const GameEndResult& result) {
    return result.match ? result.match->GameStartTime : result.endlessRun.value().GameStartTime;
}

std::string UnfinishedNameOf(int roomSeed) { return fmt::format("{}{}", roomSeed, Unfinished); }

std::string NameOf(const GameEndResult& result, std::string_view extension) {
    if (extension == Unfinished) return UnfinishedNameOf(result.roomSeed);
    return fmt::format("{}{}{}", result.match ? "" : "endless_", StartTimeOf(result), extension);
}

bool Rename(const std::filesystem::path& file, const std::filesystem::path& next) {
    std::error_code stays;
    std::filesystem::rename(file, next, stays);
    return !stays;
}

bool RenameToNew(const std::filesystem::path& file, const std::filesystem::path& next) {
    return !std::filesystem::exists(next) && Rename(file, next);
}

bool Mark(std::filesystem::path file, std::string_view extension) {
    const std::filesystem::path before = file;
    return Rename(before, file.replace_extension(extension));
}

void Remove(const std::filesystem::path& file) {
    std::error_code stays;
    std::filesystem::remove(file, stays);
}

std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::exists(folder)) return files;
    for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder)) {
        if (file.extension() == extension) files.push_back(file);
    }
    return files;
}

bool HasAnyResult(const std::filesystem::path& folder) {
    return !FilesIn(folder, Extension).empty() || !FilesIn(folder, Unfinished).empty();
}

void TakeUpRefused(const std::filesystem::path& folder) {
    for (const std::filesystem::path& file : FilesIn(folder, Refused)) Mark(file, Extension);
}

std::optional<GameEndResult> ReadResult(const std::filesystem::path& file) {
    try {
        GameEndResult result;
        ReadJson(ReadFile(file).value_or(""), result, file.string());
        if (result.match || result.endlessRun) return result;
        LogWarning("A match's result is empty: {}", file.string());
    } catch (const JsonError& error) {
        LogWarning("A match's result is damaged: {}", error.what());
    }
    return std::nullopt;
}

struct KeptResults {
    std::vector<GameEndResult> sound;  // The undamaged results, the oldest first.
    bool hasLostAny = false;           // Whether files were damaged. They are kept, but not read again.
};

KeptResults ReadResults(const std::filesystem::path& folder, std::string_view extension) {
    KeptResults results;
    for (const std::filesystem::path& file : FilesIn(folder, extension)) {
        try {
            if (std::optional<GameEndResult> result = ReadResult(file)) {
                // A cloud service can leave a copy under another name, which would never be deleted.
                Rename(file, folder / NameOf(*result, extension));
                results.sound.push_back(std::move(*result));
            } else {
                results.hasLostAny |= Mark(file, Damaged);
            }
        } catch (const std::filesystem::filesystem_error& error) {
            LogWarning("A match's result cannot be read just now: {}", error.what());
        }
    }
    std::ranges::sort(results.sound, {}, StartTimeOf);
    return results;
}

}  // namespace

ResultFiles::ResultFiles(Scope& account)
    : _account(account), _workers(account.Need<Workers>()), _server(account.Need<ServerUtils>()) {}

Task<bool> ResultFiles::Keep(const GameEndResult& result) { return Write(FileOf(result), WriteJson(result)); }

Task<> ResultFiles::Delete(const GameEndResult& result) { return _workers.RunLong(Remove, FileOf(result)); }

Task<bool> ResultFiles::MarkRefused(const GameEndResult& result) {
    return _workers.RunLong(Mark, FileOf(result), Refused);
}

Task<bool> ResultFiles::KeepUnfinished(const GameEndResult& result) {
    return Write(UnfinishedFileOf(result.roomSeed), WriteJson(result));
}

Task<> ResultFiles::DeleteUnfinished(int roomSeed) { return _workers.RunLong(Remove, UnfinishedFileOf(roomSeed)); }

Task<bool> ResultFiles::Finish(const GameEndResult& unfinished) {
    return _workers.RunLong(RenameToNew, UnfinishedFileOf(unfinished.roomSeed), FileOf(unfinished));
}

Task<bool> ResultFiles::Write(std::filesystem::path file, std::string text) {
    try {
        co_await _workers.RunLong(WriteFile, std::move(file), std::move(text), FileAccess::Usual);
        co_return true;
    } catch (const std::exception& error) {
        LogError("The match's result is not kept: {}", error.what());
        co_return false;
    }
}

Task<std::vector<GameEndResult>> ResultFiles::Read() {
    if (!std::exchange(_hasTakenUpRefused, true)) co_await _workers.RunLong(TakeUpRefused, Folder());
    co_return co_await ReadKind(Extension);
}

Task<std::vector<GameEndResult>> ResultFiles::ReadUnfinished() { return ReadKind(Unfinished); }

Task<std::vector<GameEndResult>> ResultFiles::ReadKind(std::string_view extension) {
    KeptResults results = co_await _workers.RunLong(ReadResults, Folder(), extension);
    if (results.hasLostAny) _server.Tell("有对局记录已损坏，可能无法领取其奖励");
    co_return std::move(results.sound);
}

Task<bool> ResultFiles::HasAny() { return _workers.RunLong(HasAnyResult, Folder()); }

std::filesystem::path ResultFiles::Folder() const {
    const auto& profile = _account.Need<PlayerProfile>().User();
    return _account.Need<ServiceSettings>().ServerFolder(_account.Need<Folders>()) / "results" /
           fmt::format("{}", profile ? profile->PlayerId : 0);
}

std::filesystem::path ResultFiles::FileOf(const GameEndResult& result) const {
    return Folder() / NameOf(result, Extension);
}

std::filesystem::path ResultFiles::UnfinishedFileOf(int roomSeed) const {
    return Folder() / UnfinishedNameOf(roomSeed);
}
