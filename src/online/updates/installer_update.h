#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "online/updates/request_result.h"
#include "online/updates/update_progress.h"

class ApkHelper;
class NativeBridge;
class Scope;
class Workers;

// Downloads the next version's installer on Android. Elsewhere, there is nothing to download.
class InstallerUpdate : public Owner {
public:
    static constexpr int64_t ChunkSize = 10 << 20;  // The most bytes in one request.

    explicit InstallerUpdate(Scope& app);

    // Warns the player once, before a download that may cost him money.
    Task<RequestOutcome> WarnOfMeteredNetwork();

    Task<RequestOutcome> Download(ShowUpdate show);

    // Nullopt if there is something to install.
    std::optional<RequestOutcome> OutcomeWithoutUpdate() const;

    // Asks the system to install the download. The player may decline.
    void Install();

    // The file's MD5 digest in lower-case hexadecimal digits; empty if the file cannot be read.
    static std::string GetFileHash(const std::filesystem::path& file);
    static bool IsApkReady(const std::filesystem::path& file, const std::string& md5);

private:
    Task<std::optional<std::string>> FetchPiece(std::string url, int64_t start, int64_t end);

    Scope& _app;
    Workers& _workers;
    NativeBridge& _bridge;
    ApkHelper& _apk;
    const std::filesystem::path _folder;
    bool _hasWarned = false;
};
