#include "online/platform/http/http_download.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/files/file_hash.h"
#include "engine/files/files.h"
#include "engine/task/workers.h"
#include "online/platform/http/http_client.h"

Task<bool> HttpDownload::Download(std::string url, std::filesystem::path file, bool etagCheck, int attempts) {
    const auto localFile = etagCheck ? std::optional(file) : std::nullopt;
    std::optional<Fetched> fetched = co_await Fetch(url, localFile, attempts);
    if (!fetched) co_return false;
    if (fetched->unchanged) {
        LogInfo("File not changed: {}", file.native());
    } else {
        co_await _workers.Run(WriteFile, file, std::move(fetched->content), FileAccess::Usual);
    }
    co_return true;
}

Task<std::optional<HttpDownload::Fetched>> HttpDownload::Fetch(std::string url,
                                                               std::optional<std::filesystem::path> localFile,
                                                               int attempts, size_t mostBytes) {
    constexpr int NotModified = 304;
    HttpRequest request{.url = url, .maxResponseBytes = mostBytes};
    HttpClient client = _http;
    client.Timeout = request.timeout;  // Replaces the client's limit, which may be too short for a file.
    if (localFile) {
        const std::string digest = co_await _workers.Run(GetMD5HashFromFile, *localFile);
        request.headers.Set("If-None-Match", digest);
    }
    do {
        HttpOutcome outcome = co_await client.Send(request);
        if (outcome.IsOk() && outcome.Data().IsSuccess()) co_return Fetched{false, std::move(outcome.Data().body)};
        if (outcome.IsOk() && outcome.Data().status == NotModified && localFile) co_return Fetched{true, ""};
        LogWarning("Download {}:{}", url.substr(0, url.find('?')),
                   outcome.IsOk() ? HttpStatusName(outcome.Data().status) : outcome.Error().message);
    } while (--attempts > 0);
    co_return std::nullopt;
}
