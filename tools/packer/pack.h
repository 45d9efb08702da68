#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Packs `content` into `data`. If there are problems, returns them and changes nothing.
std::vector<std::string> PackContent(const std::filesystem::path& content, const std::filesystem::path& data);
