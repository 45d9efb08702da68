#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// The list of the files in a folder of a content server.
struct SyncManifest {
    static constexpr const char* FileName = "manifest.json";
    static constexpr size_t MostFiles = 1000;  // Limited, because each file is fetched separately.

    struct FileEntry {
        std::string path;  // Relative to the folder, with "/" as separator.
        std::string md5;   // In upper or lower case.
        RECORD(FileEntry, path, md5)
    };

    // Throws if `json` is not a manifest or one of its paths leads out of the folder.
    static SyncManifest Parse(std::string_view json);

    // Normalises a relative path. Throws std::invalid_argument if it is empty, absolute or contains a ".." part.
    static std::string CheckedPath(std::string path);

    // Deletes all unlisted files except manifests, and all empty folders. Returns the paths of the deleted files.
    std::vector<std::string> DeleteUnlisted(const std::filesystem::path& folder) const;

    std::vector<FileEntry> files;
};
