#pragma once

#include <exception>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/guarded.h"
#include "engine/cipher/crypt_util.h"
#include "online/platform/kit/storage/data_helper.h"

// The kit's JSON files, plain or enciphered. They are always indented.
namespace JsonUtil {

using JsonHelper::ParseJson;

template <typename T>
std::string ToJson(const T& object) {
    return JsonHelper::ToJson(object, true);
}

// Whether a file has no content, which is logged.
bool IsEmptyContent(std::string_view content, const std::filesystem::path& path);

// Nullopt for an empty file. Throws for one that is missing or damaged.
template <typename T>
std::optional<T> LoadJson(const DataHelper& data, const std::filesystem::path& path) {
    const std::string json = data.ReadFile(path);
    return IsEmptyContent(json, path) ? std::nullopt : ParseJson<T>(json, path.native());
}

template <typename T>
void SaveJson(const DataHelper& data, const T& object, const std::filesystem::path& path) {
    data.WriteObject(object, path);
}

// What `load` gives, or nullopt when it finds damaged content, which is logged. All else that it throws passes.
template <typename Load>
std::invoke_result_t<Load> UnlessDamaged(const std::filesystem::path& path, Load load) {
    try {
        return load();
    } catch (const JsonError&) {
        LogFailure(path.native(), std::current_exception());
    } catch (const std::invalid_argument&) {  // Of a cipher.
        LogFailure(path.native(), std::current_exception());
    }
    return std::nullopt;
}

// Nullopt for a file that is missing, and for one that is empty or damaged, which is logged. Throws when the file
// cannot be opened just now.
template <typename T>
std::optional<T> LoadJsonWithCrypt(const DataHelper& data, const std::filesystem::path& path, std::string_view secret) {
    if (!data.Exists(path)) return std::nullopt;
    return UnlessDamaged(path, [&] {
        const std::string json = CryptUtil::DecryptDES(data.ReadFile(path), secret);
        return IsEmptyContent(json, path) ? std::nullopt : ParseJson<T>(json);
    });
}

template <typename T>
void SaveJsonWithCrypt(const DataHelper& data, const T& object, const std::filesystem::path& path,
                       std::string_view secret) {
    data.WriteFile(path, CryptUtil::EncryptDES(ToJson(object), secret));
}

}  // namespace JsonUtil
