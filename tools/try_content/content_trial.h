#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Tests packed content with the game's own code. Returns a line for each problem.
std::vector<std::string> TryContent(const std::filesystem::path& data);
