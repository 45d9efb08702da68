#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/log.h"
#include "online/platform/kit/storage/data_helper.h"

// The services' data for one game on one server. Anybody who has the file can play as this player.
class SdkCache : public Owner {
public:
    SdkCache(Scope& app, std::string cacheId, const std::filesystem::path& file);
    virtual ~SdkCache() = default;

    const std::string CacheId;

    std::string GetString(std::string_view tag, std::string defaultValue = "") const;
    void SetString(std::string_view tag, std::string value);
    void Delete(std::string_view tag);
    // Deletes the entry from the file and its backup at once. Throws if that fails.
    void DeleteForGood(std::string_view tag);

    // Nullopt if the entry is missing or damaged.
    template <typename T>
    std::optional<T> GetObject(std::string_view tag) const;
    template <typename T>
    void SaveObject(std::string_view tag, const T& object) {
        SetString(tag, JsonHelper::ToJson(object, true));
    }

    // Writes everything to the disk before it returns.
    void Flush() { _values.Flush(); }

    std::string LastLoginSuccessAccount() const { return GetString("LastLoginSuccessAccount"); }
    void SetLastLoginSuccessAccount(std::string account) { SetString("LastLoginSuccessAccount", std::move(account)); }

    // No password is stored here. A subclass for a device with protected storage could store one.
    virtual std::string LastLoginSuccessPassword() const { return ""; }
    virtual void SetLastLoginSuccessPassword(const std::string& /*password*/) {}

    // The most recent account first. Call SaveUsedAccounts after changing the list in place.
    std::vector<std::string>& UsedAccounts();
    void SetUsedAccounts(std::vector<std::string> accounts);
    void SaveUsedAccounts();

private:
    std::string Key(std::string_view tag) const { return std::string(tag).append("#").append(CacheId); }

    Preferences _values;
    std::optional<std::vector<std::string>> _usedAccounts;
};

template <typename T>
std::optional<T> SdkCache::GetObject(std::string_view tag) const {
    try {
        return JsonHelper::ParseJson<T>(GetString(tag), tag);
    } catch (const JsonError& error) {
        LogWarning("A cached entry is damaged: {}", error.what());
        return std::nullopt;
    }
}
