#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Tries packed content on the game's own code, for what the packer cannot know: makes a copy of every template in a
// match, compiles every shader, and looks for what the code asks for by name. Tells what is wrong, a line each.
std::vector<std::string> TryContent(const std::filesystem::path& data);
