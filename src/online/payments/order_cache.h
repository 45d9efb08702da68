#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "online/payments/payment_messages.h"

class SdkCache;

namespace PaymentService {

// Orders that are stored on this device.
class OrderCache {
public:
    OrderCache(SdkCache& cache, std::string tag) : _cache(cache), _tag(std::move(tag)) {}

    std::vector<Order> Orders() const;
    void UpsertOrderInCache(const Order& order);  // Replaces an older entry of the order.
    void Remove(int64_t orderId);

private:
    SdkCache& _cache;
    const std::string _tag;
};

}  // namespace PaymentService
