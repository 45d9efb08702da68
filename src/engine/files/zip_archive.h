#pragma once

#include <optional>
#include <string>
#include <string_view>

// Zip archives that are held in memory.

// An archive with one file in it. The same file gives the same bytes at any time.
std::string ZipOfFile(const std::string& name, std::string_view content);

// The first file of an archive; nullopt for an archive without files. What is no archive, is damaged or would be larger
// than `limit` throws std::invalid_argument.
std::optional<std::string> UnzipToString(std::string_view archive, size_t limit);
