#pragma once

#include <filesystem>
#include <span>

// A server without an operator calls this before it opens its database. Backs up a sound database. If the file is
// damaged, empty or missing, puts the backup from the last start in its place, and keeps the old file under another
// name.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
