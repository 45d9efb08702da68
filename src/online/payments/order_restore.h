#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/task/main_thread.h"
#include "online/payments/order_book.h"
#include "online/platform/agents/pay_records.h"

namespace PaymentService {

using LegacyOrder = CacheOrderInfo;  // What the platform's store knows of a payment.

struct RestoreOrdersResult {
    std::vector<ClientOrder> Orders;
    std::vector<LegacyOrder> LegacyOrders;  // Paid in the store before the service had orders.
};
using RestoredOrderResult = Result<RestoreOrdersResult, Failure<ListOrderErrorKind>>;

// Brings what the player has paid for and never got: after a lost connection, a crash, on a new device.
class OrderRestore : public Owner {
public:
    OrderRestore(Scope& app, OrderBook& orders);

    Task<RestoredOrderResult> RestoreOrders();

    // The store has more than it has told.
    void ForgetNativeOrders() { _legacyOrdersCache.clear(); }

private:
    Task<std::vector<LegacyOrder>> FetchNativeOrders(int64_t userId);
    Task<std::vector<Order>> Patch(std::vector<LegacyOrder> native, std::vector<ClientOrder> orders);
    std::vector<LegacyOrder> Filter(const std::vector<ClientOrder>& orders, const std::vector<LegacyOrder>& native);

    Scope& _app;
    OrderBook& _orders;
    MainThread& _mainThread;
    std::map<int64_t, std::vector<LegacyOrder>> _legacyOrdersCache;  // By the account.
};

}  // namespace PaymentService
