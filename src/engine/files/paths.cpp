#include "engine/files/paths.h"

bool LiesIn(const std::filesystem::path& path, const std::filesystem::path& folder) {
    if (path.empty() || folder.empty()) return false;
    const auto way = absolute(path).lexically_normal().lexically_relative(absolute(folder).lexically_normal());
    return !way.empty() && *way.begin() != "..";
}

bool IsFileName(std::string_view name) {
    return !name.empty() && !name.starts_with('.') && name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

void KeepAsDamaged(const std::filesystem::path& file) {
    std::error_code failure;  // Ignored: a file that cannot be renamed cannot be replaced either.
    std::filesystem::rename(file, file.native() + ".damaged", failure);
}
