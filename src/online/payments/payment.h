#pragma once

#include <optional>
#include <string>

#include "online/payments/order_restore.h"
#include "online/payments/sku_catalogue.h"
#include "online/platform/agents/sdk_callback.h"

namespace Accounts {
class CommonUiUtil;
}

namespace PaymentService {

// Buying for money: the player's order at the service, his payment in the platform's store, and the claim that brings
// the goods. Nothing here gives any. It lives as long as the app, so no window's end cuts a purchase off; what a crash
// or a lost connection has cut off is claimed after the next sign-in.
class Payment : public Owner {
public:
    explicit Payment(Scope& app, bool disableLoadingScreen = false);
    ~Payment() { EndOwned(); }

    Task<ListSkuResult> ListSku() { return _catalogue.ListSku(); }
    Task<ListSkuResult> ListSkuInitPayment() const { return _catalogue.ListSkuInitPayment(); }

    // One at a time: a second is cancelled, or ends the first if that waits for what was paid on a page in the browser,
    // which may be closed long since. With a price, only if the gate for minors lets it pass.
    Task<PurchaseResult> Purchase(Guid skuId, int quantity, double price);
    Task<PurchaseResult> Purchase(Guid skuId, int quantity);

    Task<ClaimOrderResult> ClaimOrder(int64_t orderId, std::string extra) {
        return _orders.ClaimOrder(orderId, std::move(extra));
    }
    Task<ListOrderResult> ListOrder() { return _orders.ListOrder(); }
    Task<ListUnclaimedOrderResult> ListUnclaimedOrder() { return _orders.ListUnclaimedOrder(); }
    Task<ClaimUnShippedOrdersResult> ClaimUnShippedOrders() { return _orders.ClaimUnShippedOrders(); }
    Task<QueryOrderResult> QueryOrder(int64_t orderId) const { return _orders.QueryOrder(orderId); }
    Task<RestoredOrderResult> RestoreOrders() { return _restore.RestoreOrders(); }

    // Raised once for each order whose goods have come to the account, whatever has claimed it. Who shows them to the
    // player then confirms the order; until then the device remembers it, and ListOrder tells that it is not received.
    Event<Order>& OnPurchaseResolved() { return _orders.OnPurchaseResolved; }
    void ConfirmOrder(const Order& order) { _orders.ConfirmOrder(order); }

private:
    using PayAnswer = SdkCallback::PayAnswer;
    static constexpr int ClaimAttempts = 15;

    // What the store has been asked to take money for.
    struct NativePayment {
        int64_t orderId = 0;
        const BasePayAgent* store = nullptr;
    };

    using NativePurchaseResult = Result<OrderBook::PaidOrder, Failure<PurchaseErrorKind>>;

    // Of the purchase that is under way. False if it has none.
    bool GiveUpPage();

    // A purchase and its steps. What they throw ends it.
    Task<PurchaseResult> Buy(Guid skuId, int quantity);
    Task<PurchaseResult> CreateOrder(PurchaseRequest request) const;
    Task<NativePurchaseResult> CallNativePurchase(OwnerRef player, BasePayAgent& store, Order order);
    Task<PurchaseResult> ClaimPatiently(OwnerRef player, OrderBook::PaidOrder paid, int mostAttempts = ClaimAttempts);

    // The step's answer. Throws SignedOut when the player's session has ended, for nothing may be done in another's
    // name.
    template <typename T>
    Task<T> WhileSignedIn(OwnerRef player, Task<T> step);

    void OnPay(const PayAnswer& answer);
    Task<> ClaimLatePayment(OrderBook::PaidOrder paid);
    Task<> OnSignedIn();
    void ShowLoading(float mostSeconds);
    void HideLoading();

    Scope& _app;
    const bool _disableLoadingScreen;
    MainThread& _mainThread;
    Accounts::CommonUiUtil& _ui;
    const PayClient _client;
    SkuCatalogue _catalogue;
    OrderBook _orders;
    OrderRestore _restore;

    bool _isPurchasing = false;
    std::optional<NativePayment> _paying;
    int64_t _visitedPage = 0;  // The order of a page from which the player is back, while its purchase claims it.
    int64_t _givenUpPage = 0;
    Event<PayAnswer> _paid;
    Event<> _purchaseEnded;
};

}  // namespace PaymentService
