#pragma once

#include <filesystem>
#include <span>

// For a server without an operator, before it opens its database. Backs up a sound database. If the file is damaged,
// empty or missing, the backup from the last start takes its place. The old file is kept under another name.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
