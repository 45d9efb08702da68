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
    bool Received = false;  // It is delivered, and the game knows.
};

using ClaimOrderResult = Result<Order, Failure<ClaimOrderErrorKind>>;
using ClaimUnShippedOrdersResult = Result<std::vector<Order>, Failure<ClaimOrderErrorKind>>;
using ListOrderResult = Result<std::vector<ClientOrder>, Failure<ListOrderErrorKind>>;
using ListUnclaimedOrderResult = Result<std::vector<Order>, Failure<ListOrderErrorKind>>;
using QueryOrderResult = Result<std::optional<Order>, Failure<QueryOrderErrorKind>>;

// The orders of the signed-in player. Claiming a paid one is what brings its goods.
class OrderBook : public Owner {
public:
    OrderBook(Scope& app, const PayClient& client);

    // `extra` is what the store has told of the payment.
    Task<ClaimOrderResult> ClaimOrder(int64_t orderId, std::string extra);

    // An order that was just begun. If the game ends before it hears of its goods, ListOrder tells of them.
    void Remember(const Order& order) { _cache.UpsertOrderInCache(order); }

    // Claims the paid ones on the way.
    Task<ListOrderResult> ListOrder();

    // The game has given the player what the order has brought.
    void ConfirmOrder(const Order& order);

    Task<ListUnclaimedOrderResult> ListUnclaimedOrder();
    Task<ClaimUnShippedOrdersResult> ClaimUnShippedOrders();
    Task<QueryOrderResult> QueryOrder(int64_t orderId) const;

    // All at once. Gives those that the service has claimed or closed, as they are now.
    struct PaidOrder {
        int64_t id = 0;
        std::string extra = "";
    };
    Task<std::vector<Order>> ClaimAll(std::vector<PaidOrder> orders);

    // For each order whose goods have come, once, whoever has claimed it here. Not when its player has signed out.
    void Resolve(const OwnerRef& player, const Order& order);
    Event<Order> OnPurchaseResolved;

    // The service has delivered the order, so the store may forget the purchase.
    void ConfirmToStore(const Order& order) const { ConfirmToStore(order.Third_party_order_id.value_or("")); }
    void ConfirmToStore(const std::string& thirdPartyOrderId) const;

    // Ends with his session. Not alive while nobody is signed in.
    OwnerRef SignedInPlayer() const;

private:
    Scope& _app;
    const PayClient& _client;
    AccountStateManager& _accounts;
    OrderCache _cache;
    std::set<int64_t> _resolved;
};

}  // namespace PaymentService
