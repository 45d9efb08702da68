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

    // Normalises a relative path. Throws std::invalid_argument unless it leads to something inside its folder.
    static std::string CheckedPath(std::string path);

    // Deletes all files in the folder that are not listed, except manifests. Returns their paths.
    std::vector<std::string> DeleteUnlisted(const std::filesystem::path& folder) const;

    std::vector<FileEntry> files;
};
