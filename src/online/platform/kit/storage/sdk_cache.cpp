/*
 * Keeps tagged strings and JSON objects in one preferences file, with the cache id added to each
 * tag. The list of used accounts is parsed on first use and then lives in memory, so a change made
 * through the returned reference reaches the preferences only with SaveUsedAccounts.
 */
#include "online/platform/kit/storage/sdk_cache.h"

#include "engine/base/scope.h"

SdkCache::SdkCache(Scope& app, std::string cacheId, const std::filesystem::path& file)
    : CacheId(std::move(cacheId)), _values(file, app.Need<MainThread>(), app.Need<Workers>(), FileAccess::OwnerOnly) {
    app.Get<DataHelper>().DataDeleted.Listen(*this, [this] {
        // Without this, the next SaveUsedAccounts would write the deleted accounts back.
        if (_usedAccounts) _usedAccounts->clear();
        _values.EraseAll();
        Flush();
    });
}

std::string SdkCache::GetString(std::string_view tag, std::string defaultValue) const {
    return _values.GetString(Key(tag), std::move(defaultValue));
}

void SdkCache::SetString(std::string_view tag, std::string value) { _values.SetString(Key(tag), std::move(value)); }

void SdkCache::Delete(std::string_view tag) { _values.Erase(Key(tag)); }

void SdkCache::DeleteForGood(std::string_view tag) { _values.EraseForGood(Key(tag)); }

std::vector<std::string>& SdkCache::UsedAccounts() {
    if (!_usedAccounts) _usedAccounts = GetObject<std::vector<std::string>>("UsedAccounts");
    // A missing or damaged entry becomes an empty list. SetUsedAccounts fills the optional before
    // it saves, so the nested call to UsedAccounts ends there.
    if (!_usedAccounts) SetUsedAccounts({});
    return *_usedAccounts;
}

void SdkCache::SetUsedAccounts(std::vector<std::string> accounts) {
    _usedAccounts = std::move(accounts);
    SaveUsedAccounts();
}

void SdkCache::SaveUsedAccounts() { SaveObject("UsedAccounts", UsedAccounts()); }
