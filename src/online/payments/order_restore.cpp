/*
 * Matches the payments that the platform's store knows with the orders of the service, and claims
 * the orders that are paid but not delivered. RestoreOrders lists both sides, lets Patch confirm
 * and claim, puts the claimed orders into the list and lets Filter pick the payments that no order
 * explains. Store answers are kept per account id in _legacyOrdersCache, so a later call does not
 * ask the store again until ForgetNativeOrders clears it.
 */
#include "online/payments/order_restore.h"

#include <algorithm>
#include <functional>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/payments/default_pay_agent.h"
#include "online/platform/agents/agent_hub.h"

namespace PaymentService {
namespace {

LegacyOrder LegacyOrderOf(const ParamPay& payment) {
    return {.ProductId = payment.productId,
            .ThirdPartyOrderId = payment.channelOrderId,
            .PurchaseToken = payment.purchaseToken,
            .OrderId = payment.orderId,
            .Created_at = payment.dateTimeOffset,
            .Extra = payment.extra};
}

// The sort is stable, so orders with the same time keep the sequence in which the service listed
// them.
void SortNewestFirst(std::vector<ClientOrder>& orders) {
    std::ranges::stable_sort(orders, std::greater(), [](const ClientOrder& order) { return order.Order.Created_at; });
}

// If false, Filter returns all payments of this store, even those that belong to an order.
bool IsFiltered(UniversalSdkType store) {
    return store == UniversalSdkType::Apple || store == UniversalSdkType::ShangYou ||
           store == UniversalSdkType::GooglePlay || store == UniversalSdkType::GlobalAggregation;
}

}  // namespace

OrderRestore::OrderRestore(Scope& app, OrderBook& orders)
    : _app(app), _orders(orders), _mainThread(app.Need<MainThread>()) {}

Task<RestoredOrderResult> OrderRestore::RestoreOrders() {
    // Noted before the first wait, so that the check below can tell whether this same session has
    // ended in the meantime.
    const OwnerRef player = _orders.SignedInPlayer();
    // Started before the store is asked, so that the two requests can overlap.
    const Task<ListOrderResult> listing = _orders.ListOrder();
    std::vector<LegacyOrder> native = co_await FetchNativeOrders(_app.Need<AccountStateManager>().State.User.Id);
    ListOrderResult listed = co_await listing;
    if (!listed.IsOk()) co_return listed.Error();
    // Nothing has been claimed up to here, so the former player's orders stay as they were.
    if (!player.Alive()) co_return FailureBy(ListOrderErrorKind::UnknownError, std::runtime_error("signed out"));

    std::vector<ClientOrder>& orders = listed.Data();
    // Compares the ids as text, so "9" comes before "12", and payments without an id come last.
    std::ranges::stable_sort(native, std::greater(), &LegacyOrder::OrderId);
    // Patch works on its own copies. The payments it erases are still in `native` when Filter
    // runs.
    const std::vector<Order> claimed = co_await Patch(native, orders);
    for (ClientOrder& order : orders) {
        const auto now = std::ranges::find(claimed, order.Order.Id, &Order::Id);
        if (now != claimed.end()) order = {*now};
    }
    SortNewestFirst(orders);
    native = Filter(orders, native);
    LogInfo("LegacyOrders count: {}", native.size());
    co_return RestoreOrdersResult{std::move(orders), std::move(native)};
}

// Returns the payments in the store. Empty if the store does not answer.
Task<std::vector<LegacyOrder>> OrderRestore::FetchNativeOrders(int64_t userId) {
    constexpr double MostSeconds = 40;
    // An empty answer of the store is a cache hit too. Timeouts and errors are not stored, so the
    // next call asks again.
    if (const auto known = _legacyOrdersCache.find(userId); known != _legacyOrdersCache.end()) co_return known->second;
    std::vector<LegacyOrder> orders;
    BasePayAgent* store = _app.Need<AgentHub>().Pay();
    if (!store) co_return orders;
    try {
        const std::vector<ParamPay> payments =
            co_await TimeOut(_mainThread, MostSeconds, store->callGetHistoryOrders(std::to_string(userId)));
        LogInfo("[中台] 获取原生订单信息成功！数量：{}", payments.size());
        std::ranges::transform(payments, std::back_inserter(orders), LegacyOrderOf);
        _legacyOrdersCache[userId] = orders;
    } catch (const TimeOutError&) {
        LogWarning("[中台] 获取原生订单信息超时！");
    } catch (const std::exception& failure) {
        LogError("The store has told no orders: {}", failure.what());
    }
    co_return orders;
}

// Claims open orders that were paid in the store, and confirms delivered ones to the store. Other payments stay in the
// store, because they may belong to another player of this device.
Task<std::vector<Order>> OrderRestore::Patch(std::vector<LegacyOrder> native, std::vector<ClientOrder> orders) {
    // A payment without a token is neither confirmed nor claimed here, but it still reaches
    // Filter.
    std::erase_if(native, [](const LegacyOrder& payment) { return payment.PurchaseToken.empty(); });
    LogInfo("ordersWithPurchaseToken.Count: {}", native.size());
    BasePayAgent* store = GetPayAgent(_app);
    if (native.empty() || !store) co_return std::vector<Order>();

    // First pass: only delivered orders. Payments that name the order's id are confirmed, and
    // those with its store id are taken out of `native`, so that the second pass cannot claim with
    // them.
    for (const auto& [order, isReceived] : orders) {
        if (order.Status != OrderStatus::Claimed) continue;
        for (const LegacyOrder& payment : native) {
            if (payment.OrderId == std::to_string(order.Id)) _orders.ConfirmToStore(payment.ThirdPartyOrderId);
        }
        // An empty optional equals no string. An order without a store id therefore erases
        // nothing, and its id is not dereferenced below.
        const auto isDelivered = [&](const LegacyOrder& payment) {
            return payment.ThirdPartyOrderId == order.Third_party_order_id;
        };
        if (std::erase_if(native, isDelivered) == 0) continue;
        Guarded("The store keeps a delivered order",
                [&] { store->callConsumeChannelOrder(*order.Third_party_order_id); });
    }
    // Second pass: picks the orders that a remaining payment can still open. For example, order 7
    // is Expired and a payment has the OrderId "7", so {7, extra} is claimed. `find` takes the
    // first match, so two payments for one order lead to one claim.
    std::vector<OrderBook::PaidOrder> paid;
    for (const auto& [order, isReceived] : orders) {
        const auto payment = std::ranges::find(native, std::to_string(order.Id), &LegacyOrder::OrderId);
        const bool isOpen = order.Status == OrderStatus::New || order.Status == OrderStatus::Placed ||
                            order.Status == OrderStatus::Expired;
        if (isOpen && payment != native.end()) paid.push_back({order.Id, payment->Extra});
    }
    std::vector<Order> claimed = co_await _orders.ClaimAll(std::move(paid));
    LogInfo("restoredIAPOrders count: {}", claimed.size());
    co_return claimed;
}

// Returns the payments that match no order of the service, or all payments if IsFiltered is false.
std::vector<LegacyOrder> OrderRestore::Filter(const std::vector<ClientOrder>& orders,
                                              const std::vector<LegacyOrder>& native) {
    constexpr const char* BoundOrders = "LegacyOrders";
    const BasePayAgent* store = GetPayAgent(_app);
    // Without a store the type is Unknown, which is not filtered, so the payments come back
    // unchanged.
    const UniversalSdkType type = store ? store->agentConfig.universalType : UniversalSdkType::Unknown;
    if (!IsFiltered(type)) return native;

    std::set<std::string> known;
    for (const ClientOrder& order : orders) {
        if (const auto& id = order.Order.Third_party_order_id) known.insert(*id);
    }
    std::vector<std::string> bound;
    // Remembers payments that carry no order id but were once matched by their store id. If "A1"
    // matches an order today, it is saved in the cache, and it stays hidden later even when the
    // service no longer lists that order. For ShangYou, `bound` stays empty.
    if (type != UniversalSdkType::ShangYou) {
        SdkCache& cache = _app.Need<PandrelServiceCore>().Cache;
        bound = cache.GetObject<std::vector<std::string>>(BoundOrders).value_or(std::vector<std::string>());
        for (const LegacyOrder& payment : native) {
            const std::string& id = payment.ThirdPartyOrderId;
            if (payment.OrderId.empty() && known.contains(id) && !std::ranges::count(bound, id)) bound.push_back(id);
        }
        cache.SaveObject(BoundOrders, bound);
    }

    std::vector<LegacyOrder> unknown = native;
    // Keeps a payment only if it names no order, and its store id is neither in a listed order nor
    // in `bound`.
    std::erase_if(unknown, [&](const LegacyOrder& payment) {
        const std::string& id = payment.ThirdPartyOrderId;
        return !payment.OrderId.empty() || known.contains(id) || std::ranges::count(bound, id) > 0;
    });
    return unknown;
}

}  // namespace PaymentService
