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

// Mirrors a folder of a content server by its manifest, and deletes unlisted files. Disk errors are thrown.
// Files that would make the folder larger than HttpDownload::MostBytes are not stored.
class FileSync : public Owner {
public:
    using Results = std::map<std::string, FileSyncResult>;  // The keys are local paths.

    FileSync(Scope& app, const HttpClient& http);  // `http` is the client of the content server.

    // Mirrors the server's `syncFolder` to a folder of the same name in the persistent folder. Without a valid
    // manifest, changes nothing.
    Task<Results> SyncFileWithServer(std::string remoteUrl, std::string syncFolder);
    static bool IsSyncSuccessful(const Results& results);

    // Like SyncFileWithServer, but returns only the local paths of the downloaded files.
    Task<std::vector<std::string>> Refresh(std::string remoteUrl, std::string syncFolder);

    // Mirrors `remoteFolder` into a folder of the same name in `localRoot`. Returns the local paths of the downloaded
    // files. Throws if the manifest or the folder's name is invalid.
    Task<std::vector<std::string>> RefreshUseSvrFolder(std::string serverUrl, std::string remoteFolder,
                                                       std::filesystem::path localRoot);

    // Joins the parts with exactly one "/" between them.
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
