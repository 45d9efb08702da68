/*
 * Keeps orders as one list under a tag in the SDK's cache; each change reads the whole list, edits
 * it and saves it again.
 */
#include "online/payments/order_cache.h"

#include "engine/base/log.h"
#include "online/platform/kit/storage/sdk_cache.h"

namespace PaymentService {

void OrderCache::UpsertOrderInCache(const Order& order) {
    LogInfo("UpsertOrderInCache: {}", order.Id);
    std::vector<Order> orders = Orders();
    // Erasing first keeps at most one entry for each id. An updated order moves to the end.
    std::erase_if(orders, [&](const Order& known) { return known.Id == order.Id; });
    orders.push_back(order);
    _cache.SaveObject(_tag, orders);
}

void OrderCache::Remove(int64_t orderId) {
    std::vector<Order> orders = Orders();
    std::erase_if(orders, [&](const Order& order) { return order.Id == orderId; });
    _cache.SaveObject(_tag, orders);
}

std::vector<Order> OrderCache::Orders() const {
    // If nothing is stored under the tag, the list is empty.
    return _cache.GetObject<std::vector<Order>>(_tag).value_or(std::vector<Order>());
}

}  // namespace PaymentService
