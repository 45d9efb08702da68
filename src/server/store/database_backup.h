#pragma once

#include <filesystem>
#include <span>

// For a server without an operator, before it opens its database. A sound database is backed up. If it is damaged,
// empty or missing, it is renamed, and the backup from the last start takes its place.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
