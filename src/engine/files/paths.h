#pragma once

#include <filesystem>

// Whether a path is the folder or leads into it, by their components after "." and ".." are resolved. Links are not
// followed.
bool LiesIn(const std::filesystem::path& path, const std::filesystem::path& folder);

// Moves a file whose content is damaged out of the way of the next write, to its name with ".damaged", if it is there.
void KeepAsDamaged(const std::filesystem::path& file);
