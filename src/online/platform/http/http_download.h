#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class HttpClient;
class Workers;

// Fetches files. Network errors are logged as warnings. Disk errors are thrown.
class HttpDownload : public Owner {
public:
    static constexpr size_t MostBytes = 64 << 20;

    struct Fetched {
        bool unchanged = false;  // The local file is up to date, so the server sent no content.
        std::string content;
    };

    HttpDownload(const HttpClient& http, Workers& workers) : _http(http), _workers(workers) {}

    // Replaces the file in one step. True if the file is now up to date.
    Task<bool> Download(std::string url, std::filesystem::path file, bool etagCheck, int attempts = 1);

    // Fetches into memory. The digest of `localFile` is sent as the etag. Nullopt if all attempts fail.
    Task<std::optional<Fetched>> Fetch(std::string url, std::optional<std::filesystem::path> localFile, int attempts,
                                       size_t mostBytes = MostBytes);

private:
    const HttpClient& _http;
    Workers& _workers;
};
