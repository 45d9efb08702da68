#pragma once

#include <filesystem>
#include <string_view>

#include "packer/problems.h"

class Configurator;

// Files that the game reads almost as they are written. tools/try_content tests templates and shaders afterwards.

void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);

void CopyTexts(const std::filesystem::path& source, std::string_view extension, const std::filesystem::path& target);

void CheckScripts(const std::filesystem::path& folder, const Configurator& tables, Problems& problems);
