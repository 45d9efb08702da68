#include "online/payments/order_cache.h"

#include <vector>

#include "engine/base/log.h"
#include "online/platform/kit/storage/sdk_cache.h"

namespace PaymentService {
namespace {

using CachedOrders = std::vector<Order>;

}  // namespace

std::set<int64_t> OrderCache::Ids() const {
    std::set<int64_t> ids;
    for (const Order& order : _cache.GetObject<CachedOrders>(_tag).value_or(CachedOrders())) ids.insert(order.Id);
    return ids;
}

void OrderCache::UpsertOrderInCache(const Order& order) {
    LogInfo("UpsertOrderInCache: {}", order.Id);
    CachedOrders orders = _cache.GetObject<CachedOrders>(_tag).value_or(CachedOrders());
    orders.push_back(order);
    _cache.SaveObject(_tag, orders);
}

void OrderCache::Remove(int64_t orderId) {
    CachedOrders orders = _cache.GetObject<CachedOrders>(_tag).value_or(CachedOrders());
    std::erase_if(orders, [&](const Order& order) { return order.Id == orderId; });
    _cache.SaveObject(_tag, orders);
}

}  // namespace PaymentService
