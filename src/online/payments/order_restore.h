#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/task/main_thread.h"
#include "online/payments/order_book.h"
#include "online/platform/agents/pay_records.h"

namespace PaymentService {

using LegacyOrder = CacheOrderInfo;  // A payment as the platform's store knows it.

struct RestoreOrdersResult {
    std::vector<ClientOrder> Orders;
    std::vector<LegacyOrder> LegacyOrders;  // Store payments without an order. For some stores, all payments.
};
using RestoredOrderResult = Result<RestoreOrdersResult, Failure<ListOrderErrorKind>>;

// Delivers goods that the player has paid for but never got, for example after a crash.
class OrderRestore : public Owner {
public:
    OrderRestore(Scope& app, OrderBook& orders);

    Task<RestoredOrderResult> RestoreOrders();

    // Call it when the store may have new payments.
    void ForgetNativeOrders() { _legacyOrdersCache.clear(); }

private:
    Task<std::vector<LegacyOrder>> FetchNativeOrders(int64_t userId);
    Task<std::vector<Order>> Patch(std::vector<LegacyOrder> native, std::vector<ClientOrder> orders);
    std::vector<LegacyOrder> Filter(const std::vector<ClientOrder>& orders, const std::vector<LegacyOrder>& native);

    Scope& _app;
    OrderBook& _orders;
    MainThread& _mainThread;
    std::map<int64_t, std::vector<LegacyOrder>> _legacyOrdersCache;  // By the account's id.
};

}  // namespace PaymentService
