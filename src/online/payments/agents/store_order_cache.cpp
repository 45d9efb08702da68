/*
 * Keeps a list of store payments in one encrypted JSON file. No copy is held in memory: Add and
 * Remove read the whole list through Load, change it, and write it back through Save.
 */
#include "online/payments/agents/store_order_cache.h"

#include <optional>
#include <utility>

#include "engine/base/scope.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

namespace {

struct OrderCaches {
    std::vector<CacheOrderInfo> orderList;
    RECORD(OrderCaches, orderList)
};

}  // namespace

StoreOrderCache::StoreOrderCache(Scope& app) : _files(app.Get<DataHelper>()) {}

std::vector<CacheOrderInfo> StoreOrderCache::Load() const {
    const std::optional<std::string> stored = ReadFile(File());
    // A missing file and an empty one both mean that no payments wait, so neither is decrypted.
    if (!stored || stored->empty()) return {};
    auto caches = JsonUtil::UnlessDamaged(File(), [&] {
        return JsonHelper::ParseJson<OrderCaches>(CryptUtil::DecryptDES(*stored, Settings::OrderCacheKey));
    });
    // The next Save overwrites the file, so damaged content must be handed over here, before the
    // empty list is returned.
    if (!caches) KeepAsDamaged(File());
    return std::move(caches).value_or(OrderCaches()).orderList;
}

void StoreOrderCache::Add(const std::vector<CacheOrderInfo>& orders) const {
    std::vector<CacheOrderInfo> all = Load();
    all.insert(all.end(), orders.begin(), orders.end());
    Save(std::move(all));
}

void StoreOrderCache::Remove(const std::string& thirdPartyOrderId) const {
    std::vector<CacheOrderInfo> orders = Load();
    const auto isDone = [&](const CacheOrderInfo& order) { return order.ThirdPartyOrderId == thirdPartyOrderId; };
    // Add does not look for duplicates, so this erases each entry with the id. An unknown id
    // leaves the file unwritten.
    if (std::erase_if(orders, isDone) > 0) Save(std::move(orders));
}

std::filesystem::path StoreOrderCache::File() const { return _files.PersistentPath("/OCahce.txt"); }

void StoreOrderCache::Save(std::vector<CacheOrderInfo> orders) const {
    const std::string json = JsonUtil::ToJson(OrderCaches{std::move(orders)});
    WriteFile(File(), CryptUtil::EncryptDES(json, Settings::OrderCacheKey), FileAccess::OwnerOnly);
}
