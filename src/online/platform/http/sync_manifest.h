#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// The list of the files in a folder of a content server.
struct SyncManifest {
    static constexpr const char* FileName = "manifest.json";
    static constexpr size_t MostFiles = 1000;  // Each is fetched by itself.

    struct FileEntry {
        std::string path;  // Below the folder, with "/" between its parts.
        std::string md5;   // In either case.
        RECORD(FileEntry, path, md5)
    };

    // Throws for what is no manifest, and for one with a path that leads out of its folder.
    static SyncManifest Parse(std::string_view json);

    // The plain form of a relative path. Throws std::invalid_argument unless it leads to something inside its folder.
    static std::string CheckedPath(std::string path);

    // Deletes all files below the folder that it does not list, but manifests. Gives their paths.
    std::vector<std::string> DeleteUnlisted(const std::filesystem::path& folder) const;

    std::vector<FileEntry> files;
};
