#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "online/payments/payment_messages.h"

class SdkCache;

namespace PaymentService {

// Orders that were begun here, and those that the service has delivered and the game has not yet confirmed. Kept on the
// device.
class OrderCache {
public:
    OrderCache(SdkCache& cache, std::string tag) : _cache(cache), _tag(std::move(tag)) {}

    std::vector<Order> Orders() const;
    void UpsertOrderInCache(const Order& order);  // In place of what is known of it.
    void Remove(int64_t orderId);

private:
    SdkCache& _cache;
    const std::string _tag;
};

}  // namespace PaymentService
