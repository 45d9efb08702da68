#pragma once

#include <filesystem>
#include <string_view>

// Whether a path is the folder or is inside it. Resolves "." and "..", but does not follow links.
bool LiesIn(const std::filesystem::path& path, const std::filesystem::path& folder);

// Whether a name that a server sent is a plain file name, without a folder. False for hidden files.
bool IsFileName(std::string_view name);

// Renames a damaged file to its name with ".damaged", so that the next write does not replace it.
void KeepAsDamaged(const std::filesystem::path& file);
