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

// On Android the app fetches its own next version: the installer that the server lists. It is due when its name is not
// that of the version that runs. On all other platforms each step succeeds at once.
class InstallerUpdate : public Owner {
public:
    static constexpr int64_t ChunkSize = 10 << 20;  // Bytes of a request.

    explicit InstallerUpdate(Scope& app);

    // Once, before a large download that the player may have to pay for.
    Task<RequestOutcome> WarnOfMeteredNetwork();

    // Piece by piece into a file, whose digest must be right in the end.
    Task<RequestOutcome> Download(ShowUpdate show);

    // How a step ends when there is nothing to install; nullopt when there is.
    std::optional<RequestOutcome> OutcomeWithoutUpdate() const;

    // Asks the system to install what was downloaded. The player may decline.
    void Install();

    // In lower case.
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
