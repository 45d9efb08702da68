#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Whole files at once. Failures throw std::filesystem::filesystem_error, which names the file and the reason.
// For the rest (exists, create_directories, remove_all) the standard library is used as it is.

// What holds a secret is its owner's alone from its first byte on (0600), and so is the folder that it lies in (0700).
enum class FileAccess { Usual, OwnerOnly };

// Makes a folder, and those above it where they are missing.
void MakeFolder(const std::filesystem::path& folder, FileAccess access);

// Nullopt when there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Makes the folder where needed and replaces the file in one step: whatever happens, the old content is there or the
// new one. The new one is on the disk when this returns, so the main thread leaves it to a worker.
void WriteFile(const std::filesystem::path& file, std::string_view content, FileAccess access = FileAccess::Usual);

// On the disk as WriteFile is, with the names of all that is in the folder.
void RenameFolder(const std::filesystem::path& from, const std::filesystem::path& to);

// For logs and histories. A line that does not fit on the disk leaves no part of itself.
void AppendLine(const std::filesystem::path& file, std::string_view line, FileAccess access = FileAccess::Usual);

// Copies a folder with all that is in it, each file replaced in one step. Files that only the target has stay.
void CopyFolder(const std::filesystem::path& source, const std::filesystem::path& target);
