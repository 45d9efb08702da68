#pragma once

#include <filesystem>
#include <string>

#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/text/strings.h"

// Empty for a missing file.
inline std::string GetHashFromFile(HashKind kind, const std::filesystem::path& file, int hashTime = 1) {
    const auto content = ReadFile(file);
    return content ? GetHashFromString(kind, *content, hashTime) : "";
}

// The MD5 of a file in upper case, as sent in If-None-Match. Empty for a missing file.
inline std::string GetMD5HashFromFile(const std::filesystem::path& file) {
    return Miscs::ToUpper(GetHashFromFile(HashKind::MD5, file));
}
