#pragma once

#include <filesystem>
#include <span>

// For a server that nobody looks after, before it opens its database: one that is damaged, empty or gone is put aside,
// and the copy that was made of it at the last start takes its place. A sound one is copied anew.
void RestoreOrBackUp(const std::filesystem::path& database, std::span<const char* const> schema);
