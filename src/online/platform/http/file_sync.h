#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "online/platform/http/http_download.h"
#include "online/platform/http/sync_manifest.h"

class Scope;

enum class FileSyncResult { UpToDate, Downloaded, DownloadFailed };

// Mirrors a folder of a content server by its manifest. Nothing is written before it is checked, a file that fails
// keeps its old copy, and what is no longer listed goes last. What the disk refuses fails the task. The listed files
// take up HttpDownload::MostBytes at most, all together: what has no room left counts as failed.
class FileSync : public Owner {
public:
    using Results = std::map<std::string, FileSyncResult>;  // By the local path.

    FileSync(Scope& app, const HttpClient& http);  // `http` is the client of the content server.

    // Into the folder of that name in the persistent one. No results, and no change, without a sound manifest.
    Task<Results> SyncFileWithServer(std::string remoteUrl, std::string syncFolder);
    static bool IsSyncSuccessful(const Results& results);

    // Both give the local paths that were downloaded. The second tries each file once, so that it ends soon, and
    // throws for a manifest or a folder that is not sound.
    Task<std::vector<std::string>> Refresh(std::string remoteUrl, std::string syncFolder);
    Task<std::vector<std::string>> RefreshUseSvrFolder(std::string serverUrl, std::string remoteFolder,
                                                       std::filesystem::path localRoot);

    // With one "/" between each two.
    static std::string Combine(std::string_view a, std::string_view b);
    static std::string Combine(std::string_view a, std::string_view b, std::string_view c) {
        return Combine(a, Combine(b, c));
    }

private:
    struct Mirror {
        Mirror(std::string_view serverUrl, std::string_view folder, const std::filesystem::path& localRoot);

        std::string remote;
        std::filesystem::path local;
        int manifestAttempts = 1, fileAttempts = 1;
        bool logsSteps = false;
    };

    Task<std::optional<HttpDownload::Fetched>> FetchManifest(Mirror mirror);
    Task<Results> Follow(Mirror mirror, HttpDownload::Fetched fetched, SyncManifest manifest);
    Task<FileSyncResult> FetchFile(Mirror mirror, SyncManifest::FileEntry entry, size_t room);
    Task<> DeleteUnlisted(Mirror mirror, SyncManifest manifest);

    HttpDownload _download;
    Workers& _workers;
    const std::filesystem::path _persistentFolder;
};
