#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/payments/order_cache.h"
#include "online/payments/pay_client.h"
#include "online/payments/purchase_result.h"

class AccountStateManager;

namespace PaymentService {

ENUM(ClaimOrderErrorKind, UnknownError, OrderAlreadyClaimed, SkuNotFound, InvalidArguments, OrderNotFound,
     OrderNotClaimable, OrderClosed);
ENUM(ListOrderErrorKind, UnknownError);
ENUM(QueryOrderErrorKind, UnknownError, OrderNotFound);

struct ClientOrder {
    PaymentService::Order Order;
    bool Received = false;  // The order is delivered and does not wait for ConfirmOrder.
};

using ClaimOrderResult = Result<Order, Failure<ClaimOrderErrorKind>>;
using ClaimUnShippedOrdersResult = Result<std::vector<Order>, Failure<ClaimOrderErrorKind>>;
using ListOrderResult = Result<std::vector<ClientOrder>, Failure<ListOrderErrorKind>>;
using ListUnclaimedOrderResult = Result<std::vector<Order>, Failure<ListOrderErrorKind>>;
using QueryOrderResult = Result<std::optional<Order>, Failure<QueryOrderErrorKind>>;

// The signed-in player's orders. The service grants the goods of a paid order when it is claimed.
class OrderBook : public Owner {
public:
    OrderBook(Scope& app, const PayClient& client);

    // `extra` is what the store has reported with the payment.
    Task<ClaimOrderResult> ClaimOrder(int64_t orderId, std::string extra);

    // Stores a new order, so that a later ListOrder can report its delivery.
    void Remember(const Order& order) { _cache.UpsertOrderInCache(order); }

    // Lists the orders, and claims those that are paid.
    Task<ListOrderResult> ListOrder();

    // Removes a delivered order from this device's cache.
    void ConfirmOrder(const Order& order);

    Task<ListUnclaimedOrderResult> ListUnclaimedOrder();
    Task<ClaimUnShippedOrdersResult> ClaimUnShippedOrders();
    Task<QueryOrderResult> QueryOrder(int64_t orderId) const;

    // An order to claim.
    struct PaidOrder {
        int64_t id = 0;
        std::string extra = "";
    };
    // Claims the orders. Returns those that the service accepted, in their new state.
    Task<std::vector<Order>> ClaimAll(std::vector<PaidOrder> orders);

    // Raises OnPurchaseResolved once for each delivered order, unless the order's player has signed out.
    void Resolve(const OwnerRef& player, const Order& order);
    Event<Order> OnPurchaseResolved;

    // Tells the store that the service has delivered the order.
    void ConfirmToStore(const Order& order) const { ConfirmToStore(order.Third_party_order_id.value_or("")); }
    void ConfirmToStore(const std::string& thirdPartyOrderId) const;

    // The reference's Alive() is true until the player's session ends. It is false if nobody is signed in.
    OwnerRef SignedInPlayer() const;

private:
    Scope& _app;
    const PayClient& _client;
    AccountStateManager& _accounts;
    OrderCache _cache;
    std::set<int64_t> _resolved;
};

}  // namespace PaymentService
