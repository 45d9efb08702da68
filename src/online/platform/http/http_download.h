#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class HttpClient;
class Workers;

// Fetches files through the client of their server: only that knows the name which the server's certificate must have.
// What goes wrong on the way is logged as a warning; what the disk refuses is thrown.
class HttpDownload : public Owner {
public:
    static constexpr size_t MostBytes = 64 << 20;

    struct Fetched {
        bool unchanged = false;  // The server has what the local file holds, and sent nothing.
        std::string content;
    };

    HttpDownload(const HttpClient& http, Workers& workers) : _http(http), _workers(workers) {}

    // True when the file was written, in one step, or the etag check found it up to date.
    Task<bool> Download(std::string url, std::filesystem::path file, bool etagCheck, int attempts = 1);

    // Into memory, to be checked before it is written. With a local file, its digest is sent as the etag.
    Task<std::optional<Fetched>> Fetch(std::string url, std::optional<std::filesystem::path> localFile, int attempts,
                                       size_t mostBytes = MostBytes);

private:
    const HttpClient& _http;
    Workers& _workers;
};
