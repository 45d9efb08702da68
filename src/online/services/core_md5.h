#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// MD5 applied so many times in a row, to make names from ids. It keeps no secret.
namespace Core::MD5 {

// Lower-case hexadecimal digits, at least 32. A file that is not there gives the empty text.
std::string GetHashFromString(std::string_view bytes, int hashTime);
std::string GetHashFromFile(const std::filesystem::path& file, int hashTime);

// Base64 without its last `padLeft` characters.
std::string GetBase64HashFromString(std::string_view bytes, int hashTime, size_t padLeft);

}  // namespace Core::MD5
