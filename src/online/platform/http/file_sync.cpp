#include "online/platform/http/file_sync.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/files/file_hash.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/task/workers.h"
#include "engine/text/uri.h"

namespace {

std::string EscapedUrlPath(std::string_view path) {
    std::string escaped;
    for (const std::string_view part : Miscs::Split(path, '/')) escaped += "/" + EscapeUriData(part);
    return escaped;
}

// Returns the file's size if its digest is right. Nullopt means that the file must be fetched.
std::optional<size_t> SizeIfUpToDate(const std::filesystem::path& file, const std::string& md5) try {
    const bool isUpToDate = Miscs::EqualsIgnoringCase(GetMD5HashFromFile(file), md5);
    return isUpToDate ? std::optional(size_t(file_size(file))) : std::nullopt;
} catch (const std::filesystem::filesystem_error&) {
    return std::nullopt;
}

bool WriteIfDigestMatches(const std::filesystem::path& file, const std::string& content, const std::string& md5) {
    if (!Miscs::EqualsIgnoringCase(GetHashFromString(HashKind::MD5, content), md5)) return false;
    WriteFile(file, content);
    return true;
}

std::vector<std::string> DownloadedPathsOf(const FileSync::Results& results) {
    std::vector<std::string> paths;
    for (const auto& [path, result] : results) {
        if (result == FileSyncResult::Downloaded) paths.push_back(path);
    }
    return paths;
}

}  // namespace

// The local folder is always below `localRoot`, even if `folder` begins with "/".
FileSync::Mirror::Mirror(std::string_view serverUrl, std::string_view folder, const std::filesystem::path& localRoot) {
    const std::string name = SyncManifest::CheckedPath(Combine(".", folder));
    remote = Combine(serverUrl, EscapedUrlPath(name));
    local = localRoot / name;
}

FileSync::FileSync(Scope& app, const HttpClient& http)
    : _download(http, app.Need<Workers>()),
      _workers(app.Need<Workers>()),
      _persistentFolder(app.Need<Folders>().persistent) {}

Task<FileSync::Results> FileSync::SyncFileWithServer(std::string remoteUrl, std::string syncFolder) {
    std::optional<Mirror> mirror;
    Guarded("[FileSync]The folder is refused", [&] { mirror.emplace(remoteUrl, syncFolder, _persistentFolder); });
    if (!mirror) co_return {};
    mirror->manifestAttempts = 3;
    mirror->fileAttempts = 2;
    mirror->logsSteps = true;
    LogInfo("[FileSync]Starting sync: {} to {}", mirror->remote, mirror->local.native());

    Results results;
    const std::optional<HttpDownload::Fetched> fetched = co_await FetchManifest(*mirror);
    if (fetched) {
        SyncManifest manifest;
        const auto parse = [&] { manifest = SyncManifest::Parse(fetched->content); };
        if (!Guarded("[FileSync]Failed parsing manifest", parse)) co_return {};
        LogInfo("[FileSync]Syncing {} files", manifest.files.size());
        results = co_await Follow(*mirror, *fetched, manifest);
    }
    LogInfo("[FileSync]Sync done");
    co_return results;
}

bool FileSync::IsSyncSuccessful(const Results& results) {
    const auto failed = [](const auto& file) { return file.second == FileSyncResult::DownloadFailed; };
    return !results.empty() && std::ranges::none_of(results, failed);
}

Task<std::vector<std::string>> FileSync::Refresh(std::string remoteUrl, std::string syncFolder) {
    co_return DownloadedPathsOf(co_await SyncFileWithServer(remoteUrl, syncFolder));
}

Task<std::vector<std::string>> FileSync::RefreshUseSvrFolder(std::string serverUrl, std::string remoteFolder,
                                                             std::filesystem::path localRoot) {
    const Mirror mirror(serverUrl, remoteFolder, localRoot);
    const std::optional<HttpDownload::Fetched> fetched = co_await FetchManifest(mirror);
    if (!fetched) co_return {};
    const SyncManifest manifest = SyncManifest::Parse(fetched->content);
    co_return DownloadedPathsOf(co_await Follow(mirror, *fetched, manifest));
}

