#pragma once

#include <filesystem>
#include <string_view>

#include "packer/problems.h"

class Configurator;

// What the game reads much as it is written. Templates and shaders are then tried by tools/try_content.

// Copies the templates of objects below "Prefabs" and lists them in their index, by the alphabet.
void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);

void CopyTexts(const std::filesystem::path& source, std::string_view extension, const std::filesystem::path& target);

// Each line of each script must make sense with these tables.
void CheckScripts(const std::filesystem::path& folder, const Configurator& tables, Problems& problems);
