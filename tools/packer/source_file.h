#pragma once

#include <rapidjson/document.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "packer/problems.h"

// The files of content/ as people write them: JSON in which comments, last commas and a byte order mark are welcome.

// All of a folder and its subfolders, in alphabetical order; empty when the folder does not exist.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension);
std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder);

// The text of a file, without its byte order mark.
std::string ReadSourceText(const std::filesystem::path& path);

// An unreadable file is a problem, and null. A name that stands twice in an object is a problem, too.
rapidjson::Document ReadSource(const std::filesystem::path& path, Problems& problems);

// A readable source as JSON that the game reads. Everything keeps its line and column, for the errors that name them.
std::string StrictJson(std::string source);

std::string ToText(const rapidjson::Value& json);
