/*
 * Declares three independent steps that pack or check plain content files. Those for templates and
 * scripts report mistakes to Problems.
 */
#pragma once

#include <filesystem>
#include <string_view>

#include "packer/problems.h"

class Configurator;

void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);

void CopyTexts(const std::filesystem::path& source, std::string_view extension, const std::filesystem::path& target);

void CheckScripts(const std::filesystem::path& folder, const Configurator& tables, Problems& problems);
