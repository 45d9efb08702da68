#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;

// Copies the server's content, such as mails, goods and agreements. Its JSON must be strict.
void PackServerFiles(const std::filesystem::path& source, const std::filesystem::path& target,
                     const Configurator& tables, Problems& problems);
