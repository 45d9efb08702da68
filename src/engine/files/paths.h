#pragma once

#include <filesystem>
#include <string_view>

// Whether a path is the folder or leads into it, by their components after "." and ".." are resolved. Links are not
// followed.
bool LiesIn(const std::filesystem::path& path, const std::filesystem::path& folder);

// Whether a name that comes from outside is that of a file, and leads nowhere else. Hidden files don't count.
bool IsFileName(std::string_view name);

// Moves a file whose content is damaged out of the way of the next write, to its name with ".damaged", if it is there.
void KeepAsDamaged(const std::filesystem::path& file);
