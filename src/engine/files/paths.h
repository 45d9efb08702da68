#pragma once

#include <filesystem>
#include <string_view>

// Whether a path is the folder or is inside it. Resolves "." and "..", but does not follow links.
bool LiesIn(const std::filesystem::path& path, const std::filesystem::path& folder);

// Whether a name that a server sent is a plain file name, without a folder. False for hidden files.
bool IsFileName(std::string_view name);

// Adds ".damaged" to the name of a damaged file, so that the next write does not replace the file.
void KeepAsDamaged(const std::filesystem::path& file);
