#pragma once

#include <filesystem>
#include <span>

// Backs up the database. If it is damaged, empty or missing, restores the last backup first. Call it before the
// database is opened.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
