#pragma once

#include <filesystem>
#include <span>

#include "server/store/transaction.h"

// Backs up the database. If it is damaged, empty or missing, restores the last backup first. Call it before the
// database is opened. `findUnreadable` selects rows that the server could not read. They count as damage, too.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema, Sql findUnreadable);