std::string FileSync::Combine(std::string_view a, std::string_view b) {
    while (a.ends_with('/')) a.remove_suffix(1);
    while (b.starts_with('/')) b.remove_prefix(1);
    return fmt::format("{}/{}", a, b);
}

// Fetches the manifest, or reads the local file if that is up to date.
Task<std::optional<HttpDownload::Fetched>> FileSync::FetchManifest(Mirror mirror) {
    const std::filesystem::path file = mirror.local / SyncManifest::FileName;
    const std::string url = Combine(mirror.remote, SyncManifest::FileName);
    std::optional<HttpDownload::Fetched> fetched = co_await _download.Fetch(url, file, mirror.manifestAttempts);
    if (fetched && fetched->unchanged) {
        if (mirror.logsSteps) LogInfo("File not changed: {}", file.native());
        const std::optional<std::string> kept = co_await _workers.Run(ReadFile, file);
        fetched->content = kept.value_or("");
    }
    co_return fetched;
}

Task<FileSync::Results> FileSync::Follow(Mirror mirror, HttpDownload::Fetched fetched, SyncManifest manifest) {
    Results results;
    size_t room = HttpDownload::MostBytes;
    for (const SyncManifest::FileEntry& entry : manifest.files) {
        const std::filesystem::path file = mirror.local / entry.path;
        const std::optional<size_t> size = co_await _workers.Run(SizeIfUpToDate, file, entry.md5);
        if (size) results[file] = FileSyncResult::UpToDate;
        room -= std::min(room, size.value_or(0));
    }

    std::exception_ptr diskFailure;
    for (const SyncManifest::FileEntry& entry : manifest.files) {
        const std::filesystem::path file = mirror.local / entry.path;
        if (results.contains(file)) continue;
        try {
            const FileSyncResult result = co_await FetchFile(mirror, entry, room);
            results[file] = result;
            if (result == FileSyncResult::Downloaded) room -= std::min(room, size_t(file_size(file)));
        } catch (const std::filesystem::filesystem_error&) {
            // An unlisted file may have blocked this one. Deletes the unlisted files before throwing the error.
            diskFailure = std::current_exception();
        }
    }
    const std::filesystem::path file = mirror.local / SyncManifest::FileName;
    if (!fetched.unchanged) co_await _workers.Run(WriteFile, file, fetched.content, FileAccess::Usual);
    co_await DeleteUnlisted(mirror, manifest);
    if (diskFailure) std::rethrow_exception(diskFailure);
    co_return results;
}

Task<FileSyncResult> FileSync::FetchFile(Mirror mirror, SyncManifest::FileEntry entry, size_t room) {
    const std::filesystem::path file = mirror.local / entry.path;
    const std::string url = mirror.remote + EscapedUrlPath(entry.path);
    auto fetched = co_await _download.Fetch(url, std::nullopt, mirror.fileAttempts, room);
    bool written = false;
    if (fetched) written = co_await _workers.Run(WriteIfDigestMatches, file, std::move(fetched->content), entry.md5);
    written ? LogInfo("[FileSync]Http Download: {}", file.native())
            : LogWarning("[FileSync]download fail : {}", file.native());
    co_return written ? FileSyncResult::Downloaded : FileSyncResult::DownloadFailed;
}

Task<> FileSync::DeleteUnlisted(Mirror mirror, SyncManifest manifest) {
    const std::vector<std::string> deleted =
        co_await _workers.Run(&SyncManifest::DeleteUnlisted, manifest, mirror.local);
    if (!mirror.logsSteps) co_return;
    LogInfo("[FileSync]deleting existing files in [{}]", mirror.local.native());
    for (const std::string& file : deleted) LogInfo("Delete: {}", file);
    LogInfo("[FileSync]delete done");
}
