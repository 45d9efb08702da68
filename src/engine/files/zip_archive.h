#pragma once

#include <optional>
#include <string>
#include <string_view>

// An archive with one file. The same name and content always give the same bytes.
std::string ZipOfFile(const std::string& name, std::string_view content);

// Returns the first file of an archive, or nullopt if it has no files.
// Throws std::invalid_argument if the archive is damaged, or the file larger than `limit`.
std::optional<std::string> UnzipToString(std::string_view archive, size_t limit);
