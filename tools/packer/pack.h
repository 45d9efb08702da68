#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Checks what people edit in `content` and writes the files that the game reads into `data`.
// When something is wrong, it tells that, a line each, and writes nothing.
std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data);
