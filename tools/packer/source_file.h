#pragma once

#include <rapidjson/document.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "packer/problems.h"

// Reads JSON that may have comments, trailing commas and a byte order mark.

// Lists the files with this extension in a folder and its subfolders, sorted by path. Empty if there is no such folder.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension);
std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder);

// The text of a file, without its byte order mark.
std::string ReadSourceText(const std::filesystem::path& path);

// Returns null, and reports a problem, if the file is missing or no valid JSON.
rapidjson::Document ReadSource(const std::filesystem::path& path, Problems& problems);

// Removes comments and trailing commas. Lines and columns stay the same. ReadSource must have accepted the source.
std::string StrictJson(std::string source);

std::string ToText(const rapidjson::Value& json);
