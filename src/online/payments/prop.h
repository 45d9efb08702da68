#pragma once

#include <functional>
#include <optional>

#include "engine/base/log.h"
#include "online/payments/order_cache.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/services/service_core.h"

// Prop is not used by the game yet.
namespace PaymentService {

// Hands an order's goods to the game, and remembers the order until the game is done with it.
class Prop {
public:
    explicit Prop(Scope& app) : _orders(app.Need<PandrelServiceCore>().Cache, "") {}

    // `transaction` gets the order's payload, or nullopt if it has none. It must call `done` after processing it.
    template <typename T>
    void Receive(const Order& order,
                 const std::function<void(const std::optional<T>&, std::function<void()> done)>& transaction) {
        if (order.Status != OrderStatus::Claimed) return LogInfo("Receive: {} {}", order.Id, EnumName(order.Status));
        _orders.UpsertOrderInCache(order);
        transaction(JsonHelper::ParseJson<T>(order.Payload.value_or("")),
                    [orders = _orders, id = order.Id]() mutable { orders.Remove(id); });
    }

private:
    OrderCache _orders;
};

}  // namespace PaymentService
