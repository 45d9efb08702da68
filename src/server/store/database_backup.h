#pragma once

#include <filesystem>
#include <span>

// Backs up a sound database. If the file is damaged, empty or missing, puts the last backup in its place, and keeps the
// old file under another name. Call it before the database is opened.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
