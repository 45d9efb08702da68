#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Reads and writes whole files. Failures throw std::filesystem::filesystem_error.

// OwnerOnly is for secrets: only the user can open the file (0600), even while it is written. The folder is also closed
// to others (0700), unless it is a shared one such as /tmp.
enum class FileAccess { Usual, OwnerOnly };

// Makes a folder, and all missing folders above it.
void MakeFolder(const std::filesystem::path& folder, FileAccess access);

// Nullopt if the file does not exist.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file in one step, so that a failure leaves the old content. Makes the folder if needed. The new content
// is on the disk when this returns. On the main thread, prefer a BackgroundFile.
void WriteFile(const std::filesystem::path& file, std::string_view content, FileAccess access = FileAccess::Usual);

// The new name is on the disk when this returns, and so are the names of all files in the folder.
void RenameFolder(const std::filesystem::path& from, const std::filesystem::path& to);

// If the line does not fit on the disk, no part of it remains.
void AppendLine(const std::filesystem::path& file, std::string_view line, FileAccess access = FileAccess::Usual);

// Copies a folder with all its content, except files that WriteFile has not finished. Replaces each file in one step.
// Files that only the target has stay there.
void CopyFolder(const std::filesystem::path& source, const std::filesystem::path& target);
