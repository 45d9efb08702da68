#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Checks the sources in `content` and writes the files that the game reads into `data`. If it finds problems, returns
// them, a line each, and leaves the packed files as they were.
std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data);
