#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/cipher/crypt_util.h"
#include "online/platform/kit/storage/data_helper.h"

// The kit's JSON files, plain or enciphered. They are always indented.
namespace JsonUtil {

using JsonHelper::ParseJson;

template <typename T>
std::string ToJson(const T& object) {
    return JsonHelper::ToJson(object, true);
}

// Logs when it is.
bool IsEmptyContent(std::string_view content, const std::filesystem::path& path);

// None for an empty file. Throws for one that is missing or damaged.
template <typename T>
std::optional<T> LoadJson(const DataHelper& data, const std::filesystem::path& path) {
    const std::string json = data.ReadFile(path);
    return IsEmptyContent(json, path) ? std::nullopt : ParseJson<T>(json, path.native());
}

template <typename T>
void SaveJson(const DataHelper& data, const T& object, const std::filesystem::path& path) {
    data.WriteObject(object, path);
}

// None for a file that is missing, and for one that is empty or damaged, which is logged.
template <typename T>
std::optional<T> LoadJsonWithCrypt(const DataHelper& data, const std::filesystem::path& path, std::string_view secret) {
    std::optional<T> object;
    Guarded(path.native(), [&] {
        if (!data.Exists(path)) return;
        const std::string json = CryptUtil::DecryptDES(data.ReadFile(path), secret);
        if (!IsEmptyContent(json, path)) object = ParseJson<T>(json);
    });
    return object;
}

template <typename T>
void SaveJsonWithCrypt(const DataHelper& data, const T& object, const std::filesystem::path& path,
                       std::string_view secret) {
    data.WriteFile(path, CryptUtil::EncryptDES(ToJson(object), secret));
}

}  // namespace JsonUtil
