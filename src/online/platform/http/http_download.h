#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class HttpStack;
class Scope;
class Workers;

// Fetches files. What goes wrong on the way is logged as a warning; what the disk refuses is thrown.
class HttpDownload : public Owner {
public:
    static constexpr size_t MostBytes = 64 << 20;

    struct Fetched {
        bool unchanged = false;  // The server has what the local file holds, and sent nothing.
        std::string content;
    };

    explicit HttpDownload(Scope& app);

    // True when the file was written, in one step, or the etag check found it up to date.
    Task<bool> Download(std::string url, std::filesystem::path file, bool etagCheck, int attempts = 1);

    // Into memory, to be checked before it is written. With a local file, its digest is sent as the etag.
    Task<std::optional<Fetched>> Fetch(std::string url, std::optional<std::filesystem::path> localFile, int attempts,
                                       size_t mostBytes = MostBytes);

private:
    HttpStack& _http;
    Workers& _workers;
};
