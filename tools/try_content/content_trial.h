#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Tests packed content with the game's own code: instantiates every template in a match, compiles every shader, and
// looks up everything that code finds by name. Returns a line for each problem.
std::vector<std::string> TryContent(const std::filesystem::path& data);
