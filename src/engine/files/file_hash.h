#pragma once

#include <filesystem>
#include <string>

#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/text/strings.h"

// Both are empty for a file that is missing.
inline std::string GetHashFromFile(HashKind kind, const std::filesystem::path& file, int hashTime = 1) {
    const auto content = ReadFile(file);
    return content ? GetHashFromString(kind, *content, hashTime) : "";
}

// In upper case, as If-None-Match has it.
inline std::string GetMD5HashFromFile(const std::filesystem::path& file) {
    return Miscs::ToUpper(GetHashFromFile(HashKind::MD5, file));
}
