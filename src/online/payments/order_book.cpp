/*
 * Claims, lists and looks up the player's orders through the payment service, and keeps the
 * device's cache in step with the replies. ListOrder claims paid orders through ClaimAll, which
 * calls ClaimOrder for each one. Delivered orders pass through Resolve, which announces them once,
 * and stay cached until ConfirmOrder removes them. Requests take time, so the methods that
 * announce orders take a reference to the player before they wait and check it afterwards.
 */
#include "online/payments/order_book.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/payments/default_pay_agent.h"
#include "online/platform/agents/pay_agents.h"

namespace PaymentService {
namespace {

constexpr const char* StoreOrderId = "Third_party_order_id";

// Only a refusal by the service carries a code worth translating. Other failures, and codes not
// listed here, become UnknownError.
ClaimOrderErrorKind KindOfClaimError(const Errors::ApiException& error) {
    if (!error.IsRefusal) return ClaimOrderErrorKind::UnknownError;
    switch (error.Result.Error) {
        case CommonErrorCodes::INVALID_INPUT:
            return ClaimOrderErrorKind::InvalidArguments;
        case CommonErrorCodes::NOT_FOUND:
            return ClaimOrderErrorKind::OrderNotFound;
        case CommonErrorCodes::ALREADY_EXISTS:
        case OrderAlreadyClaimed:
            return ClaimOrderErrorKind::OrderAlreadyClaimed;
        case OrderClosed:
            return ClaimOrderErrorKind::OrderClosed;
        case OrderNotClaimable:
            return ClaimOrderErrorKind::OrderNotClaimable;
        default:
            return ClaimOrderErrorKind::UnknownError;
    }
}

}  // namespace

OrderBook::OrderBook(Scope& app, const PayClient& client)
    : _app(app),
      _client(client),
      _accounts(app.Need<AccountStateManager>()),
      _cache(app.Need<PandrelServiceCore>().Cache, "Orders") {}

Task<ClaimOrderResult> OrderBook::ClaimOrder(int64_t orderId, std::string extra) {
    LogInfo("[中台]ClaimOrder: orderId:{}", orderId);
    const ClaimRequest request{orderId, std::move(extra)};
    const ApiResult<ClaimReply> reply = co_await _client.ClaimAsync(request);
    if (!reply.IsOk()) {
        const Errors::ErrorResponse& refusal = reply.Error().Result;
        // The goods were granted by an earlier claim, but the store may not have heard of it, so
        // it is told now. The caller still gets the failure.
        if (refusal.Error == OrderAlreadyClaimed) ConfirmToStore(refusal.Errordetails.GetValueOrDefault(StoreOrderId));
        co_return FailureBy(KindOfClaimError(reply.Error()), reply.Error());
    }
    const std::optional<Order>& order = reply.Data().Order;
    if (!order) co_return FailureBy(ClaimOrderErrorKind::UnknownError, std::runtime_error("the reply has no order"));

    // A resolved order may already have been confirmed and removed from the cache. Storing it
    // again would bring it back.
    if (!_resolved.contains(order->Id)) _cache.UpsertOrderInCache(*order);
    LogInfo("ClaimOrder.result: {} {}", order->Id, EnumName(order->Status));
    if (order->Status == OrderStatus::Claimed) ConfirmToStore(*order);
    co_return *order;
}

Task<ListOrderResult> OrderBook::ListOrder() {
    const OwnerRef player = SignedInPlayer();
    // This copy must be taken before the claims below, because they write to the cache. The loop
    // compares the reply with what the device knew beforehand.
    const std::vector<Order> cached = _cache.Orders();
    const ApiResult<ListOrderReply> reply = co_await _client.ListOrderAsync();
    if (!reply.IsOk()) co_return FailureBy(ListOrderErrorKind::UnknownError, reply.Error());
    if (!player.Alive()) co_return FailureBy(ListOrderErrorKind::UnknownError, std::runtime_error("signed out"));

    std::vector<PaidOrder> paid;
    for (const Order& order : reply.Data().Orders) {
        if (order.Status == OrderStatus::Paid) paid.push_back({order.Id});
    }
    const std::vector<Order> claimed = co_await ClaimAll(std::move(paid));
    if (!player.Alive()) co_return FailureBy(ListOrderErrorKind::UnknownError, std::runtime_error("signed out"));

    std::vector<ClientOrder> orders;
    for (const Order& order : reply.Data().Orders) {
        const auto now = std::ranges::find(claimed, order.Id, &Order::Id);
        const auto known = std::ranges::find(cached, order.Id, &Order::Id);
        // An order listed as Claimed but absent from the cache needs no more handling here, so it
        // counts as received. If the cache still has it as Paid, Resolve announces the delivery
        // and Received stays false until ConfirmOrder has removed it and the orders are listed
        // again.
        const bool isClaimed = order.Status == OrderStatus::Claimed, isReceived = isClaimed && known == cached.end();
        if (known != cached.end()) {
            // This device does not know yet that the order was delivered.
            if (isClaimed && known->Status != OrderStatus::Claimed) Resolve(player, order);
            // The comparison relies on the order in which OrderStatus declares its values.
            if (order.Status > OrderStatus::Claimed) _cache.Remove(order.Id);  // Expired, canceled or refunded.
        }
        // An order that was claimed just now appears in its new state rather than as the Paid one
        // from the list.
        orders.push_back({now == claimed.end() ? order : *now, isReceived});
    }
    co_return orders;
}

// Orders that are not yet claimed stay cached, since ListOrder needs them to notice a later
// delivery.
void OrderBook::ConfirmOrder(const Order& order) {
    if (order.Status == OrderStatus::Claimed) _cache.Remove(order.Id);
}

Task<ListUnclaimedOrderResult> OrderBook::ListUnclaimedOrder() {
    ApiResult<ListOrderReply> reply = co_await _client.ListUnshippedOrdersAsync();
    if (!reply.IsOk()) co_return FailureBy(ListOrderErrorKind::UnknownError, reply.Error());
    // With the undelivered state cached, a later ListOrder can recognise the change to Claimed and
    // announce it.
    for (const Order& order : reply.Data().Orders) _cache.UpsertOrderInCache(order);
    co_return std::move(reply.Data().Orders);
}

Task<ClaimUnShippedOrdersResult> OrderBook::ClaimUnShippedOrders() {
    const OwnerRef player = SignedInPlayer();
    ApiResult<ListOrderReply> reply = co_await _client.ClaimUnshippedOrdersAsync();
    if (!reply.IsOk()) {
        ClaimOrderErrorKind kind = KindOfClaimError(reply.Error());
        const bool isTold =
            kind == ClaimOrderErrorKind::InvalidArguments || kind == ClaimOrderErrorKind::OrderAlreadyClaimed;
        // Only two kinds are passed on from this call. OrderClosed, for example, becomes
        // UnknownError, while the original error goes along in the failure.
        if (!isTold) kind = ClaimOrderErrorKind::UnknownError;
        co_return FailureBy(kind, reply.Error());
    }
    for (const Order& order : reply.Data().Orders) Resolve(player, order);
    co_return std::move(reply.Data().Orders);
}

Task<QueryOrderResult> OrderBook::QueryOrder(int64_t orderId) const {
    const QueryOrderRequest request{orderId};
    ApiResult<QueryOrderReply> reply = co_await _client.QueryOrderAsync(request);
    if (!reply.IsOk()) co_return FailureBy(QueryOrderErrorKind::UnknownError, reply.Error());
    co_return std::move(reply.Data().Order);
}

// Waits for the claims together and leaves out those that failed, so one refusal does not hide the
// others. An order that is still Paid at the service is tried again by the next ListOrder.
// Accepted orders in a state other than Claimed are returned but not announced.
Task<std::vector<Order>> OrderBook::ClaimAll(std::vector<PaidOrder> orders) {
    const OwnerRef player = SignedInPlayer();
    std::vector<Task<ClaimOrderResult>> claims;
    for (PaidOrder& order : orders) claims.push_back(ClaimOrder(order.id, std::move(order.extra)));
    const std::vector<ClaimOrderResult> results = co_await AllOf(std::move(claims));
    std::vector<Order> claimed;
    for (const ClaimOrderResult& result : results) {
        if (!result.IsOk()) continue;
        if (result.Data().Status == OrderStatus::Claimed) Resolve(player, result.Data());
        claimed.push_back(result.Data());
    }
    co_return claimed;
}

void OrderBook::Resolve(const OwnerRef& player, const Order& order) {
    if (_resolved.contains(order.Id)) return;  // Each order is reported only once.
    _cache.UpsertOrderInCache(order);
    // After a sign-out the order is cached but not marked as resolved. A later ListOrder that
    // returns it finds it cached as Claimed, so it is not shown as received.
    if (!player.Alive()) return;
    // The id must be entered before the event is raised. Otherwise a handler that leads back to
    // Resolve would announce the order again.
    _resolved.insert(order.Id);
    LogInfo("OnPurchaseResolved: {}", order.Id);
    OnPurchaseResolved.Raise(order);
}

OwnerRef OrderBook::SignedInPlayer() const {
    return _accounts.HasLoggedIn() ? OwnerRef(_accounts.AccountScope()) : OwnerRef();
}

void OrderBook::ConfirmToStore(const std::string& thirdPartyOrderId) const {
    BasePayAgent* store = GetPayAgent(_app);
    if (!store || thirdPartyOrderId.empty()) return;
    // The service has already decided on the order, so an error in the store must not make the
    // claim fail.
    Guarded("The store does not know of a delivered order", [&] { store->callConfirmPaySuccess(thirdPartyOrderId); });
}

}  // namespace PaymentService
