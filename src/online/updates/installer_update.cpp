/*
 * Downloads the installer of the Android app in pieces, compares its MD5 with the server's list
 * and starts the installation. WarnOfMeteredNetwork and Download both ask OutcomeWithoutUpdate
 * first, which ends them early if there is nothing to fetch or the list is wrong. Download then
 * empties the target file, appends the pieces from FetchPiece in order and hashes the result.
 * Install builds the same path from the list, so it belongs after a successful Download and needs
 * a listed installer.
 */
#include "online/updates/installer_update.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <utility>

#include "engine/base/scope.h"
#include "engine/cipher/cipher.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/paths.h"
#include "engine/task/workers.h"
#include "engine/text/bytes.h"
#include "engine/time/frame_clock.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/updates/listed_files.h"
#include "sim/core/data_paths.h"
#include "sim/data/localization.h"

namespace {

// Adds to the end of the file, so the file must start out empty and the pieces must come in order.
void AppendPiece(const std::filesystem::path& file, const std::string& bytes) {
    std::ofstream stream(file, std::ios::binary | std::ios::app);
    // The flush brings out a write error, such as a full disk, while it can still be checked. The
    // destructor of the stream would swallow it.
    if (stream << bytes << std::flush) return;
    throw std::filesystem::filesystem_error("cannot write", file, std::make_error_code(std::errc::io_error));
}

}  // namespace

InstallerUpdate::InstallerUpdate(Scope& app)
    : _app(app),
      _workers(app.Need<Workers>()),
      _bridge(app.Need<NativeBridge>()),
      _apk(app.Get<ApkHelper>()),
      _folder(DataPaths(app.Need<Folders>().persistent).GetApkPath()) {}

Task<RequestOutcome> InstallerUpdate::WarnOfMeteredNetwork() {
    const RequestOutcome fine{RequestResult::Succeed};
    // The warning is given once per object, so the player's retry gets through.
    if (_hasWarned || _app.Need<Device>().Network() == Reachability::LocalNetwork) co_return fine;
    if (const auto outcome = OutcomeWithoutUpdate()) co_return *outcome;
    const CdnFileConfig installer = *ListOfServer(_app).apkInfo;
    // A finished installer on the disk needs no more traffic, so there is nothing to warn of.
    if (co_await _workers.RunLong(IsApkReady, _folder / installer.originName, installer.md5)) co_return fine;
    _hasWarned = true;
    // 0x1p-20f is 1 / 1,048,576, so 157,286,400 bytes become "150.00".
    const std::string size = fmt::format("{:.2f}", float(installer.size) * 0x1p-20f);
    co_return RequestOutcome{
        RequestResult::NeedRetry,
        _app.Need<Localization>().Translate(
            "本次更新约{0}MB，检测到当前非wifi环境可能会消耗流量，请检查网路环境后继续。", {size})};
}

Task<RequestOutcome> InstallerUpdate::Download(ShowUpdate show) {
    if (_bridge.IsAndroid()) std::filesystem::remove(_folder / _apk.GetCurrentApkName());  // Already installed.
    if (const auto outcome = OutcomeWithoutUpdate()) co_return *outcome;
    // The list has an installer here, because OutcomeWithoutUpdate returned nothing.
    const CdnFileConfig installer = *ListOfServer(_app).apkInfo;
    const std::filesystem::path file = _folder / installer.originName;
    if (co_await _workers.RunLong(IsApkReady, file, installer.md5)) co_return RequestOutcome{RequestResult::Succeed};

    UpdateProgress progress{.total = installer.size, .bytesPerSecond = 0};
    show(progress);
    // Drops what an unfinished download left behind. The pieces are appended, so old bytes would
    // spoil the file.
    co_await _workers.Run(WriteFile, file, std::string(), FileAccess::Usual);
    const auto& clock = _app.Need<FrameClock>();
    while (progress.done < progress.total) {
        const double start = clock.RealTime();
        // `end` is the last byte of the piece. With chunks of 100 and a total of 250, the pieces
        // are 0-99, 100-199 and 200-249.
        const int64_t end = std::min(progress.done + ChunkSize, progress.total) - 1;
        std::optional<std::string> piece = co_await FetchPiece(installer.cdn, progress.done, end);
        if (!piece) co_return RequestOutcome();
        co_await _workers.Run(AppendPiece, file, std::move(*piece));
        // The lower limit avoids a division by zero if the clock has not moved. The time includes
        // repeated attempts and the writing.
        const double seconds = std::max(clock.RealTime() - start, 0.001);
        // Needs the old value of `done`, so it must come before the next line.
        progress.bytesPerSecond = double(end + 1 - progress.done) / seconds;
        progress.done = end + 1;
        show(progress);
    }
    // The pieces were checked only for their range and length, so the hash of the whole file
    // decides.
    const bool isReady = co_await _workers.RunLong(IsApkReady, file, installer.md5);
    co_return isReady ? RequestOutcome{RequestResult::Succeed} : RequestOutcome();
}

// Fetches the bytes from `start` to `end`, both included. Nullopt if all attempts fail.
Task<std::optional<std::string>> InstallerUpdate::FetchPiece(std::string url, int64_t start, int64_t end) {
    constexpr int Attempts = 5, PartialContent = 206;
    constexpr double Pause = 1;
    const std::string range = fmt::format("{}-{}", start, end);
    for (int attempt = 1;; ++attempt) {
        // The limit is the exact length of the piece, so a server that ignores the range can't
        // send the whole installer.
        HttpRequest request{.url = url, .maxResponseBytes = size_t(end + 1 - start)};
        request.headers.Set("Range", "bytes=" + range);
        request.headers.Set("Accept-Encoding", "identity");  // Otherwise the range could count packed bytes.
        HttpOutcome outcome = co_await FetchListedFile(_app, std::move(request));
        // A status of 200 would mean the file from its beginning, which must not be appended. The
        // slash ends the range, so "100-1999/" doesn't pass for "100-199/".
        if (outcome.IsOk() && outcome.Data().status == PartialContent &&
            outcome.Data().headers.First("Content-Range").value_or("").starts_with("bytes " + range + '/') &&
            outcome.Data().body.size() == size_t(end + 1 - start))
            co_return std::move(outcome.Data().body);
        // Leaves before the pause, so five failed attempts wait four times.
        if (attempt == Attempts) co_return std::nullopt;
        co_await _app.Need<MainThread>().Delay(Pause);
    }
}

// Nullopt means that there is an installer to fetch, and callers may then read `apkInfo` without a
// check. An installer with the same name as the current one counts as installed; no version is
// compared.
std::optional<RequestOutcome> InstallerUpdate::OutcomeWithoutUpdate() const {
    if (!_bridge.IsAndroid()) return RequestOutcome{RequestResult::Succeed};
    const std::optional<CdnFileConfig> installer = ListOfServer(_app).apkInfo;
    if (!installer || !IsFileName(installer->originName)) return WrongList();
    if (installer->originName == _apk.GetCurrentApkName()) return RequestOutcome{RequestResult::Succeed};
    return std::nullopt;
}

void InstallerUpdate::Install() { _apk.InstallAPK(_folder / ListOfServer(_app).apkInfo->originName); }

std::string InstallerUpdate::GetFileHash(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return stream ? Miscs::ToHex(Md5OfStream(stream)) : "";
}

// Hashes the whole file, which takes a while for an installer, so the callers run it on a worker
// with RunLong.
bool InstallerUpdate::IsApkReady(const std::filesystem::path& file, const std::string& md5) {
    return GetFileHash(file) == md5;
}
