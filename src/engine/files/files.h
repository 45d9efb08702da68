#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Functions for files and folders. They can throw std::filesystem::filesystem_error.

// OwnerOnly is for secrets: no other user can open the file.
// The file's folder is also closed to them, unless it is a shared one such as /tmp.
enum class FileAccess { Usual, OwnerOnly };

// Makes a folder, and all missing folders above it.
void MakeFolder(const std::filesystem::path& folder, FileAccess access);

// Nullopt if the file does not exist.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file in one step. The new content is on the disk when this returns.
// On the main thread, prefer a BackgroundFile.
void WriteFile(const std::filesystem::path& file, std::string_view content, FileAccess access = FileAccess::Usual);

// The new name is on the disk when this returns.
void RenameFolder(const std::filesystem::path& from, const std::filesystem::path& to);

// If the line does not fit on the disk, no part of it remains.
void AppendLine(const std::filesystem::path& file, std::string_view line, FileAccess access = FileAccess::Usual);

// Copies a folder, except files that are not completely written. Files that only the target has stay there.
void CopyFolder(const std::filesystem::path& source, const std::filesystem::path& target);
