#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Tests packed content with the game's own code: instantiates every template in a match, compiles every shader, and
// looks up the models, effects and weathers that are found by name. Returns a line for each problem.
std::vector<std::string> TryContent(const std::filesystem::path& data);
