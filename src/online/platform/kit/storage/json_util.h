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

// JSON files, plain or encrypted. The JSON is written indented.
namespace JsonUtil {

using JsonHelper::ParseJson;

template <typename T>
std::string ToJson(const T& object) {
    return JsonHelper::ToJson(object, true);
}

// Returns whether the content is empty. If so, logs an error.
bool IsEmptyContent(std::string_view content, const std::filesystem::path& path);

// Nullopt if the file is empty. Throws if it is damaged. Call it only for an existing file.
template <typename T>
std::optional<T> LoadJson(const DataHelper& data, const std::filesystem::path& path) {
    const std::string json = data.ReadFile(path);
    return IsEmptyContent(json, path) ? std::nullopt : ParseJson<T>(json, path.native());
}

template <typename T>
void SaveJson(const DataHelper& data, const T& object, const std::filesystem::path& path) {
    data.WriteObject(object, path);
}

// Returns the result of `load`, or nullopt if that throws because of damaged content.
template <typename Load>
std::invoke_result_t<Load> UnlessDamaged(const std::filesystem::path& path, Load load) {
    try {
        return load();
    } catch (const JsonError&) {
        LogFailure(path.native(), std::current_exception());
    } catch (const std::invalid_argument&) {  // From the decryption.
        LogFailure(path.native(), std::current_exception());
    }
    return std::nullopt;
}

// Nullopt if the file is missing, empty or damaged. Throws if it can't be opened.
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
